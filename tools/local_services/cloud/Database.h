#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;

// A file that outlives the server. Values never become part of a statement's text.
class Database {
public:
    using Value = std::variant<std::int64_t, std::string>;
    using Row = std::vector<std::string>; // its columns as texts, "" for none

    explicit Database(const std::string& file); // ":memory:" for none

    std::vector<Row> Run(const std::string& statement, const std::vector<Value>& values = {});

    // All of it or nothing.
    template <class Work> void Together(const Work& work)
    {
        Run("BEGIN IMMEDIATE");
        try {
            work();
            Run("COMMIT");
        } catch (...) {
            Run("ROLLBACK");
            throw;
        }
    }

private:
    struct Close {
        void operator()(sqlite3* file) const;
    };
    std::unique_ptr<sqlite3, Close> database;
};
