#pragma once

#include <filesystem>

// Refuses, with a Mistake, whatever would sell for nothing, sell nothing, or leave open what was sold: the
// list of the store's products and all settings that name one.
void CheckPrices(const std::filesystem::path& content);
