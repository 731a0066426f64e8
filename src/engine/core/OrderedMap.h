/*
 * Keeps entries in a vector of optional slots and finds them through a hash map from key to slot
 * index. Removing a key empties its slot and notes the index as free, and the next new key takes
 * it. Iteration walks the slots in order and steps over empty ones. The three containers must
 * change together: an index in `places` leads to a filled slot, one in `freePlaces` to an empty
 * one.
 */
#pragma once

#include "engine/core/Json.h"

#include <cstddef>
#include <unordered_map>
#include <utility>
#include <vector>

// A dictionary that keeps the order of insertion; the place of a removed key goes to the next new key.
// It is written to JSON as `keys` and `values`.
template <class K, class V> class OrderedMap {
    using Entry = std::pair<const K, V>;
    using Slot = std::optional<Entry>;

    template <class Slots, class Value> class Iterator {
    public:
        Iterator(Slots* in, std::size_t at)
            : slots(in)
            , place(at)
        {
            // The first slot may be empty, so begin() has to move on to a filled one; with none
            // left it equals end().
            SkipFree();
        }
        Value& operator*() const { return *(*slots)[place]; }
        Value* operator->() const { return &**this; }
        Iterator& operator++()
        {
            ++place;
            SkipFree();
            return *this;
        }
        // Compares places only, so both iterators must belong to the same map.
        bool operator==(const Iterator& other) const { return place == other.place; }

    private:
        void SkipFree()
        {
            while (place < slots->size() && !(*slots)[place])
                ++place;
        }
        Slots* slots;
        std::size_t place;
    };

public:
    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<K, V>> entries)
    {
        for (const auto& [key, value] : entries)
            (*this)[key] = value;
    }
    OrderedMap(const OrderedMap& other) { *this = other; }
    OrderedMap(OrderedMap&&) noexcept = default;
    // Inserts the entries anew, since their const keys rule out assigning slots. The copy has the
    // same order but no empty slots, so its next new key goes to the end even where the original
    // would fill a gap.
    OrderedMap& operator=(const OrderedMap& other)
    {
        if (this != &other) {
            Clear();
            for (const auto& [key, value] : other)
                (*this)[key] = value;
        }
        return *this;
    }
    OrderedMap& operator=(OrderedMap&&) noexcept = default;

    // The value of a key; a new key gets a default one.
    V& operator[](const K& key)
    {
        if (V* value = Find(key))
            return *value;
        // Adding a slot may move the whole vector, so pointers and references got earlier from
        // Find or this operator may dangle after a new key.
        std::size_t place = slots.size();
        if (freePlaces.empty())
            slots.emplace_back();
        else {
            // The place freed last is used first: after removing A and then B from A, B, C, a new
            // D comes before C, in B's place, and the next new key in A's.
            place = freePlaces.back();
            freePlaces.pop_back();
        }
        places[key] = place;
        // emplace builds the entry in the slot, as a const key cannot be assigned.
        return slots[place].emplace(key, V {}).second;
    }

    V* Find(const K& key)
    {
        auto found = places.find(key);
        // No check for an empty slot is needed, because Remove drops the key from `places` when it
        // empties one. The pointer is null for an unknown key.
        return found == places.end() ? nullptr : &slots[found->second]->second;
    }
    // Dropping const is harmless here, as the other Find changes nothing.
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const K& key) const { return places.contains(key); }

    bool Remove(const K& key)
    {
        auto found = places.find(key);
        if (found == places.end())
            return false;
        // The slot stays in the vector; erasing it would shift later entries and make their
        // indices in `places` wrong.
        slots[found->second].reset();
        freePlaces.push_back(found->second);
        places.erase(found);
        return true;
    }
    void Clear()
    {
        slots.clear();
        freePlaces.clear();
        places.clear();
    }

    std::size_t Count() const { return places.size(); }
    bool IsEmpty() const { return places.empty(); }

    auto begin() { return Iterator<std::vector<Slot>, Entry> { &slots, 0 }; }
    auto end() { return Iterator<std::vector<Slot>, Entry> { &slots, slots.size() }; }
    auto begin() const { return Iterator<const std::vector<Slot>, const Entry> { &slots, 0 }; }
    auto end() const { return Iterator<const std::vector<Slot>, const Entry> { &slots, slots.size() }; }

    template <class AnyJson> friend void to_json(AnyJson& json, const OrderedMap& map)
    {
        // Entries go out in slot order without gaps, as two lists whose equal positions belong
        // together.
        std::vector<K> keys;
        std::vector<V> values;
        for (const auto& [key, value] : map) {
            keys.push_back(key);
            values.push_back(value);
        }
        json = AnyJson::object();
        WriteJsonField(json, "keys", keys);
        WriteJsonField(json, "values", values);
    }
    // Keys without a value are left out.
    template <class AnyJson> friend void from_json(const AnyJson& json, OrderedMap& map)
    {
        // The old entries go first, so JSON without keys or values leaves an empty map. For a key
        // that comes twice, the later value wins in the place of the first.
        map.Clear();
        std::vector<K> keys;
        std::vector<V> values;
        ReadJsonField(json, "keys", keys);
        ReadJsonField(json, "values", values);
        for (std::size_t i = 0; i < keys.size() && i < values.size(); ++i)
            map[keys[i]] = std::move(values[i]);
    }

private:
    std::vector<Slot> slots;
    std::vector<std::size_t> freePlaces;
    std::unordered_map<K, std::size_t> places;
};
