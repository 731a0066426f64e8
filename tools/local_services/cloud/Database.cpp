/*
 * Runs SQL on one SQLite connection, which the constructor opens and the object closes at its end.
 * Run prepares a statement, binds the values to its question marks and collects the rows as texts.
 * When preparing or stepping fails, it throws a runtime_error with SQLite's message.
 */
#include "local_services/cloud/Database.h"

#include <sqlite3.h>
#include <stdexcept>

namespace {
struct Finalize {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, Finalize>;

void Bind(sqlite3_stmt* statement, int place, const Database::Value& value)
{
    if (const auto* number = std::get_if<std::int64_t>(&value))
        sqlite3_bind_int64(statement, place, *number);
    else {
        const std::string& text = std::get<std::string>(value);
        // SQLITE_STATIC means that SQLite makes no copy, so the value must stay alive while the
        // statement runs. In Run it does, as the caller's values outlast the call.
        sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
    }
}

Database::Row ReadRow(sqlite3_stmt* statement)
{
    Database::Row row;
    for (int i = 0; i < sqlite3_column_count(statement); ++i) {
        // Asking for the bytes first turns a number into text, so 42 arrives as "42", and the
        // length asked for next fits that text. NULL and empty values give a null pointer, hence
        // the "".
        const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, i));
        row.emplace_back(bytes ? bytes : "", static_cast<std::size_t>(sqlite3_column_bytes(statement, i)));
    }
    return row;
}
}

void Database::Close::operator()(sqlite3* file) const
{
    sqlite3_close(file);
}

Database::Database(const std::string& file)
{
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.c_str(), &opened);
    // Taken over before the result is checked, because SQLite usually hands out a connection even
    // when opening fails, and that has to be closed too.
    database.reset(opened);
    if (result != SQLITE_OK)
        throw std::runtime_error(file + " cannot be opened: " + sqlite3_errmsg(opened));
    sqlite3_busy_timeout(opened, 5000); // another server may be using it
    Run("PRAGMA journal_mode = WAL");
}

std::vector<Database::Row> Database::Run(const std::string& text, const std::vector<Value>& values)
{
    sqlite3_stmt* made = nullptr;
    if (sqlite3_prepare_v2(database.get(), text.c_str(), -1, &made, nullptr) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(database.get()));
    // Owns the statement, so that it is finalized when a throw below leaves early.
    const Statement statement(made);
    for (std::size_t i = 0; i < values.size(); ++i)
        Bind(made, static_cast<int>(i) + 1, values[i]);

    std::vector<Row> rows;
    int result = sqlite3_step(made);
    for (; result == SQLITE_ROW; result = sqlite3_step(made))
        rows.push_back(ReadRow(made));
    if (result != SQLITE_DONE)
        throw std::runtime_error(sqlite3_errmsg(database.get()));
    return rows;
}
