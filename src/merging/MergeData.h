#pragma once

#include "engine/core/OrderedMap.h"

#include <cstdint>
#include <string>
#include <vector>

// The item tables: every chain ("group") of the game and what its items do.
// An item id is group × 100 + level; levels count from 0.
struct MergeData {
    // One chain of items, each made by merging two of the one before.
    struct MergeGroup {
        int maxLevel = 0; // top level; each level needs a sprite named `resName` + level
        std::string name; // language key of the chain's name
        std::string resName; // sprite name without the level
        float time = 1; // an item's order value is add + 2^level × time, rounded up
        float add = 0;
        std::string breakSound; // when one breaks, is used up or opened; may be empty
        bool isMainItem = false; // what a base producer mostly gives
        bool comesAtOnce = false; // as a reward, onto the board instead of into the queue

        JSON_FIELDS(MergeGroup, maxLevel, name, resName, time, add, breakSound, isMainItem, comesAtOnce)
    };

    // One entry of a list of contents.
    struct ProductItem {
        int mergeId = 0; // item id
        // Its weight in producers and gifts by weight; its count in gifts by count and reward boxes.
        int value = 0;

        JSON_FIELDS(ProductItem, mergeId, value)
    };

    // A level of a chain that produces items when tapped, or by itself.
    struct ContainerItem {
        // What a used-up producer does.
        enum class OverType : int {
            CD, // rests and refills
            BecomeNew, // turns into `overItem`
            Destory, // vanishes
            Explode, // throws out its whole product list and vanishes
        };

        int energy = 0; // energy for each tap
        int times = 0; // items in a full charge; at least 1
        int cd = 0; // seconds for a full recharge
        std::vector<ProductItem> products; // what a tap gives, by weight; the sum of weights is above 0
        bool isAuto = false; // drops items on free neighbouring cells by itself
        int autoTimes = 0; // items in its automatic stock
        int autoCd = 0; // seconds for each item of that stock; above 0 when `isAuto`
        int autoCdPrice = 0; // diamonds for refilling the whole automatic stock at once
        std::vector<ProductItem> autoProducts; // what it drops by itself, by weight
        OverType overType = OverType::CD;
        ProductItem overItem; // for BecomeNew: the item that it turns into
        bool emptyInit = false; // a new one starts empty and has to recharge first
        int cdPart = 1; // in how many steps the charge comes back; at least 1

        // Seconds for one step of the recharge, and the items that it brings back.
        int OnePartCD() const;
        int OnePartCount() const;

        JSON_FIELDS(ContainerItem, energy, times, cd, products, isAuto, autoTimes, autoCd, autoCdPrice,
            autoProducts, overType, overItem, emptyInit, cdPart)
    };

    enum class CollectType : int {
        Coin,
        Diamond,
        Exp,
        Energy,
        BP, // battle pass points
        Star
    };

    // An item that turns into an amount of something when double-tapped.
    struct CollectItem {
        CollectType type = CollectType::Coin;
        int count = 0;

        JSON_FIELDS(CollectItem, type, count)
    };

    enum class ProductType : std::uint8_t {
        ByWeight, // `times` draws from the list
        ByCount, // every entry as often as it says
    };

    // An item that gives its contents one by one when tapped, then vanishes.
    struct GiftItem {
        ProductType type = ProductType::ByWeight;
        int times = 0; // for ByWeight: how many items it holds
        int lockTime = 0; // seconds that it takes to open; 0 for a gift that is open at once
        int unlockPrice = 0; // diamonds for opening it at once
        std::vector<ProductItem> products;
        bool noPoke = false; // not listed among the gifts of the item book
        bool noComeFrom = false; // never named as a source of what it holds

        JSON_FIELDS(GiftItem, type, times, lockTime, unlockPrice, products, noPoke, noComeFrom)
    };

    enum class SpecialGameItem : int {
        Refill, // dropped on a producer: more charges
        Scissor, // splits an item into two of the level below
        CopyCam, // copies an item
        InfiniteHeart, // free energy for a while
        MagicHat, // copies what producers give, for a while
    };

    struct SpecialItem {
        SpecialGameItem item = SpecialGameItem::Refill;
        int unlockLevel = 0; // lowest level of the chain at which the item works

        JSON_FIELDS(SpecialItem, item, unlockLevel)
    };

    OrderedMap<int, MergeGroup> groupConfig; // by group; every group that another table names must be here
    OrderedMap<int, ContainerItem> containerConfig; // by item id, as all below
    OrderedMap<int, CollectItem> collectConfig;
    OrderedMap<int, GiftItem> giftConfig;
    OrderedMap<int, SpecialItem> specialConfig;
    OrderedMap<int, int> valueConfig; // coins paid for an item; without an entry its order value
    std::vector<int>
        baseContainers; // groups of the base producers, in the order in which baskets are given to them

    JSON_FIELDS(MergeData, groupConfig, containerConfig, collectConfig, giftConfig, specialConfig,
        valueConfig, baseContainers)
};
