#pragma once

#include "engine/core/JsonRecords.h"

#include <string_view>
#include <vector>

// What a query looks for. Wrong arguments throw std::invalid_argument.
//     And({ Equals("state", 0), LessThan("count", 5) })
class CloudClause {
public:
    // A value is a number, a text or a boolean.
    static CloudClause Equals(std::string_view key, const Json& value);
    static CloudClause NotEquals(std::string_view key, const Json& value);
    static CloudClause GreaterThan(std::string_view key, const Json& value);
    static CloudClause GreaterThanOrEqual(std::string_view key, const Json& value);
    static CloudClause LessThan(std::string_view key, const Json& value);
    static CloudClause LessThanOrEqual(std::string_view key, const Json& value);
    static CloudClause In(std::string_view key, const Json& values); // one of them
    static CloudClause StartsWith(std::string_view key, std::string_view value);

    static CloudClause And(const std::vector<CloudClause>& clauses);
    static CloudClause Or(const std::vector<CloudClause>& clauses);

    static CloudClause All(); // every record

    const Json& ToJson() const { return json; }

private:
    explicit CloudClause(Json tree)
        : json(std::move(tree))
    {
    }
    static CloudClause Join(const char* type, const std::vector<CloudClause>& clauses);

    Json json;
};
