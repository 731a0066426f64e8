/*
 * Builds the JSON trees that tell the server which records a query wants. Each factory makes one
 * node and wraps it in a CloudClause, while And and Or nest finished nodes through Join. Arguments
 * that are checked go through Require before a node is built, so a clause that exists has passed
 * its checks.
 */
#include "cloud/client/CloudClause.h"

#include <stdexcept>

namespace {
void Require(bool isRight, const char* otherwise)
{
    if (!isRight)
        throw std::invalid_argument(otherwise);
}

// Has one limit only: LessThan("count", 5) gives type "range", field "count", upperLimit 5 and
// upperIncluded false. Between two limits takes an And of two ranges.
Json Range(std::string_view key, const char* limit, const Json& value, const char* included, bool isIncluded)
{
    return { { "type", "range" }, { "field", key }, { limit, value }, { included, isIncluded } };
}
}

CloudClause CloudClause::All()
{
    return CloudClause({ { "type", "all" } });
}

CloudClause CloudClause::Equals(std::string_view key, const Json& value)
{
    return CloudClause({ { "type", "eq" }, { "field", key }, { "value", value } });
}

// Wraps an "eq" node in a "not" node: for "state" and 0 the outer one holds only its type and the
// clause state = 0. Null, lists and records are refused here, though Equals lets them through.
CloudClause CloudClause::NotEquals(std::string_view key, const Json& value)
{
    Require(!value.is_null(), "value is null");
    Require(!value.is_structured(), "Unsupported type: list or record");
    return CloudClause({ { "type", "not" }, { "clause", Equals(key, value).json } });
}

CloudClause CloudClause::GreaterThan(std::string_view key, const Json& value)
{
    return CloudClause(Range(key, "lowerLimit", value, "lowerIncluded", false));
}

CloudClause CloudClause::GreaterThanOrEqual(std::string_view key, const Json& value)
{
    return CloudClause(Range(key, "lowerLimit", value, "lowerIncluded", true));
}

CloudClause CloudClause::LessThan(std::string_view key, const Json& value)
{
    return CloudClause(Range(key, "upperLimit", value, "upperIncluded", false));
}

CloudClause CloudClause::LessThanOrEqual(std::string_view key, const Json& value)
{
    return CloudClause(Range(key, "upperLimit", value, "upperIncluded", true));
}

CloudClause CloudClause::In(std::string_view key, const Json& values)
{
    // A single value that isn't in a list is refused just like an empty list.
    Require(values.is_array() && !values.empty(), "value is null");
    return CloudClause({ { "type", "in" }, { "field", key }, { "values", values } });
}

CloudClause CloudClause::StartsWith(std::string_view key, std::string_view value)
{
    return CloudClause({ { "type", "prefix" }, { "field", key }, { "prefix", value } });
}

CloudClause CloudClause::And(const std::vector<CloudClause>& clauses)
{
    return Join("and", clauses);
}

CloudClause CloudClause::Or(const std::vector<CloudClause>& clauses)
{
    return Join("or", clauses);
}

CloudClause CloudClause::Join(const char* type, const std::vector<CloudClause>& clauses)
{
    Require(!clauses.empty(), "No clause found");
    // One clause needs no node around it: And({ Equals("state", 0) }) is the plain "eq" node. With
    // two, both become entries of "clauses".
    if (clauses.size() == 1)
        return clauses.front();
    Json trees = Json::array();
    for (const CloudClause& clause : clauses)
        trees.push_back(clause.json);
    return CloudClause({ { "type", type }, { "clauses", std::move(trees) } });
}
