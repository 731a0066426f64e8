#include "shop/purchases/PurchaseManager.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Random.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/tools/EnumName.h"
#include "sdk/outside/OutsideServices.h"
#include "shop/purchases/PurchaseSetting.h"
#include "support/TestFolder.h"

#include <deque>
#include <filesystem>
#include <gmock/gmock.h>

namespace {
using State = PurchaseOrder::OrderState;
constexpr int Diamonds = 80; // that the product gives

// The store's side: a killed game changes nothing of it.
struct Ledger {
    struct Sale {
        AppStore::Purchase purchase;
        bool isConfirmed = false;
    };
    std::vector<Sale> sales;

    int Unconfirmed() const { return static_cast<int>(std::ranges::count(sales, false, &Sale::isConfirmed)); }
};

class ScriptedStore final : public AppStore {
public:
    explicit ScriptedStore(Ledger& ledger_)
        : ledger(ledger_)
    {
    }
    void Start(const std::vector<Product>&, Listener& newListener) override
    {
        listener = &newListener;
        listener->OnInitialized();
        for (const Ledger::Sale& sale : std::vector(ledger.sales))
            if (!sale.isConfirmed)
                listener->OnPurchased(sale.purchase);
    }
    const Price* FindPrice(const std::string&) const override { return nullptr; }
    void Buy(const std::string& productId, const std::string& payload) override
    {
        asked.push_back({ productId, {}, payload });
    }
    bool IsAsking() const override { return false; }
    void Confirm(const std::string& id) override
    {
        for (Ledger::Sale& sale : ledger.sales)
            sale.isConfirmed |= sale.purchase.transactionId == id;
    }

    void Restore(Callback<bool> onEnd) override
    {
        for (const Ledger::Sale& sale : std::vector(ledger.sales))
            listener->OnPurchased(sale.purchase);
        onEnd(true);
    }

    // The player pays for what he was asked first.
    Purchase Pay()
    {
        Purchase paid = asked.front();
        asked.pop_front();
        paid.transactionId = "T" + std::to_string(ledger.sales.size());
        ledger.sales.push_back({ paid });
        return paid;
    }
    void Refuse(Failure reason)
    {
        const Purchase refused = asked.front();
        asked.pop_front();
        listener->OnPurchaseFailed(refused.payload, reason);
    }

    Listener* listener = nullptr;
    std::deque<Purchase> asked;

private:
    Ledger& ledger;
};

class PurchaseManagerTest : public testing::Test {
protected:
    PurchaseManagerTest()
    {
        Clock::UseVirtualTime(DateTime { .year = 2026, .month = 3, .day = 1, .hour = 12 }.ToTicks());
        GameDebug::CloseLog(true);
        PurchaseSetting::Instance = std::make_shared<PurchaseSetting>();
        Start();
    }
    ~PurchaseManagerTest() override
    {
        OutsideServices::Forget();
        OutsideServices::Make = OutsideServices::Local;
        PurchaseSetting::Instance = nullptr;
    }

    // A new run of the game finds what is on the disk.
    void Start()
    {
        manager.emplace();
        OutsideServices::Forget();
        OutsideServices::Make = [this] {
            OutsideServices services = OutsideServices::Local();
            auto newStore = std::make_unique<ScriptedStore>(ledger);
            store = newStore.get();
            services.store = std::move(newStore);
            return services;
        };
        Preferences::Open(folder / "preferences");
        DB::Open(folder / "save");
        manager->m_supplementCondition = [this](bool) { return isFree; };
        manager->m_showCondition = [this] { return isFree; };
        manager->OnRefillOrder = [](PurchaseOrder& order) {
            if (order.purchaseId == "diamonds")
                order.gives = Order().gives;
        };
        manager->OnGive = [](const PurchaseOrder& order) {
            for (const MergeReward& reward : order.gives)
                DB::SetInt("UserDiamond", DB::GetInt("UserDiamond") + reward.count);
            return !order.gives.empty();
        };
        manager->OnSupplement = [this] { ++supplements; };
        manager->Prepare();
        manager->Load();
    }

    void Frame(double seconds = 0.5)
    {
        Clock::BeginFrame(seconds);
        manager->Update();
        Preferences::Save();
        BackgroundWork::WaitForAll();
    }
    void Play(double seconds)
    {
        for (; seconds > 0; seconds -= 0.5)
            Frame();
    }

    static PurchaseOrder Order(const char* product = "diamonds")
    {
        PurchaseOrder order;
        order.title = order.purchaseId = product;
        order.price = 0.99f;
        order.gives = { { .type = MergeReward::RewardType::Diamond, .count = Diamonds } };
        return order;
    }
    void Buy(const PurchaseOrder& order = Order())
    {
        manager->Buy(order, [this](const PurchaseOrder& ended) { answers.push_back(ended.state); });
    }
    static int Purse() { return DB::GetInt("UserDiamond"); }
    int Paid() const { return Diamonds * static_cast<int>(ledger.sales.size()); }

    TestFolder folder { TestFolder::FastParent() };
    Ledger ledger;
    ScriptedStore* store = nullptr;
    std::optional<PurchaseManager> manager;
    bool isFree = true; // the player is at home, and no lesson runs
    std::vector<State> answers;
    int supplements = 0;
};

// What a killed game leaves behind.
struct Disk {
    static constexpr const char* Saves[] { "save", "save.old" };
    static constexpr const char* Settings[] { "preferences", "preferences.old" };

    std::map<std::string, std::optional<std::string>> files;
    Ledger ledger;

    Disk(const TestFolder& folder, const Ledger& ledger_)
        : ledger(ledger_)
    {
        for (const auto& names : { Saves, Settings })
            for (const char* name : std::span(names, 2))
                files[name] = Files::Read(folder / name);
    }
    void Restore(const TestFolder& folder, std::span<const char* const> names) const
    {
        for (const char* name : names) {
            Files::Remove(folder / name);
            if (const auto& text = files.at(name))
                Files::Write(folder / name, *text);
        }
    }
};
}

// Save and preferences are written by threads of their own: after each frame either, both or none of them may
// be on the disk when the phone ends the game.
TEST_F(PurchaseManagerTest, AKillAtAnyStepLeavesGoodsAndMoneyInBalance)
{
    std::vector<Disk> steps { { folder, ledger } };
    const auto step = [&](const auto& action) {
        action();
        Frame();
        steps.emplace_back(folder, ledger);
    };
    const auto nothing = [] {};
    step([&] { Buy(); });
    AppStore::Purchase paid;
    step([&] { paid = store->Pay(); });
    step([&] { store->listener->OnPurchased(paid); });
    for (int i = 0; i < 8; ++i)
        step(nothing);
    step([] { DB::Save(); });
    for (int i = 0; i < 4; ++i)
        step(nothing);
    EXPECT_EQ(Purse(), Diamonds);
    EXPECT_EQ(ledger.Unconfirmed(), 0);
    EXPECT_FALSE(Preferences::Has("StoreIAP_PurchasingItem"));

    for (std::size_t i = 1; i < steps.size(); ++i) {
        for (const int written : { 0, 1, 2, 3 }) {
            BackgroundWork::WaitForAll();
            ledger = steps[i].ledger;
            steps[i - (written & 1 ? 0 : 1)].Restore(folder, Disk::Saves);
            steps[i - (written & 2 ? 0 : 1)].Restore(folder, Disk::Settings);
            Start();
            Play(5);
            EXPECT_EQ(Purse(), Paid()) << i << "/" << written;
            EXPECT_EQ(ledger.Unconfirmed(), 0) << i << "/" << written;
            EXPECT_EQ(PurchaseManager::PurchaseCount(), ledger.sales.size()) << i << "/" << written;
        }
    }
}

TEST_F(PurchaseManagerTest, AThousandRandomPurchasesEndWithLedgerAndPurseInAgreement)
{
    constexpr AppStore::Failure Refusals[] { AppStore::Failure::UserCancelled,
        AppStore::Failure::PaymentDeclined };
    Random::Seed(7);
    const auto chance = [](int percent) { return Random::Range(0, 100) < percent; };
    std::vector<AppStore::Purchase> late; // paid for, not yet delivered
    for (int i = 0; i < 1000; ++i) {
        isFree = chance(80); // otherwise a lesson runs
        answers.clear();
        Buy();
        if (chance(20))
            store->Refuse(Refusals[Random::Range(0, 2)]);
        else if (chance(90))
            late.push_back(store->Pay());
        while (!late.empty() && chance(75)) {
            const auto next = late.begin() + Random::Range(0, static_cast<int>(late.size()));
            store->listener->OnPurchased(*next);
            if (chance(80)) // or it will come again
                late.erase(next);
        }
        Frame(1.1);
        if (answers.empty())
            Frame(61);
        EXPECT_EQ(answers.size(), 1) << i;
        store->asked.clear();
        if (chance(5)) {
            late.clear();
            Start();
        }
    }
    isFree = true;
    Start();
    Play(5);
    EXPECT_GT(ledger.sales.size(), 500U);
    EXPECT_EQ(Purse(), Paid());
    EXPECT_EQ(ledger.Unconfirmed(), 0);
    EXPECT_EQ(PurchaseManager::PurchaseCount(), ledger.sales.size());
}

TEST_F(PurchaseManagerTest, WhatThisDeviceDoesNotKnowIsFoundByItsProduct)
{
    const std::pair<const char*, const char*> records[] {
        { "no record", "" },
        { "a broken one", "[{\"order\": {" },
        { "a broken order in it", R"([{ "order": 7 }])" },
        { "one of another product",
            R"([{ "order": { "orderId": "1", "purchaseId": "pig", "gives": [{ "count": 5 }] } }])" },
    };
    for (const auto& [name, record] : records) {
        Preferences::SetString("StoreIAP_PurchasingItem", record);
        const std::string id = std::to_string(ledger.sales.size());
        ledger.sales.push_back({ { "diamonds", "A" + id, "1" } });
        ledger.sales.push_back({ { "diamonds", "B" + id, "" } }); // two that come back together
        Frame();
        Start();
        Play(3);
        EXPECT_EQ(Purse(), Paid()) << name;
        EXPECT_EQ(ledger.Unconfirmed(), 0) << name;
    }
}

// The store gives the money back, or a later version of the game the goods.
TEST_F(PurchaseManagerTest, AProductThatNobodyKnowsIsNeverConfirmed)
{
    ledger.sales.push_back({ { "retired", "T0", "" } });
    Start();
    Play(5);
    EXPECT_EQ(ledger.Unconfirmed(), 1);
    manager->OnRefillOrder = [](PurchaseOrder& order) { order.gives = Order().gives; };
    Play(5);
    EXPECT_EQ(Purse(), Diamonds);
    EXPECT_EQ(ledger.Unconfirmed(), 0);
}

TEST_F(PurchaseManagerTest, ASubscriptionIsFoundAgainOnAnotherPhone)
{
    PurchaseSetting::Instance->GooglePlay = { { .code = 13,
        .purchaseId = "diamonds",
        .name = "A present every day",
        .price = 5,
        .type = PurchaseSetting::PurchaseItemType::Subscription } };
    EXPECT_FALSE(manager->IsSubscribe());
    manager->Buy(13, "Test", {});
    store->listener->OnPurchased(store->Pay());
    Play(5);
    EXPECT_TRUE(manager->IsSubscribe());
    EXPECT_EQ(Purse(), Diamonds);
    const auto restore = [this] {
        bool isAsked = false;
        manager->Restore([&](bool isPossible) { isAsked = isPossible; });
        Play(5);
        EXPECT_TRUE(isAsked);
    };
    restore();
    EXPECT_EQ(Purse(), Diamonds) << "it is the same one";

    for (const auto& names : { Disk::Saves, Disk::Settings })
        for (const char* name : std::span(names, 2))
            Files::Remove(folder / name);
    Start();
    EXPECT_FALSE(manager->IsSubscribe());
    restore();
    EXPECT_TRUE(manager->IsSubscribe());
    EXPECT_EQ(Purse(), Diamonds);
}

TEST_F(PurchaseManagerTest, ItTellsHowAPurchaseGoes)
{
    std::string told;
    manager->OnOrderStart.Add([&](StoreIAP::PurchaseApiState) { told += "order "; });
    manager->OnBuyStart.Add([&](const PurchaseOrder&) { told += "start "; });
    manager->OnBuyComplete.Add([&](const PurchaseOrder& order) { told += EnumName(order.state) + " "; });
    manager->OnAfterBuySuccess.Add([&](const PurchaseOrder&) { told += "counted "; });
    Buy();
    store->Refuse(AppStore::Failure::UserCancelled);
    Buy();
    store->listener->OnPurchased(store->Pay());
    Play(2);
    EXPECT_EQ(told, "order start Cancel order start Complete counted ");
    EXPECT_EQ(PurchaseManager::LastPurchaseItem(), "diamonds");
}

TEST_F(PurchaseManagerTest, NothingIsGivenWhileNothingCanBeSaved)
{
    Buy();
    isFree = false;
    store->listener->OnPurchased(store->Pay());
    Play(5);
    EXPECT_THAT(answers, testing::ElementsAre(State::Waiting));
    EXPECT_EQ(Purse(), 0);
    EXPECT_EQ(ledger.Unconfirmed(), 1);
    isFree = true;
    Play(5);
    EXPECT_EQ(Purse(), Diamonds);
    EXPECT_EQ(supplements, 1);
    EXPECT_EQ(ledger.Unconfirmed(), 0);
}

TEST_F(PurchaseManagerTest, TheStoreHearsOfItOnceTheSaveIsOnTheDisk)
{
    std::filesystem::create_directory(folder / "save.tmp"); // in the way of the next version
    Buy();
    store->listener->OnPurchased(store->Pay());
    Play(5);
    EXPECT_EQ(Purse(), Diamonds);
    EXPECT_EQ(ledger.Unconfirmed(), 1);
    std::filesystem::remove(folder / "save.tmp");
    DB::Save();
    Play(5);
    EXPECT_EQ(ledger.Unconfirmed(), 0);
}

TEST_F(PurchaseManagerTest, AfterAMinuteOfSilenceThePlayerGetsTheGameBack)
{
    Buy();
    Buy(); // while the first one is going on
    EXPECT_THAT(answers, testing::ElementsAre(State::Error));
    Play(59);
    EXPECT_EQ(answers.size(), 1);
    Play(3);
    EXPECT_THAT(answers, testing::ElementsAre(State::Error, State::Waiting));
    EXPECT_TRUE(manager->IsOnTheWay("diamonds"));
    EXPECT_FALSE(manager->IsOnTheWay("pig"));

    Buy();
    const AppStore::Purchase late = store->Pay(), second = store->Pay();
    store->listener->OnPurchased(late);
    Play(2);
    EXPECT_EQ(Purse(), Diamonds);
    EXPECT_EQ(supplements, 0) << "nothing covers the store's questions";
    EXPECT_EQ(answers.size(), 2);
    store->listener->OnPurchased(second);
    Play(2);
    EXPECT_EQ(Purse(), 2 * Diamonds);
    EXPECT_THAT(answers, testing::ElementsAre(State::Error, State::Waiting, State::Complete));
    EXPECT_EQ(supplements, 1);
    EXPECT_FALSE(manager->IsOnTheWay("diamonds"));
}

// A damaged save gives way to the one before, or a player takes in the one of his account.
TEST_F(PurchaseManagerTest, WhicheverSaveIsLoadedGetsWhatItLacks)
{
    DB::Save();
    const std::string older = DB::LoadRawBytes();
    Buy();
    store->listener->OnPurchased(store->Pay());
    Play(5);
    DB::Save();
    Play(5);
    EXPECT_EQ(ledger.Unconfirmed(), 0);
    EXPECT_FALSE(Preferences::Has("StoreIAP_PurchasingItem")) << "nothing is open any more";
    for (int i = 0; i < 3; ++i) {
        ASSERT_TRUE(DB::AppendRaw(older));
        EXPECT_EQ(Purse(), 0);
        if (i == 1)
            Start();
        Play(5);
        EXPECT_EQ(Purse(), Diamonds) << i;
    }

    Buy();
    store->listener->OnPurchased(store->Pay());
    Play(2);
    BackgroundWork::WaitForAll();
    Files::Write(folder / "save", "{ damaged");
    Start();
    Play(5);
    EXPECT_EQ(Purse(), 2 * Diamonds);
    EXPECT_EQ(PurchaseManager::PurchaseCount(), 2);
}

// However many saves and accounts there are on a device: none gets what another has paid for.
TEST_F(PurchaseManagerTest, APurchaseBelongsToOneAccount)
{
    DB::Save();
    const std::string empty = DB::LoadRawBytes();
    const auto purseOf = [&](const char* player) {
        manager->Account = [player] { return player; };
        DB::AppendRaw(empty);
        Play(5);
        return Purse();
    };
    Buy();
    store->listener->OnPurchased(store->Pay());
    Play(5);
    EXPECT_EQ(purseOf("anna"), 0) << "her account has not claimed it yet";
    const PaidOrder* order = manager->paid.NextFor("anna");
    ASSERT_TRUE(order);
    PaidOrder claimed = *order;
    claimed.account = "anna";
    claimed.isInCloud = true;
    manager->paid.TakeIn(claimed);
    EXPECT_EQ(purseOf("anna"), Diamonds);
    EXPECT_EQ(purseOf("bea"), 0);
    EXPECT_EQ(purseOf(""), 0);
    EXPECT_EQ(purseOf("anna"), Diamonds);
    EXPECT_FALSE(manager->paid.NextFor("bea"));
}

TEST_F(PurchaseManagerTest, AnOrderThatMakesNoSenseIsAnswered)
{
    PurchaseOrder free = Order(), nameless = Order(), nothing = Order();
    free.price = 0;
    nameless.title = " ";
    nothing.purchaseId.clear();
    for (const PurchaseOrder& order : { free, nameless, nothing })
        Buy(order);
    EXPECT_THAT(answers, testing::ElementsAre(State::Error, State::Error, State::Error));
    EXPECT_TRUE(store->asked.empty());
}

TEST_F(PurchaseManagerTest, PricesAsTheStoreWritesThem)
{
    const std::tuple<const char*, float, const char*> cases[] {
        { "US$4.99", 0.5f, "US$9.99" },
        { "$19.99", 0.3f, "$65.99" },
        { "₩12,000", 0.5f, "₩23,999.99" },
        { "free", 0.5f, "9.98" }, // from the configured price
        { "$4.99", 0, "$4.99" },
    };
    for (const auto& [price, discount, before] : cases) {
        PurchaseSetting::Instance->GooglePlay = { { .code = 1, .priceStr = price, .price = 4.99f } };
        EXPECT_EQ(manager->GetStoreBeforeDiscountString(1, discount), before);
    }
    EXPECT_EQ(manager->GetStoreBeforeDiscountString(2, 0.5f), "not found");
    EXPECT_EQ(PurchaseManager::FormatMoney("-1234"), "-1,234");
    EXPECT_EQ(PurchaseManager::FormatMoney("999.5"), "999.5");
    EXPECT_EQ(PurchaseManager::FormatMoney("1234567.5"), "1,234,567.5");
}
