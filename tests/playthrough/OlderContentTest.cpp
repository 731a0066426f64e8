/*
 * Plays one save with the full content, then with content that lacks some chains, orders, rooms
 * and styles, then with the full content again, and expects the player's things to be as they
 * were. The first half derives the older content from the real tables; GetTreasures gives the
 * player what that content lacks, and Treasures counts it. The count has to be taken before the
 * switch, and a change of content is followed by a new Start. Meanwhile the older game must get by
 * with what it knows, and a purchase from the first run must come through.
 */
#include "playthrough/Monkey.h"

#include "board/MergeTaskManager.h"
#include "board_panels/UIContainerStore.h"
#include "economy/ContainerStoreManager.h"
#include "economy/NewInfiniteTaskManager.h"
#include "economy/SpContainerTaskManager.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/ParseJson.h"
#include "engine/core/Random.h"
#include "engine/files/BundleWriter.h"
#include "engine/files/Files.h"
#include "event_boards/SubGameData.h"
#include "events/battle_pass/BattlePassManager.h"
#include "home/RoomOrderManager.h"
#include "home/UserRoomManager.h"
#include "merging/KnownItems.h"
#include "sdk/outside/local/LocalStore.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "support/LinkContent.h"
#include "ui/StateUI.h"

#include <map>
#include <set>

// A phone may have older content for a while, such as one whose download was damaged.
namespace {
constexpr int Gardener = 0, Barista = 6, CatsDelivery = 47; // producers
constexpr int Fruit = 205; // the Gardener's
// These are chains, not item ids: chain 2 covers 200 to 299 and so the Fruit 205.
const std::set<int> LackingChains { Gardener, 1, 2, 8, Barista, 7, 20, CatsDelivery };
constexpr int LackingRoom = 2, RoomWithLessFurniture = 3, RoomWithFewerStyles = 4, NewStyle = 2;

bool IsLacking(int mergeId)
{
    // The check for negatives matters: -1 is used below where an item is missing, and -1 / 100 is
    // 0 in C++, which is the Gardener's chain.
    return mergeId >= 0 && LackingChains.contains(mergeId / 100);
}

// --- The older content, made of the real one ---

void RemoveIf(Json& list, const std::function<bool(const Json&)>& isLacking)
{
    // Goes from the end, since erase moves later elements down and a forward loop would skip one.
    for (std::size_t i = list.size(); i-- > 0;)
        if (isLacking(list[i]))
            list.erase(i);
}

bool IsChain(const Json& number)
{
    return LackingChains.contains(number.get<int>());
}

// Rewards and products, wherever they stand.
void RemoveItems(Json& value)
{
    static constexpr int MergeItem = static_cast<int>(MergeReward::RewardType::MergeItem);
    if (value.is_array())
        RemoveIf(value, [](const Json& part) {
            // A part without a type is taken for an item, and one without a mergeId gets -1, which
            // is not lacking, so it stays.
            return part.is_object() && part.value("type", MergeItem) == MergeItem
                && IsLacking(part.value("mergeId", -1));
        });
    if (value.is_structured())
        for (Json& part : value)
            RemoveItems(part);
}

void MakeOlderItems(Json& items)
{
    // Each table holds two parallel lists, and both are built anew together so that keys[i] still
    // belongs to values[i].
    for (const auto& [name, rows] : items.items()) {
        if (!rows.is_object())
            continue;
        Json keys = Json::array(), values = Json::array();
        for (std::size_t i = 0; i < rows["keys"].size(); ++i) {
            const int key = rows["keys"][i];
            // Keys of groupConfig are chains, those of the others item ids. A 3 there is chain 3
            // and stays, while elsewhere it is an item of chain 0 and goes.
            if (name == "groupConfig" ? LackingChains.contains(key) : IsLacking(key))
                continue;
            keys.push_back(key);
            values.push_back(rows["values"][i]);
        }
        rows = { { "keys", keys }, { "values", values } };
    }
    RemoveIf(items["baseContainers"], IsChain);
}

void MakeOlderOrders(Json& orders)
{
    // Works in two passes: the first removes the orders that want a lacking item and notes their
    // ids, the second takes those ids out of the groups. Otherwise groups would name orders that
    // are gone.
    std::set<int> lost;
    RemoveIf(orders["taskItems"], [&lost](const Json& order) {
        const bool isLost = std::ranges::any_of(
            order["collects"], [](const Json& wanted) { return IsLacking(wanted["mergeId"]); });
        if (isLost)
            lost.insert(order["id"].get<int>());
        return isLost;
    });
    for (const char* part : { "taskChapters", "spContainerTaskGroups" })
        for (Json& chapter : orders[part])
            for (Json& group : chapter["groups"])
                RemoveIf(group["tasks"], [&lost](const Json& id) { return lost.contains(id.get<int>()); });
}

void MakeOlderRooms(Json& setting)
{
    RemoveIf(setting["rooms"], [](const Json& room) { return room["id"] == LackingRoom; });
    for (Json& room : setting["rooms"]) {
        if (room["id"] == RoomWithLessFurniture)
            RemoveIf(room["furnitures"], [](const Json& piece) { return piece["id"].get<int>() <= 2; });
        if (room["id"] == RoomWithFewerStyles)
            for (Json& piece : room["furnitures"])
                RemoveIf(piece["iconDatas"], [](const Json& style) { return style["id"] == NewStyle; });
    }
}

// What is done to a table besides the general RemoveItems, by the key of its entry. The lambdas
// must capture nothing, or they would not turn into function pointers. The room count drops by one
// along with the lacking room, and the piggy bank keeps just its first level.
const std::map<std::string, void (*)(Json&)> OlderTables {
    { "mergedata", MakeOlderItems },
    { "mergetask", MakeOlderOrders },
    { "roomsetting", MakeOlderRooms },
    { "mergebasesettingdata",
        [](Json& settings) { settings["maxRoomCount"] = settings["maxRoomCount"].get<int>() - 1; } },
    { "piggybanksettingdata",
        [](Json& settings) { settings["levelConfig"] = Json::array({ settings["levelConfig"][0] }); } },
    { "chainsettingdata",
        [](Json& settings) {
            RemoveIf(
                settings["chainTree"], [](const Json& tree) { return IsChain(tree["containerGroupId"]); });
        } },
    { "mergeitemsortsettingdata",
        [](Json& settings) {
            for (Json& part : settings)
                RemoveIf(part, IsChain);
        } },
};

// Rebuilds the bundle entry by entry with the same paths and types. The change meant for a table
// comes first, then RemoveItems clears rewards and products from what is left.
std::string MakeOlderTables(const std::string& file)
{
    std::string error;
    const auto bundle = BundleFile::Open(file, error);
    BundleWriter writer("datas/gamedatas");
    for (const BundleFile::Entry& entry : bundle->Entries()) {
        Json table = ParseJson(*bundle->ReadBytes(entry.path));
        if (const auto change = OlderTables.find(entry.Key()); change != OlderTables.end())
            change->second(table);
        // Boards and bags are grids of a fixed size.
        if (!entry.Key().ends_with("areadata") && entry.Key() != "mergebagconfig")
            RemoveItems(table);
        writer.Add(entry.path, entry.type, { BundleWriter::Pack(table.dump()) });
    }
    return writer.Bytes();
}

void MakeOlderContent(const std::string& full, const std::string& folder)
{
    LinkContent(full, folder);
    const std::string tables = "/bundles/datas/gamedatas", products = "/resources/PurchaseSetting.json";
    // Removed first, so that Write makes new files and does not write into what LinkContent has
    // put there. The full content has to stay whole for the last run.
    for (const std::string& file : { tables, products })
        Files::Remove(folder + file);
    Files::Write(folder + tables, MakeOlderTables(full + tables));
    Json shop = ParseJson(*Files::Read(full + products));
    for (Json& store : shop)
        RemoveIf(
            store, [](const Json& product) { return product["code"] == BattlePassManager::PurchaseCode; });
    Files::Write(folder + products, shop.dump());
}

// --- The save ---

// What the player has of it all, with the full content.
struct Treasures {
    // Add counts lacking ids alone, since the monkey may use up or gain others in between.
    std::map<int, int> items, ofTheCat; // by id; those on the board of the house that he gets
    std::map<int, std::map<int, int>> rooms; // styles of the pieces
    int piggyBank = PiggyBankManager::Instance()->CurDiamond();

    Treasures()
    {
        const UserMergeData& data = *MergeLogic::Instance()->userMergeData;
        for (const auto* cells : { &data.mergeItems, &data.bagItems })
            for (const auto& item : cells->Values())
                Add(item);
        for (const auto& reward : data.rewardItems)
            Add(reward.mergeId, items);
        for (const auto& basket : data.containerBag)
            for (const auto& producer : basket.mergeItemList)
                Add(producer);
        Add(ContainerStoreManager::Instance()->GetInStoreItem(Barista));
        const auto house = SubGameData::Make(SubGameManager::SubGame::MasterBuilder);
        house->LoadUserData();
        for (const auto& item : house->mergeItems.Values())
            if (item && !item->IsNothing())
                Add(item->Id(), ofTheCat);
        // Pieces are kept by the id of their room, not by its index in the player's list.
        for (int i = 0; i <= LocalUser::Current().availableRoomIndex; ++i)
            for (const auto& piece : UserRoomManager::Instance()->GetUserRoom(i)->furnitures)
                rooms[RoomOrderManager::GetRoomId(i)][piece.furnitureId] = piece.currentObjId;
    }
    void Add(const BoardItemPtr& item)
    {
        if (item && !item->IsNothing())
            Add(item->Id(), items);
    }
    static void Add(int id, std::map<int, int>& to)
    {
        if (IsLacking(id))
            ++to[id];
    }
};

class OlderContentTest : public GameTest {
protected:
    // The store's answer is static and would otherwise carry over to later tests.
    ~OlderContentTest() override { LocalStore::SetAnswer(LocalStore::Answer::Sells); }

    // One of everything that the older content lacks.
    void GetTreasures()
    {
        LocalUser& user = LocalUser::Current();
        user.SetAvailableRoomIndex(4);
        UserRoomManager& rooms = *UserRoomManager::Instance();
        rooms.LoadUserRoomData();
        // Iterates over a copy, as ChangeFurniture may alter the list in the meantime.
        for (int i = 0; i < 4; ++i)
            for (const auto& piece : std::vector(rooms.GetUserRoom(i)->furnitures))
                rooms.ChangeFurniture(i, piece.furnitureId, NewStyle);
        for (int piece = 1; piece <= 4; ++piece)
            rooms.UnlockFurniture(4, piece);

        ContainerStoreManager& hallOfFame = *ContainerStoreManager::Instance();
        hallOfFame.SetItemState(Barista, ContainerStoreManager::ItemState::InStore);
        // 6 * 100 + 5 gives 605, a Barista that lies in the store and not on the board.
        hallOfFame.SetInStoreItem(Barista, BoardItem::Of(Barista * 100 + 5));
        hallOfFame.SaveUserData();
        const auto house = SubGameData::Make(SubGameManager::SubGame::MasterBuilder);
        house->LoadUserData();
        house->mergeItems[{ 0, 0 }] = BoardItem::Of(CatsDelivery * 100 + 1);
        house->SaveUserData();

        // Level 2 is beyond the older content, which has just the first level, 0. The end is three
        // days ahead so that the bank does not run out during the test.
        DB::SetString("UserPiggyBankData",
            fmt::format(R"({{ "currentLevel": 2, "currentDiamond": 1100, "endTick": {} }})",
                GlobalVars::TimeNow() + 3 * TicksPerDay));
        PiggyBankManager::Instance()->ReloadOnSyncToClient();
        // Set before the purchase: the ticket is bought now but has to arrive after a restart,
        // when the older content no longer lists it.
        LocalStore::SetAnswer(LocalStore::Answer::AfterRestart);
        BattlePassManager::BuyTicket("Test");
        ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIStoreSheet"); }));
        Click("StoreBuyBtn");
        Play(1);

        // Endless orders and the piñata's.
        user.SetFinishMainChapter(true);
        // Wants the Fruit 205 of the lacking chain 2, so the older game cannot serve it. The
        // piñata gets the same order under id 1.
        const MergeTask::TaskItem order { .id = NewInfiniteTaskManager::FirstTaskId + 1,
            .rewards = { { .type = MergeReward::RewardType::Star, .count = 1 } },
            .collects = { { .mergeId = Fruit, .count = 1 } } };
        DB::SetString(NewInfiniteTaskManager::KEY_DATA,
            RecordText(NewInfiniteTaskManager::NewInfiniteTaskData { .taskItems = { { order } } }));
        SpContainerTaskManager::SpContainerTaskData pinata;
        pinata.currentSpContainer = SpContainerSettingData::SpContainer::Pinata;
        pinata.taskItem = { order };
        pinata.taskItem[0].id = 1;
        DB::SetString("SpContainerTaskData", RecordText(pinata));
        user.SaveUserData();
    }
};
}

TEST_F(OlderContentTest, NothingIsLostDoubledOrBlocked)
{
    ::Random::Seed(1);
    ReachLevel(24, content, folder / "save");
    const std::string full = content, older = folder / "older content";
    MakeOlderContent(full, older);
    Start();
    EnterHome();
    GetTreasures();
    const Treasures before;
    // Makes sure that there is something to lose, or the comparisons at the end would prove
    // nothing.
    EXPECT_TRUE(
        std::ranges::any_of(before.items, [](const auto& item) { return item.first / 100 == Gardener; }));
    EXPECT_TRUE(before.items.contains(Barista * 100 + 5));
    EXPECT_FALSE(before.ofTheCat.empty());
    Stop();

    content = older;
    Start();
    EnterBoard();
    // Shows that the older content is in force: the Fruit is unknown, and the bank saved at level
    // 2 is at 0.
    EXPECT_FALSE(KnownItems::Has(Fruit));
    EXPECT_EQ(PiggyBankManager::Instance()->CurrentLevel(), 0);
    const auto orders = MergeTaskManager::Instance()->GetCurrentTasks();
    EXPECT_FALSE(orders.empty());
    for (const auto& order : orders)
        for (const auto& wanted : order->collects)
            EXPECT_TRUE(KnownItems::Has(wanted.mergeId)) << order->id << " can't be served";
    CurrentUI().Pop<UIContainerStore>();
    Play(1);
    CurrentUI().ClosePop();
    // The house is loaded and saved once under the older content. What it holds must then be known
    // or count as nothing, and yet the 4701 has to be back at the end.
    const auto house = SubGameData::Make(SubGameManager::SubGame::MasterBuilder);
    house->LoadUserData();
    for (const auto& item : house->mergeItems.Values())
        EXPECT_TRUE(!item || item->IsNothing() || item->IsHole() || KnownItems::Has(item->Id()));
    house->SaveUserData();
    EXPECT_TRUE(PlayUntil(10, [] { return BattlePassManager::Instance()->IsPaidUser(); }));
    // Set once the ticket has arrived, so that purchases the monkey happens upon are declined.
    LocalStore::SetAnswer(LocalStore::Answer::Declines);
    Monkey monkey(1, [this](double seconds) { Play(seconds); });
    for (int i = 0; i < 100; ++i)
        monkey.DoSomething();
    LocalUser::Current().SaveUserData();
    Stop();

    content = full;
    Start();
    EnterHome();
    const Treasures now;
    // Equal counts for each id rule out both loss and doubling.
    EXPECT_EQ(now.items, before.items);
    EXPECT_EQ(now.ofTheCat, before.ofTheCat);
    EXPECT_EQ(now.piggyBank, before.piggyBank);
    // Looks for each earlier pair of piece and style. The check with contains stands first,
    // because at throws for a missing room.
    for (const auto& [room, pieces] : before.rooms) // he may have built others meanwhile
        for (const auto& piece : pieces)
            EXPECT_TRUE(now.rooms.contains(room) && std::ranges::count(now.rooms.at(room), piece))
                << "room " << room << ", piece " << piece.first;
    EXPECT_TRUE(BattlePassManager::Instance()->IsPaidUser());
}
