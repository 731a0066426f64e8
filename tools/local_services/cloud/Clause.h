#pragma once

#include "engine/core/JsonRecords.h"

// Whether a record is one that a query looks for. Throws a Refusal for a clause that makes no sense.
bool Matches(const Json& clause, const Json& record);
