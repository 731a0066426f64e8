#pragma once

#include "ItemCatalogue.h"

// The board's other tables, written for reading in content/items: orders, player levels, start board and bag.
// The result are the tables that the game reads, by name.
std::map<std::string, Json> MakePlayTables(const std::filesystem::path& folder, const ItemCatalogue& items);
