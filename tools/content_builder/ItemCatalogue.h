#pragma once

#include "SourceJson.h"

#include <map>
#include <vector>

// The recipe of an item's sprite, and where it is written.
struct ItemPicture {
    std::string sprite;
    Json recipe;
    const SourceJson* file;
    JsonPath place;
};

// All chains of items, as designers write them in content/items/chains: an item is a line with its name, its
// picture and what it does. Everywhere else in the content an item goes by its name.
class ItemCatalogue {
public:
    explicit ItemCatalogue(
        const std::filesystem::path& folder); // a Mistake tells what is wrong with its files

    // Throw std::runtime_error for a name that no item or chain has.
    int IdOf(const std::string& item) const;
    int GroupOf(const std::string& chain) const;

    // The table "MergeData".
    const Json& Table() const { return table; }
    const std::vector<ItemPicture>& Pictures() const { return pictures; }
    // The English names of chains and items by their language keys.
    const Json& Names() const { return names; }

    // { "Croissant": 2, … } as a list of items with their counts or weights.
    Json Products(const Json& counts) const;
    // { "coins": 20, "Croissant": 1, … } as a list of reward records.
    Json Rewards(const Json& amounts) const;
    // { "wants": ["Croissant"], "from": "Otto", "stars": 2, … } as an order record.
    Json Order(const Json& order, int id = 0) const;
    // The same with every "@Croissant" replaced by the item's id, every "@chain Bakery" by the chain's group
    // number, and every { "@rewards": { … } } by the list of rewards.
    Json Resolve(const Json& json) const;

private:
    void ReadNames(const SourceJson& file);
    void ReadChain(const SourceJson& file, const std::string& chain);
    void AddPicture(ItemPicture picture);
    void AddItem(int id, const Json& description, int lastLevel);
    Json Producer(const Json& description) const;
    Json Gift(const Json& description) const;

    std::vector<SourceJson> files;
    std::map<std::string, int> ids, groups;
    std::vector<ItemPicture> pictures;
    Json table, names = Json::object();
};
