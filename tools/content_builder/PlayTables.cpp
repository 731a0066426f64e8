#include "PlayTables.h"

#include "OtherRules.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace fs = std::filesystem;

namespace {
constexpr int Columns = 7, Rows = 9;
constexpr int ItemReward = 4; // a reward's type

// A grid is written row by row; the game reads it column by column.
template <class Cell> Json Grid(const SourceJson& file, const std::string& member, Cell cell)
{
    const Json& rows = file.Value().at(member);
    if (rows.size() != Rows)
        file.Fail(JsonPath() / member, fmt::format("expected {} rows", Rows));
    Json values = Json::array();
    for (int x = 0; x < Columns; ++x)
        for (int y = 0; y < Rows; ++y)
            ForPart(file, JsonPath() / member / y, [&] {
                if (rows[y].size() != Columns)
                    throw std::runtime_error(fmt::format("expected {} cells", Columns));
                values.push_back(cell(rows[y][x]));
            });
    return { { "row", Columns }, { "col", Rows }, { "values", values } };
}

// "" is an empty cell, "Croissant" a free item, "~Croissant" one behind a cobweb, "#Croissant" one in a box, and
// "." no cell at all.
Json BoardCell(const std::string& text, const ItemCatalogue& items)
{
    if (text.empty())
        return { { "groupId", -1 } };
    if (text == ".")
        return { { "groupId", -1 }, { "lockLevel", -1 } };
    const int lock = text[0] == '#' ? 2 : text[0] == '~' ? 1 : 0;
    const int id = items.IdOf(text.substr(lock > 0 ? 1 : 0));
    return { { "groupId", id / 100 }, { "mergeLevel", id % 100 }, { "lockLevel", lock } };
}

// What opens a cell of the bag: { "coins": 100 }, { "diamonds": 20 }, { "ads": 2 } or { "Croissant": 1 }.
Json BagLock(const Json& price, const ItemCatalogue& items)
{
    Json lock { { "lockLevel", 0 }, { "unlockType", 0 }, { "mergeId", -1 }, { "price", 0 } };
    for (const auto& [payment, count] : price.items()) {
        const int type = payment == "diamonds" ? 2 : payment == "coins" ? 3 : payment == "ads" ? 4 : 1;
        lock["unlockType"] = type;
        lock["price"] = count;
        if (type == 1)
            lock["mergeId"] = items.IdOf(payment);
    }
    return lock;
}

Json EmptyGrid(const Json& value)
{
    return { { "row", Columns }, { "col", Rows }, { "values", Json::array_t(Columns * Rows, value) } };
}

// Cells that begin open, and those beside them, which can be opened first.
Json BagLocks(const SourceJson& file)
{
    const Json& rows = file.Value().at("bag");
    const auto isOpen
        = [&rows](int x, int y) { return x >= 0 && x < Columns && y >= 0 && y < Rows && rows[y][x].empty(); };
    Json locks = EmptyGrid(0);
    for (int x = 0; x < Columns; ++x)
        for (int y = 0; y < Rows; ++y) {
            const bool isNext = isOpen(x - 1, y) || isOpen(x + 1, y) || isOpen(x, y - 1) || isOpen(x, y + 1);
            locks["values"][x * Rows + y] = isOpen(x, y) ? 0 : isNext ? 1 : 2;
        }
    return locks;
}

// What a producer's chain brings so many levels after it has opened: counts by the level within its chain.
Json PartsAfter(const SourceJson& producers, int levels)
{
    return producers.Value().at("parts").value(std::to_string(levels), Json::object());
}

Json PartsOf(const Json& chain, const SourceJson& producers, int newLevel)
{
    const int levels = newLevel - chain.at("opens").get<int>();
    return chain.value("parts", Json::object()).value(std::to_string(levels), PartsAfter(producers, levels));
}

// The rewards of a level are what its line says and the parts of all producers that are due then.
Json MakeLevels(const SourceJson& file, const SourceJson& producers, const ItemCatalogue& items)
{
    Json levels = Json::array();
    for (int i = 0; i < static_cast<int>(file.Value().size()); ++i)
        ForPart(file, JsonPath() / i, [&] {
            const int newLevel = i + 2;
            const Json& level = file.Value()[i];
            Json rewards = items.Rewards(level.at("pays"));
            for (const auto& [producer, chain] : producers.Value().at("producers").items())
                ForPart(producers, JsonPath() / "producers" / producer, [&] {
                    const Json parts = PartsOf(chain, producers, newLevel);
                    for (const auto& [part, count] : parts.items())
                        rewards.push_back({ { "type", ItemReward }, { "count", count },
                            { "mergeId", items.GroupOf(producer) * 100 + std::stoi(part) } });
                });
            levels.push_back({ { "exp", level.at("exp") }, { "rewards", rewards } });
        });
    return { { "levelConfigs", levels } };
}

Json MakeChainTree(
    const std::string& producer, const Json& chain, const Json& saleCounts, const ItemCatalogue& items)
{
    const auto groups = [&items](const Json& names) {
        Json numbers = Json::array();
        for (const Json& name : names)
            numbers.push_back(items.GroupOf(name));
        return numbers;
    };
    const auto ids = [&items](const Json& names) {
        Json numbers = Json::array();
        for (const Json& name : names)
            numbers.push_back(items.IdOf(name));
        return numbers;
    };
    const auto orders = [&](const char* member) {
        Json records = Json::array();
        for (const Json& order : chain.value(member, Json::array()))
            records.push_back(items.Order(order));
        return records;
    };
    Json sales = Json::array();
    for (const Json& offered : chain.at("sale"))
        sales.push_back({ { "idList", ids(offered) }, { "canBuyCounts", saleCounts } });
    return { { "containerGroupId", items.GroupOf(producer) }, { "coverGroupId", groups(chain.at("makes")) },
        { "startDisuseLevel", chain.at("opens") }, { "activeLevel", chain.at("active") },
        { "finishDisuseLevel", chain.at("retires") }, { "flashSaleList", sales },
        { "infiniteGroup1", groups(chain.at("makes")) }, { "subTaskId", ids(chain.at("side")) },
        { "forceSubTaskId", ids(chain.at("side")) }, { "taskItem", orders("first") },
        { "taskItemLater", orders("later") } };
}

Json MakeChains(const SourceJson& file, const ItemCatalogue& items)
{
    Json trees = Json::array(), rows = Json::array(), saleCounts = Json::array();
    for (const auto& [value, count] : file.Value().at("saleCounts").items())
        saleCounts.push_back({ { "minValue", std::stoi(value) - 1 }, { "count", count } });
    for (const auto& [producer, chain] : file.Value().at("producers").items())
        ForPart(file, JsonPath() / "producers" / producer,
            [&] { trees.push_back(MakeChainTree(producer, chain, saleCounts, items)); });
    const int lastParts = std::stoi(std::prev(file.Value().at("parts").end()).key());
    for (int levels = 0; levels <= lastParts; ++levels) {
        Json row = Json::array();
        const Json parts = PartsAfter(file, levels);
        for (const auto& [level, count] : parts.items())
            row.push_back({ { "level", std::stoi(level) }, { "count", count } });
        rows.push_back({ { "rewards", row } });
    }
    return { { "isNewRule", true }, { "chainTree", trees }, { "levelRewards", rows },
        { "extraRewards", items.Rewards(file.Value().at("otherwise")) },
        { "inStoreReward", file.Value().at("stored") } };
}

// In the order of their pictures (bundles/ui/ui_npc): an order's id decides whose card it is.
constexpr std::array<std::string_view, 5> Customers { "Otto", "Marisol", "Pip", "Amos", "Amira" };

int CustomerOf(const Json& order)
{
    const auto name = order.at("from").get<std::string>();
    const auto found = std::ranges::find(Customers, name);
    if (found == Customers.end())
        throw std::runtime_error(
            fmt::format("\"{}\" orders nothing; there are {}", name, fmt::join(Customers, ", ")));
    return static_cast<int>(found - Customers.begin());
}

// Orders get their ids from their group and who orders: without "from", all in turn.
class OrderTable {
public:
    explicit OrderTable(const ItemCatalogue& book)
        : items(book)
    {
    }

    // Saves know orders by their ids, so none may move when another chapter grows: later ones have more room.
    void AddChapter(const SourceJson& file, int chapter)
    {
        constexpr int LastWithThousandIds = 4;
        const int thousand = chapter <= LastWithThousandIds ? chapter : chapter * 10;
        chapters.push_back({ { "chapterId", chapter }, { "groups", AddGroups(file, thousand) } });
    }
    // Its orders are served one after another. The ids begin where no chapter comes to.
    void AddEvent(const SourceJson& file, int event)
    {
        events.push_back({ { "chapterId", event }, { "groups", AddGroups(file, LastChapter - event) } });
    }

    // A track of orders that the older rule of chains has after the chapters.
    void AddElite(const SourceJson& file, int track)
    {
        elites.push_back({ { "chapterId", track }, { "groups", AddGroups(file, FirstElite + track) } });
    }

    Json Table() const
    {
        return { { "taskItems", orders }, { "taskChapters", chapters }, { "eliteTaskGroups", elites },
            { "spContainerTaskGroups", events } };
    }

private:
    static constexpr int LastChapter = 10, FirstElite = 6;

    Json AddGroups(const SourceJson& file, int thousand)
    {
        Json groups = Json::array();
        for (std::size_t i = 0; i < file.Value().size(); ++i)
            ForPart(file, JsonPath() / i, [&] {
                const Json& group = file.Value()[i];
                const int groupId = static_cast<int>(i) + 1;
                CheckForm(group, { { "after", Json::array() }, { "orders", Json::array() } },
                    { "after", "orders" });
                for (const int before : group["after"])
                    if (before < 1 || before >= groupId)
                        throw std::runtime_error(fmt::format(
                            "group {} can't come after {}: expected an earlier one", groupId, before));
                Json ids = Json::array();
                for (const Json& order : group["orders"]) {
                    ids.push_back(thousand * 1000 + groupId * 10
                        + (order.contains("from") ? CustomerOf(order) : static_cast<int>(ids.size())));
                    if (std::ranges::count(ids, ids.back()) > 1)
                        throw std::runtime_error("two orders of a group are from the same neighbour");
                    orders.push_back(items.Order(order, ids.back()));
                }
                groups.push_back(
                    { { "groupId", groupId }, { "preGroups", group["after"] }, { "tasks", ids } });
            });
        return groups;
    }

    const ItemCatalogue& items;
    Json orders = Json::array(), chapters = Json::array(), elites = Json::array(), events = Json::array();
};
}

std::map<std::string, Json> MakePlayTables(const fs::path& folder, const ItemCatalogue& items)
{
    if (!fs::exists(folder / "board.json"))
        return {};
    std::map<std::string, Json> tables { { "MergeData", items.Table() } };

    const SourceJson board { folder / "board.json" };
    tables["MergeAreaData"]
        = { { "mergeItems", Grid(board, "board", [&](const Json& cell) { return BoardCell(cell, items); }) },
              { "mergedInfos", { { "keys", Json::array() }, { "values", Json::array() } } },
              { "bagLockInfos", BagLocks(board) }, { "bagItems", EmptyGrid({ { "groupId", -1 } }) },
              { "bagProgress", EmptyGrid(0) }, { "rewardItems", Json::array() },
              { "containerBag", Json::array() } };
    tables["MergeBagConfig"]
        = { { "lockItems", Grid(board, "bag", [&](const Json& price) { return BagLock(price, items); }) } };

    const SourceJson games { folder / "event_boards.json" };
    for (const auto& [name, rows] : games.Value().items())
        tables[name + "AreaData"]["mergeItems"]
            = Grid(games, name, [&](const Json& cell) { return BoardCell(cell, items); });

    const SourceJson producers { folder / "producers.json" };
    tables["ChainSettingData"] = MakeChains(producers, items);
    for (const auto& [producer, chain] : producers.Value().at("producers").items())
        tables["MergeData"]["baseContainers"].push_back(items.GroupOf(producer));
    tables["MergeLevel"] = tables["MergeLevel_1"]
        = MakeLevels(SourceJson(folder / "levels.json"), producers, items);

    OrderTable orders { items };
    for (int chapter = 1; fs::exists(folder / fmt::format("orders/chapter{}.json", chapter)); ++chapter)
        orders.AddChapter(SourceJson(folder / fmt::format("orders/chapter{}.json", chapter)), chapter);
    constexpr int Pinata = 1;
    if (fs::exists(folder / "orders/pinata.json"))
        orders.AddEvent(SourceJson(folder / "orders/pinata.json"), Pinata);
    for (const int track : { 1, 2 })
        if (const fs::path file = folder / fmt::format("orders/elite{}.json", track); fs::exists(file))
            orders.AddElite(SourceJson(file), track);
    tables["MergeTask"] = orders.Table();
    tables.merge(MakeValueTables(producers, items));
    return tables;
}
