#include "OtherRules.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace {
constexpr std::size_t DifficultyLevels = 10; // of the producer that counts
constexpr int StarRate = 2; // orders pay as many stars as without the tables
constexpr int RoomOnCard = 3; // for things that an order wants

// A table keyed by number.
std::map<int, Json> Read(const Json& dictionary)
{
    std::map<int, Json> entries;
    for (std::size_t i = 0; i < dictionary["keys"].size(); ++i)
        entries[dictionary["keys"][i]] = dictionary["values"][i];
    return entries;
}

// The group of the producer that makes each group.
std::map<int, int> FindMakers(const SourceJson& producers, const ItemCatalogue& items)
{
    std::map<int, int> makers;
    for (const auto& [producer, chain] : producers.Value().at("producers").items())
        for (const Json& made : chain.at("makes"))
            makers[items.GroupOf(made)] = items.GroupOf(producer);
    return makers;
}

// What no producer makes is always as hard to come by.
Json DifficultyRow(int group, double value, const std::map<int, int>& makers, const Json& difficulty)
{
    const auto maker = makers.find(group);
    const bool isMade = maker != makers.end();
    Json row { { "groupId", group }, { "starRate", StarRate },
        { "rootGroup", isMade ? maker->second : group }, { "lastGroup", -1 }, { "baseValue", value } };
    for (std::size_t level = 0; level < DifficultyLevels; ++level)
        row[fmt::format("value{}", level)]
            = isMade ? value * difficulty.at(std::min(level, difficulty.size() - 1)).get<double>() : value;
    return row;
}

Json CoverRows(const SourceJson& producers, const std::map<int, int>& makers)
{
    Json rows = Json::array();
    for (const auto& [level, count] : producers.Value().at("cover").items())
        ForPart(producers, JsonPath() / "cover" / level, [&] {
            if (count < 1 || count > RoomOnCard)
                throw std::runtime_error(
                    fmt::format("expected 1 to {}, as many as a card shows", RoomOnCard));
            for (const auto& [group, maker] : makers)
                rows.push_back({ { "itemId", group * 100 + std::stoi(level) }, { "count", count } });
        });
    return rows;
}

// The same chains, but their levels mean something else: six are there from the start, and "older" says which
// retire.
Json OlderChains(const SourceJson& producers, const ItemCatalogue& items, const Json& newerTrees)
{
    const Json& retirements = producers.Value().at("older");
    Json trees = newerTrees;
    for (Json& tree : trees) {
        tree["startDisuseLevel"] = tree["finishDisuseLevel"] = tree["activeLevel"] = 0;
        tree["difficultScore"] = producers.Value().at("difficulty");
        for (const auto& [producer, retirement] : retirements.items())
            ForPart(producers, JsonPath() / "older" / producer, [&] {
                CheckForm(retirement, { { "retires", 1 }, { "until", 1 }, { "next", "Baker" } },
                    { "retires", "until", "next" });
                if (items.GroupOf(producer) != tree["containerGroupId"])
                    return;
                tree["startDisuseLevel"] = retirement["retires"];
                tree["finishDisuseLevel"] = retirement["until"];
                tree["nextGroupId"] = items.GroupOf(retirement["next"]);
            });
    }
    return { { "isNewRule", false }, { "chainTree", trees } };
}
}

std::map<std::string, Json> MakeValueTables(const SourceJson& producers, const ItemCatalogue& items)
{
    const std::map<int, int> makers = FindMakers(producers, items);
    const std::map<int, Json> sold = Read(items.Table()["valueConfig"]);
    Json difficulties = Json::array(), prices = Json::array();
    for (const auto& [group, chain] : Read(items.Table()["groupConfig"])) {
        const double value = chain.value("time", 1.0);
        difficulties.push_back(DifficultyRow(group, value, makers, producers.Value().at("difficulty")));
        for (int level = 0; level <= chain["maxLevel"]; ++level) {
            const auto price = sold.find(group * 100 + level);
            prices.push_back({ { "itemId", group * 100 + level },
                { "value", price == sold.end() ? Json(std::ldexp(value, level)) : price->second } });
        }
    }
    return { { "DifficultyConfig", { { "values", difficulties } } },
        { "TransactionConfig", { { "values", prices } } },
        { "CoverTaskConfig", { { "values", CoverRows(producers, makers) } } } };
}

std::map<std::string, Json> MakeRemoteSettings(
    const SourceJson& producers, const ItemCatalogue& items, const Json& chains)
{
    return { { "older_chains",
                 { { "ChainSettingData", OlderChains(producers, items, chains["chainTree"]) } } },
        { "item_values", { { "CloudSwitchNewValueConfig", 1 } } },
        { "star_tax", { { "CloudSwitchTaxCoin", 1 } } } };
}
