#pragma once

#include "Mistake.h"
#include "SourceJson.h"

#include <map>
#include <vector>

// All chains of items, as designers write them in content/items/chains: an item is a line with its name, its
// picture and what it does. Everywhere else in the content an item goes by its name.
class ItemBook {
public:
    explicit ItemBook(const std::filesystem::path& folder); // a Mistake tells what is wrong with its files

    // Throw std::runtime_error for a name that no item or chain has.
    int IdOf(const std::string& item) const;
    int GroupOf(const std::string& chain) const;

    // The table "MergeData".
    const Json& Table() const { return table; }
    // The recipe of each item's sprite.
    const Json& Pictures() const { return pictures; }
    // The English names of chains and items by their language keys.
    const Json& Names() const { return names; }

    // { "Croissant": 2, … } as a list of items with their counts or weights.
    Json Products(const Json& counts) const;
    // { "coins": 20, "Croissant": 1, … } as a list of reward records.
    Json Rewards(const Json& amounts) const;
    // { "wants": ["Croissant"], "stars": 2, … } as an order record.
    Json Order(const Json& order, int id = 0) const;
    // The same with every "@Croissant" replaced by the item's id, every "@chain Bakery" by the chain's group
    // number, and every { "@rewards": { … } } by the list of rewards.
    Json Resolve(const Json& json) const;

private:
    void ReadNames(const SourceJson& file);
    void ReadChain(const std::string& chain, const Json& description);
    void AddItem(int id, const Json& description);

    std::map<std::string, int> ids, groups;
    Json table, pictures = Json::object(), names = Json::object();
};

// Runs a step for a part of a file: what it throws is told with the part's line.
template <class Step> void ForPart(const SourceJson& file, const JsonPath& where, Step step)
{
    try {
        step();
    } catch (const Mistake&) {
        throw; // it knows its line
    } catch (const Json::exception& e) {
        file.Fail(where, e.what());
    } catch (const std::runtime_error& e) {
        file.Fail(where, e.what());
    }
}
