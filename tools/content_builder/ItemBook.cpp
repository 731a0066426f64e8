#include "ItemBook.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace fs = std::filesystem;

namespace {
constexpr int MostItemsInChain = 100;

// In the order of the game's enumerations.
constexpr std::array Resources { "coins", "diamonds", "exp", "energy", "pass", "stars" };
constexpr std::array RewardTypes { "stars", "diamonds", "energy", "exp", "item", "coins", "pass", "race" };
constexpr std::array SpecialItems { "refill", "scissors", "camera", "endless energy", "magic hat" };
constexpr std::array UsedUp { "rests", "becomes", "vanishes", "explodes" };

template <class Names> int NumberOf(const std::string& name, const Names& names)
{
    const auto found = std::ranges::find(names, name);
    if (found == names.end())
        throw std::runtime_error(
            fmt::format("there is no \"{}\": expected one of {}", name, fmt::join(names, ", ")));
    return static_cast<int>(found - names.begin());
}

// A table keyed by number, as the game reads it.
Json Dictionary()
{
    return { { "keys", Json::array() }, { "values", Json::array() } };
}
void Put(Json& dictionary, int key, Json value)
{
    dictionary["keys"].push_back(key);
    dictionary["values"].push_back(std::move(value));
}

// Copies what the description says, under the game's names.
void Take(
    const Json& description, std::initializer_list<std::pair<const char*, const char*>> members, Json& record)
{
    for (const auto& [from, to] : members)
        if (description.contains(from))
            record[to] = description[from];
}
}

ItemBook::ItemBook(const fs::path& folder)
{
    for (const char* part :
        { "groupConfig", "containerConfig", "collectConfig", "giftConfig", "specialConfig", "valueConfig" })
        table[part] = Dictionary();
    const std::vector<SourceJson> files = ReadFolder(folder);
    for (const SourceJson& file : files)
        ReadNames(file);
    for (const SourceJson& file : files)
        for (const auto& [chain, description] : file.Value().items())
            ForPart(file, JsonPath() / chain, [&] { ReadChain(chain, description); });
}

void ItemBook::ReadNames(const SourceJson& file)
{
    for (const auto& [chain, description] : file.Value().items()) {
        const JsonPath where = JsonPath() / chain;
        ForPart(file, where, [&] {
            const int group = description.at("group");
            if (std::ranges::any_of(groups, [group](const auto& other) { return other.second == group; }))
                throw std::runtime_error(fmt::format("another chain has the group {}, too", group));
            if (!groups.try_emplace(chain, group).second)
                throw std::runtime_error("there are two chains \"" + chain + "\"");
        });
        const Json& items = description["items"];
        for (int level = 0; level < static_cast<int>(items.size()); ++level)
            ForPart(file, where / "items" / level, [&] {
                const std::string name = items[level].at(0);
                if (level >= MostItemsInChain || !ids.try_emplace(name, groups[chain] * 100 + level).second)
                    throw std::runtime_error("there are two items \"" + name + "\"");
            });
    }
}

void ItemBook::ReadChain(const std::string& chain, const Json& description)
{
    const int group = groups[chain];
    const std::string key = "Item_" + chain, sprite = "item_" + chain;
    const Json& items = description["items"];
    Json record { { "maxLevel", items.size() - 1 }, { "name", key }, { "resName", sprite } };
    Take(description,
        { { "value", "time" }, { "extraValue", "add" }, { "breaks", "breakSound" },
            { "mainItem", "isMainItem" }, { "atOnce", "comesAtOnce" } },
        record);
    Put(table["groupConfig"], group, record);
    names[key] = description.value("name", chain);
    for (int level = 0; level < static_cast<int>(items.size()); ++level) {
        const Json& item = items[level];
        names[key + std::to_string(level)] = item.at(0);
        for (const auto& [other, picture] : pictures.items())
            if (picture == item.at(1))
                throw std::runtime_error(fmt::format("{} has the picture of {}", item.at(0).dump(), other));
        pictures[sprite + std::to_string(level)] = item.at(1);
        if (description.contains("sells"))
            Put(table["valueConfig"], group * 100 + level,
                static_cast<int>(std::ceil(std::ldexp(description["sells"].get<double>(), level))));
        if (item.size() > 2 && item[2].contains("open"))
            pictures[sprite + std::to_string(level) + "_open"] = item[2]["open"];
        if (item.size() > 2)
            AddItem(group * 100 + level, item[2]);
    }
}

void ItemBook::AddItem(int id, const Json& what)
{
    if (what.contains("gives")) {
        Json producer { { "energy", 1 }, { "products", Products(what["gives"]) } };
        Take(what,
            { { "energy", "energy" }, { "charge", "times" }, { "seconds", "cd" }, { "parts", "cdPart" },
                { "startsEmpty", "emptyInit" } },
            producer);
        producer["overType"] = NumberOf(what.value("then", "rests"), UsedUp);
        if (what.contains("becomes"))
            producer["overItem"] = { { "mergeId", IdOf(what["becomes"]) }, { "value", 1 } };
        Put(table["containerConfig"], id, producer);
    }
    if (what.contains("worth"))
        for (const auto& [resource, count] : what["worth"].items())
            Put(table["collectConfig"], id,
                { { "type", NumberOf(resource, Resources) }, { "count", count } });
    if (what.contains("holds")) {
        Json gift { { "type", what.contains("draws") ? 0 : 1 }, { "products", Products(what["holds"]) },
            { "noPoke", what.value("secret", false) }, { "noComeFrom", what.value("secret", false) } };
        if (what.contains("seconds") && !what.contains("open"))
            throw std::runtime_error(
                "a gift that takes time needs a picture of how it looks when it is \"open\"");
        Take(what, { { "draws", "times" }, { "seconds", "lockTime" }, { "price", "unlockPrice" } }, gift);
        Put(table["giftConfig"], id, gift);
    }
    if (what.contains("special"))
        Put(table["specialConfig"], id,
            { { "item", NumberOf(what["special"].get<std::string>(), SpecialItems) },
                { "unlockLevel", id % 100 } });
}

int ItemBook::IdOf(const std::string& item) const
{
    const auto found = ids.find(item);
    if (found == ids.end())
        throw std::runtime_error("there is no item \"" + item + "\" in content/items/chains");
    return found->second;
}

int ItemBook::GroupOf(const std::string& chain) const
{
    const auto found = groups.find(chain);
    if (found == groups.end())
        throw std::runtime_error("there is no chain \"" + chain + "\" in content/items/chains");
    return found->second;
}

Json ItemBook::Products(const Json& counts) const
{
    Json products = Json::array();
    for (const auto& [item, count] : counts.items())
        products.push_back({ { "mergeId", IdOf(item) }, { "value", count } });
    return products;
}

Json ItemBook::Rewards(const Json& amounts) const
{
    Json rewards = Json::array();
    for (const auto& [name, count] : amounts.items()) {
        const bool isItem = ids.contains(name);
        Json reward { { "type", NumberOf(isItem ? "item" : name, RewardTypes) }, { "count", count } };
        if (isItem)
            reward["mergeId"] = IdOf(name);
        rewards.push_back(reward);
    }
    return rewards;
}

Json ItemBook::Order(const Json& order, int id) const
{
    Json wanted = Json::array();
    for (const Json& item : order.at("wants"))
        wanted.push_back({ { "mergeId", IdOf(item) }, { "count", 1 } });
    Json amounts = order;
    for (const char* other : { "wants", "from" })
        amounts.erase(other);
    return { { "id", id }, { "rewards", Rewards(amounts) }, { "collects", wanted } };
}

Json ItemBook::Resolve(const Json& json) const
{
    constexpr std::string_view ChainMark = "@chain ";
    if (json.is_string()) {
        const auto& text = json.get_ref<const std::string&>();
        if (text.starts_with(ChainMark))
            return GroupOf(text.substr(ChainMark.size()));
        return text.starts_with('@') ? Json(IdOf(text.substr(1))) : json;
    }
    if (json.is_object() && json.contains("@rewards"))
        return Rewards(json["@rewards"]);
    Json resolved = json;
    if (json.is_structured())
        for (Json& value : resolved)
            value = Resolve(value);
    return resolved;
}
