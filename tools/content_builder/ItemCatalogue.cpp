#include "ItemCatalogue.h"
#include "engine/core/Contains.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace fs = std::filesystem;

namespace {
constexpr int MostItemsInChain = 100;
constexpr std::array OldGroups { 12, 13, 14, 16, 18, 28 }; // see src/merging/ItemGroups.h

// All that a chain and what an item does can say, each with a value of its kind.
const Json ChainForm { { "group", 1 }, { "name", "Bakery" }, { "items", Json::array() }, { "value", 1 },
    { "extraValue", 1 }, { "sells", 1 }, { "breaks", "sound" }, { "mainItem", true }, { "atOnce", true } };
const Json ItemForm { { "gives", Json::object() }, { "energy", 1 }, { "charge", 1 }, { "seconds", 1 },
    { "parts", 1 }, { "startsEmpty", true }, { "then", "rests" }, { "becomes", "Croissant" },
    { "worth", Json::object() }, { "holds", Json::object() }, { "draws", 1 }, { "price", 1 },
    { "secret", true }, { "open", nullptr }, { "special", "scissors" } };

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

void CheckCount(const std::string& name, const Json& count)
{
    if (!count.is_number_integer() || count < 1)
        throw std::runtime_error(fmt::format("expected a number above 0 for \"{}\"", name));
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

ItemCatalogue::ItemCatalogue(const fs::path& folder)
    : files(ReadFolder(folder))
{
    for (const char* part :
        { "groupConfig", "containerConfig", "collectConfig", "giftConfig", "specialConfig", "valueConfig" })
        table[part] = Dictionary();
    for (const SourceJson& file : files)
        ReadNames(file);
    for (const SourceJson& file : files)
        for (const auto& [chain, description] : file.Value().items())
            ReadChain(file, chain);
}

void ItemCatalogue::ReadNames(const SourceJson& file)
{
    for (const auto& [chain, description] : file.Value().items()) {
        const JsonPath where = JsonPath() / chain;
        ForPart(file, where, [&] {
            CheckForm(description, ChainForm, { "group", "items" });
            const int group = description["group"];
            for (const auto& [other, itsGroup] : groups)
                if (itsGroup == group)
                    throw std::runtime_error(fmt::format("\"{}\" has the group {}, too", other, group));
            if (group < 0 || Contains(OldGroups, group))
                throw std::runtime_error(fmt::format("{} can't be a group: old saves know it", group));
            if (!groups.try_emplace(chain, group).second)
                throw std::runtime_error("there are two chains \"" + chain + "\"");
        });
        const Json& items = description["items"];
        for (int level = 0; level < static_cast<int>(items.size()); ++level)
            ForPart(file, where / "items" / level, [&] {
                const Json& item = items[level];
                if (!item.is_array() || item.size() < 2 || item.size() > 3 || !item[0].is_string())
                    throw std::runtime_error(
                        "expected [\"name\", \"picture\"] and, if anything, { what it does }");
                if (level >= MostItemsInChain
                    || !ids.try_emplace(item[0], groups[chain] * 100 + level).second)
                    throw std::runtime_error("there are two items " + item[0].dump());
            });
    }
}

void ItemCatalogue::ReadChain(const SourceJson& file, const std::string& chain)
{
    const Json& description = file.Value()[chain];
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
        const JsonPath place = JsonPath() / chain / "items" / level;
        const Json& item = items[level];
        const std::string picture = sprite + std::to_string(level);
        names[key + std::to_string(level)] = item[0];
        if (description.contains("sells"))
            Put(table["valueConfig"], group * 100 + level,
                static_cast<int>(std::ceil(std::ldexp(description["sells"].get<double>(), level))));
        ForPart(file, place, [&] {
            AddPicture({ picture, item[1], &file, place });
            if (item.size() == 2)
                return;
            AddItem(group * 100 + level, item[2], static_cast<int>(items.size()) - 1);
            if (item[2].contains("open"))
                pictures.push_back({ picture + "_open", item[2]["open"], &file, place });
        });
    }
}

void ItemCatalogue::AddPicture(ItemPicture picture)
{
    const auto same = std::ranges::find(pictures, picture.recipe, &ItemPicture::recipe);
    if (same != pictures.end())
        throw std::runtime_error(
            "this is already the picture of " + same->file->Value()[same->place][0].dump());
    pictures.push_back(std::move(picture));
}

void ItemCatalogue::AddItem(int id, const Json& what, int lastLevel)
{
    CheckForm(what, ItemForm, {});
    for (const char* count : { "parts", "draws" })
        if (what.value(count, 1) < 1)
            throw std::runtime_error(fmt::format("\"{}\" must be at least 1", count));
    if (what.contains("gives"))
        Put(table["containerConfig"], id, Producer(what));
    if (what.contains("worth"))
        for (const auto& [resource, count] : what["worth"].items())
            Put(table["collectConfig"], id,
                { { "type", NumberOf(resource, Resources) }, { "count", count } });
    if (what.contains("holds"))
        Put(table["giftConfig"], id, Gift(what));
    if (what.contains("special")) {
        const std::string special = what["special"];
        const bool worksAtTheEnd = special == "endless energy"; // what comes before is only merged
        Put(table["specialConfig"], id,
            { { "item", NumberOf(special, SpecialItems) },
                { "unlockLevel", worksAtTheEnd ? lastLevel : id % 100 } });
    }
}

Json ItemCatalogue::Producer(const Json& what) const
{
    if (what.value("charge", 0) < 1)
        throw std::runtime_error("what \"gives\" something needs a \"charge\" of at least 1");
    Json producer { { "energy", 1 }, { "products", Products(what["gives"]) } };
    Take(what,
        { { "energy", "energy" }, { "charge", "times" }, { "seconds", "cd" }, { "parts", "cdPart" },
            { "startsEmpty", "emptyInit" } },
        producer);
    producer["overType"] = NumberOf(what.value("then", "rests"), UsedUp);
    if (what.contains("becomes"))
        producer["overItem"] = { { "mergeId", IdOf(what["becomes"]) }, { "value", 1 } };
    return producer;
}

Json ItemCatalogue::Gift(const Json& what) const
{
    if (what.contains("seconds") && !what.contains("open"))
        throw std::runtime_error(
            "a gift that takes time needs a picture of how it looks when it is \"open\"");
    Json gift { { "type", what.contains("draws") ? 0 : 1 }, { "products", Products(what["holds"]) },
        { "noPoke", what.value("secret", false) }, { "noComeFrom", what.value("secret", false) } };
    Take(what, { { "draws", "times" }, { "seconds", "lockTime" }, { "price", "unlockPrice" } }, gift);
    return gift;
}

int ItemCatalogue::IdOf(const std::string& item) const
{
    const auto found = ids.find(item);
    if (found == ids.end())
        throw std::runtime_error("there is no item \"" + item + "\" in content/items/chains");
    return found->second;
}

int ItemCatalogue::GroupOf(const std::string& chain) const
{
    const auto found = groups.find(chain);
    if (found == groups.end())
        throw std::runtime_error("there is no chain \"" + chain + "\" in content/items/chains");
    return found->second;
}

Json ItemCatalogue::Products(const Json& counts) const
{
    Json products = Json::array();
    for (const auto& [item, count] : counts.items()) {
        CheckCount(item, count);
        products.push_back({ { "mergeId", IdOf(item) }, { "value", count } });
    }
    return products;
}

Json ItemCatalogue::Rewards(const Json& amounts) const
{
    Json rewards = Json::array();
    for (const auto& [name, count] : amounts.items()) {
        CheckCount(name, count);
        const bool isItem = ids.contains(name);
        Json reward { { "type", NumberOf(isItem ? "item" : name, RewardTypes) }, { "count", count } };
        if (isItem)
            reward["mergeId"] = IdOf(name);
        rewards.push_back(reward);
    }
    return rewards;
}

Json ItemCatalogue::Order(const Json& order, int id) const
{
    if (!order.contains("wants") || !order["wants"].is_array() || order["wants"].empty())
        throw std::runtime_error("an order needs \"wants\": [\"item\", …]");
    Json wanted = Json::array();
    for (const Json& item : order["wants"])
        wanted.push_back({ { "mergeId", IdOf(item) }, { "count", 1 } });
    Json amounts = order;
    for (const char* other : { "wants", "from" })
        amounts.erase(other);
    return { { "id", id }, { "rewards", Rewards(amounts) }, { "collects", wanted } };
}

Json ItemCatalogue::Resolve(const Json& json) const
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
