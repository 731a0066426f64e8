#include "framework/MessageCenter.h"

#include "framework/MBSingleton.h"
#include "framework/SafeCall.h"
#include "framework/SingleInstance.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Listener {
    void OnCoins(MessageCenter::Values values) { heard.push_back(std::any_cast<int>(values[0])); }
    void OnChange() { heard.push_back(-1); }
    std::vector<int> heard;
};

class MessageCenterTest : public testing::Test {
protected:
    ~MessageCenterTest() override { MessageCenter::ClearMessage(); }
    Listener listener;
};

TEST_F(MessageCenterTest, TellsListenersWithValuesFirst)
{
    MessageCenter::AddListener("COINS", { &listener, &Listener::OnChange });
    MessageCenter::AddListener("COINS", { &listener, &Listener::OnCoins });
    MessageCenter::SendMessage("COINS", 5);
    MessageCenter::SendMessage("OTHER");
    EXPECT_THAT(listener.heard, ElementsAre(5, -1));
}

TEST_F(MessageCenterTest, RemovesOneRegistrationAtATime)
{
    MessageCenter::AddListener("COINS", { &listener, &Listener::OnChange });
    MessageCenter::AddListener("COINS", { &listener, &Listener::OnChange });
    MessageCenter::SendMessage("COINS");
    EXPECT_EQ(listener.heard.size(), 2u);
    MessageCenter::RemoveListener("COINS", { &listener, &Listener::OnChange });
    MessageCenter::RemoveListener("NEVER USED", { &listener, &Listener::OnChange });
    MessageCenter::SendMessage("COINS");
    EXPECT_EQ(listener.heard.size(), 3u);
}

TEST_F(MessageCenterTest, ChangesDuringADeliveryCountFromTheNextListOn)
{
    const MessageCenter::Message second { &listener, &Listener::OnCoins };
    MessageCenter::AddListener("COINS", [&](MessageCenter::Values) {
        MessageCenter::RemoveListener("COINS", second);
        MessageCenter::AddListener("COINS", { &listener, &Listener::OnChange });
    });
    MessageCenter::AddListener("COINS", second);
    MessageCenter::SendMessage("COINS", 1);
    EXPECT_THAT(listener.heard, ElementsAre(1, -1));
    listener.heard.clear();
    MessageCenter::SendMessage("COINS", 2);
    EXPECT_THAT(listener.heard, ElementsAre(-1, -1));
}

TEST(SafeCallTest, EmptiesTheFieldUnlessItWasFilledAgain)
{
    Callback<int> field;
    SafeCall::Call(field, 1);

    std::vector<std::string> calls;
    const Callback<int> other = [&](int) { calls.push_back("other"); };
    field = [&](int value) {
        calls.push_back("first " + std::to_string(value));
        field = other;
    };
    SafeCall::Call(field, 7);
    EXPECT_EQ(field, other);
    SafeCall::Call(field, 8);
    EXPECT_FALSE(field);
    EXPECT_THAT(calls, ElementsAre("first 7", "other"));

    field = [](int) { throw std::runtime_error("no"); };
    EXPECT_ANY_THROW(SafeCall::Call(field, 1));
    EXPECT_TRUE(field);
}

struct Strict : SingleInstance<Strict> {
    Strict()
        : SingleInstance(RefuseSecond { "重复的单例!" })
    {
    }
};
struct Patient : SingleInstance<Patient> {
    Patient()
        : SingleInstance(KeepFirst {})
    {
    }
};
struct Modern : SingleInstance<Modern> {
    Modern()
        : SingleInstance(TakeNewest {})
    {
    }
};

TEST(SingleInstanceTest, FollowsItsRule)
{
    {
        Strict strict;
        EXPECT_THROW(Strict(), std::logic_error);
        EXPECT_EQ(Strict::Instance(), &strict);
        Patient first, second;
        EXPECT_EQ(Patient::Instance(), &first);
        Modern older, newer;
        EXPECT_EQ(Modern::Instance(), &newer);
    }
    EXPECT_EQ(Strict::Instance(), nullptr);
    EXPECT_EQ(Patient::Instance(), nullptr);
    EXPECT_EQ(Modern::Instance(), nullptr);
}

class Adapter : public MBSingleton<Adapter> { };

TEST(MBSingletonTest, LivesOnce)
{
    Adapter* adapter = Adapter::Instance();
    ASSERT_TRUE(adapter);
    EXPECT_EQ(adapter->GetNode().Name(), "Adapter");
    const Ref<Adapter> late = Node::Create("late")->Add<Adapter>();
    Adapter::SetInstance(late);
    EXPECT_EQ(late, nullptr);
    EXPECT_EQ(Adapter::Instance(), adapter);
    Scene::Clear();
    EXPECT_EQ(Adapter::Instance(), nullptr);
}

}
