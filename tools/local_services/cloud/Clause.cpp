/*
 * Decides whether one JSON record satisfies a query clause, which may be nested. Matches picks the
 * test by the clause's "type": "not", "and" and "or" call it again for their inner clauses, while
 * the tests on a value first look up the field that the clause names. A record without that field
 * fails such a test.
 */
#include "local_services/cloud/Clause.h"

#include "engine/core/Contains.h"
#include "local_services/cloud/Refusal.h"

namespace {
const Json* Find(const Json& record, const Json& clause)
{
    const auto found = record.find(clause.at("field").get<std::string>());
    return found == record.end() ? nullptr : &*found;
}

// Numbers are compared with numbers and texts with texts.
bool CanCompare(const Json& a, const Json& b)
{
    return (a.is_number() && b.is_number()) || (a.is_string() && b.is_string());
}

bool IsInRange(const Json& clause, const Json& value)
{
    const auto lower = clause.find("lowerLimit"), upper = clause.find("upperLimit");
    // A limit that is left out does not restrict, and a limit itself belongs to the range unless
    // the clause says otherwise: lowerLimit 10 accepts 10, but with lowerIncluded false it takes
    // more than 10. A text never lies in a range of numbers.
    if (lower != clause.end()
        && !(CanCompare(value, *lower)
            && (value > *lower || (value == *lower && clause.value("lowerIncluded", true)))))
        return false;
    return upper == clause.end()
        || (CanCompare(value, *upper)
            && (value < *upper || (value == *upper && clause.value("upperIncluded", true))));
}

bool IsIn(const Json& values, const Json& value)
{
    return Contains(values, value);
}
}

bool Matches(const Json& clause, const Json& record)
{
    const std::string type = clause.at("type");
    const auto matches = [&](const Json& inner) { return Matches(inner, record); };
    if (type == "all")
        return true;
    if (type == "not")
        return !matches(clause.at("clause"));
    if (type == "and")
        return std::ranges::all_of(clause.at("clauses"), matches);
    if (type == "or")
        return std::ranges::any_of(clause.at("clauses"), matches);

    // Must come after the clauses above, because they have no "field" and the lookup throws
    // without one.
    const Json* value = Find(record, clause);
    if (type == "eq")
        return value && *value == clause.at("value");
    if (type == "range")
        return value && IsInRange(clause, *value);
    if (type == "in")
        return value && IsIn(clause.at("values"), *value);
    if (type == "prefix")
        return value && value->is_string()
            && value->get<std::string>().starts_with(clause.at("prefix").get<std::string>());
    throw Refusal(400, "There is no clause called " + type);
}
