#pragma once

#include "cloud/client/CloudClause.h"

// A question to a bucket: which records, in which order, how many. Wrong arguments throw
// std::invalid_argument.
class CloudQuery {
public:
    CloudQuery(const CloudClause& clause = CloudClause::All());

    CloudQuery& SortByAsc(std::string_view key) { return SortBy(key, false); }
    CloudQuery& SortByDesc(std::string_view key) { return SortBy(key, true); }
    CloudQuery& Limit(int count);
    CloudQuery& NextPaginationKey(std::string key);

    Json ToJson() const;
    Json CountToJson() const; // asks only how many there are

private:
    CloudQuery& SortBy(std::string_view key, bool isDescending);

    Json bucketQuery;
    int limit = 0; // 0 for none
    std::optional<std::string> paginationKey;
};
