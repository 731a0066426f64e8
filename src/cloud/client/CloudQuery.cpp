/*
 * Builds the JSON body of a bucket query. The constructor puts in the clause, the setters add
 * order, limit and page key and return the query itself so that calls can be chained, and ToJson
 * puts the parts together. CountToJson adds a counting aggregation to that same body.
 */
#include "cloud/client/CloudQuery.h"

#include <stdexcept>

CloudQuery::CloudQuery(const CloudClause& clause)
    : bucketQuery({ { "clause", clause.ToJson() } })
{
}

CloudQuery& CloudQuery::SortBy(std::string_view key, bool isDescending)
{
    if (key.empty())
        throw std::invalid_argument("Empty key is not acceptable.");
    // A second order is refused instead of replacing the first: SortByAsc followed by SortByDesc
    // throws.
    if (bucketQuery.contains("orderBy"))
        throw std::invalid_argument("Invalid arugment.");
    bucketQuery["orderBy"] = key;
    bucketQuery["descending"] = isDescending;
    return *this;
}

CloudQuery& CloudQuery::Limit(int count)
{
    if (count < 1)
        throw std::invalid_argument("Expects value higher than 0 for limit");
    limit = count;
    return *this;
}

CloudQuery& CloudQuery::NextPaginationKey(std::string key)
{
    paginationKey = std::move(key);
    return *this;
}

Json CloudQuery::ToJson() const
{
    Json body { { "bucketQuery", bucketQuery } };
    if (paginationKey)
        body["paginationKey"] = *paginationKey;
    // A limit of 0 is left out, so the body then names none.
    if (limit > 0)
        body["bestEffortLimit"] = limit;
    return body;
}

Json CloudQuery::CountToJson() const
{
    Json body = ToJson();
    body["bucketQuery"]["aggregations"]
        = Json::array({ { { "type", "COUNT" }, { "putAggregationInto", "count_field" } } });
    return body;
}
