#include "OtherRules.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace {
constexpr int MostThingsOnCard = 3;
constexpr int DifficultyLevels = 10; // of the producer that counts
constexpr int StarRate = 2; // an order pays as many stars as by the other rule

// A table keyed by number.
std::map<int, Json> Read(const Json& dictionary)
{
    std::map<int, Json> entries;
    for (std::size_t i = 0; i < dictionary["keys"].size(); ++i)
        entries[dictionary["keys"][i]] = dictionary["values"][i];
    return entries;
}

// The group of the producer that makes each group.
std::map<int, int> FindMakers(const SourceJson& producers, const ItemBook& items)
{
    std::map<int, int> makers;
    for (const auto& [producer, chain] : producers.Value().at("producers").items())
        for (const Json& made : chain.at("makes"))
            makers[items.GroupOf(made)] = items.GroupOf(producer);
    return makers;
}

Json DifficultyRow(int group, double value, const int* maker, const Json& difficulty)
{
    Json row { { "groupId", group }, { "starRate", StarRate }, { "rootGroup", maker ? *maker : group },
        { "lastGroup", -1 }, { "baseValue", value } };
    for (std::size_t level = 0; level < DifficultyLevels; ++level) {
        const double factor = maker ? difficulty.at(std::min(level, difficulty.size() - 1)).get<double>() : 1;
        row[fmt::format("value{}", level)] = value * factor;
    }
    return row;
}

int CoverCount(const Json& count)
{
    if (!count.is_number_integer() || count < 1 || count > MostThingsOnCard)
        throw std::runtime_error(fmt::format("a card has room for {} things", MostThingsOnCard));
    return count;
}
}

std::map<std::string, Json> MakeValueTables(const SourceJson& producers, const ItemBook& items)
{
    const std::map<int, int> makers = FindMakers(producers, items);
    const std::map<int, Json> sold = Read(items.Table()["valueConfig"]);
    Json difficulties = Json::array(), prices = Json::array(), covers = Json::array();
    for (const auto& [group, chain] : Read(items.Table()["groupConfig"])) {
        const double value = chain.value("time", 1.0);
        const auto maker = makers.find(group);
        const bool isMade = maker != makers.end();
        difficulties.push_back(DifficultyRow(
            group, value, isMade ? &maker->second : nullptr, producers.Value().at("difficulty")));
        for (int level = 0; level <= chain["maxLevel"]; ++level) {
            const int id = group * 100 + level;
            const auto price = sold.find(id);
            prices.push_back({ { "itemId", id },
                { "value", price == sold.end() ? Json(std::ldexp(value, level)) : price->second } });
        }
        if (isMade)
            for (const auto& [level, count] : producers.Value().at("cover").items())
                ForPart(producers, JsonPath() / "cover" / level,
                    [&, group = group, level = level, count = count] {
                        covers.push_back(
                            { { "itemId", group * 100 + std::stoi(level) }, { "count", CoverCount(count) } });
                    });
    }
    return { { "DifficultyConfig", { { "values", difficulties } } },
        { "TransactionConfig", { { "values", prices } } }, { "CoverTaskConfig", { { "values", covers } } } };
}

// The same chains, but their levels mean something else: all are there from the start, and "older" says which
// retire.
static Json OlderChains(const SourceJson& producers, const ItemBook& items, Json trees)
{
    for (Json& tree : trees) {
        tree["startDisuseLevel"] = tree["finishDisuseLevel"] = tree["activeLevel"] = 0;
        tree["difficultScore"] = producers.Value().at("difficulty");
    }
    for (const auto& [producer, retirement] : producers.Value().at("older").items())
        ForPart(producers, JsonPath() / "older" / producer, [&, producer = producer, change = retirement] {
            CheckForm(change, { { "retires", 1 }, { "until", 1 }, { "next", "Baker" } },
                { "retires", "until", "next" });
            const int group = items.GroupOf(producer);
            const auto tree = std::ranges::find_if(
                trees, [group](const Json& other) { return other["containerGroupId"] == group; });
            if (tree == trees.end())
                throw std::runtime_error("it is no producer");
            (*tree)["startDisuseLevel"] = change["retires"];
            (*tree)["finishDisuseLevel"] = change["until"];
            (*tree)["nextGroupId"] = items.GroupOf(change["next"]);
        });
    return { { "isNewRule", false }, { "chainTree", trees } };
}

std::map<std::string, Json> MakeRemoteSettings(
    const SourceJson& producers, const ItemBook& items, const Json& chains)
{
    return { { "older_chains",
                 { { "ChainSettingData", OlderChains(producers, items, chains["chainTree"]) } } },
        { "item_values", { { "CloudSwitchNewValueConfig", 1 } } },
        { "star_tax", { { "CloudSwitchTaxCoin", 1 } } } };
}
