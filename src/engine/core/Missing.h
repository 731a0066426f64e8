#pragma once

#include <string_view>

// Most objects that are not there when they are used come from a search that found nothing. Whoever searches tells
// here what for, and the message about such an object says it.
void RememberMissing(std::string_view name);
