#pragma once

#include "ItemCatalogue.h"

// What the game needs for the rules that it ships switched off: tables that wait in its content, and the remote
// settings that choose such a rule.

// What items are worth while their values come from tables, and how many lying about bring an order for them.
std::map<std::string, Json> MakeValueTables(const SourceJson& producers, const ItemCatalogue& items);

// By what they switch on; each is a file for `local_services --settings`. `chains` is the table "ChainSettingData".
std::map<std::string, Json> MakeRemoteSettings(
    const SourceJson& producers, const ItemCatalogue& items, const Json& chains);
