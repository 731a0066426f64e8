#include "engine/scene/Scene.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"

#include <gtest/gtest.h>

namespace {

std::vector<std::string> calls;

// Writes down what it is told, and can be made to do something then.
class Witness final : public Component {
public:
    void OnCreate() override { Hear("create"); }
    void OnEnable() override { Hear("enable"); }
    void OnStart() override { Hear("start"); }
    void OnUpdate() override { Hear("update"); }
    void OnLateUpdate() override { Hear("late"); }
    void OnDisable() override { Hear("disable"); }
    void OnDestroy() override { Hear("destroy"); }
    void Describe(Fields& field) override
    {
        field("number", number);
        field("friend", other);
        field("friends", others);
        field("witness", witness);
    }

    std::map<std::string, std::function<void()>> reactions;
    int number = 0;
    Ref<Node> other;
    std::vector<Ref<Node>> others;
    Ref<Witness> witness;

private:
    void Hear(const std::string& call)
    {
        calls.push_back(GetNode().Name() + " " + call);
        if (auto reaction = reactions.find(call); reaction != reactions.end())
            std::function<void()>(reaction->second)();
    }
};

using Calls = std::vector<std::string>;

class SceneTest : public testing::Test {
protected:
    SceneTest()
    {
        ComponentTypes::Register<Witness>("Witness");
        Scene::Clear();
        calls.clear();
    }
    ~SceneTest() override { Scene::Clear(); }

    static Calls Take() { return std::exchange(calls, {}); }
};

TEST_F(SceneTest, ComponentsLiveFromTheirFirstActivityOn)
{
    Node* root = Node::Create("root");
    root->SetActive(false);
    Node* child = Node::Create("child", root);
    child->Add<Witness>();
    StepFrame(0.01);
    EXPECT_EQ(Take(), Calls {});

    root->SetActive(true);
    EXPECT_EQ(Take(), (Calls { "child create", "child enable" }));
    StepFrame(0.01);
    EXPECT_EQ(Take(), (Calls { "child start", "child update", "child late" }));

    root->SetActive(false);
    root->SetActive(true);
    EXPECT_EQ(Take(), (Calls { "child disable", "child enable" }));
    StepFrame(0.01);
    EXPECT_EQ(Take(), (Calls { "child update", "child late" }));

    root->Destroy();
    EXPECT_EQ(Take(), (Calls { "child disable", "child destroy" }));
}

TEST_F(SceneTest, DestroyedObjectsReadAsNullAtOnce)
{
    Node* root = Node::Create("root");
    Ref<Node> first = Node::Create("first", root), second = Node::Create("second", root);
    Ref<Node> below = Node::Create("below", first);
    Ref<Witness> component = below->Add<Witness>();

    first->Destroy();
    EXPECT_FALSE(first);
    EXPECT_FALSE(below);
    EXPECT_FALSE(component);
    EXPECT_EQ(root->ChildCount(), 1);
    EXPECT_EQ(Scene::Find("below"), nullptr);

    root->DestroyChildren();
    EXPECT_EQ(root->ChildCount(), 0);
    EXPECT_FALSE(second);
}

TEST_F(SceneTest, CallbacksMayDestroyAnything)
{
    for (const std::string call : { "create", "enable", "start", "update", "late", "disable" }) {
        Node* root = Node::Create("root");
        Ref<Node> child = Node::Create("child", root);
        child->SetActive(false);
        auto* witness = child->Add<Witness>();
        witness->reactions[call] = [root] { root->Destroy(); };
        child->Add<Witness>();
        child->SetActive(true);
        StepFrame(0.01);
        if (child)
            child->SetActive(false);
        EXPECT_FALSE(child) << call;
        EXPECT_TRUE(Scene::Roots().empty()) << call;
        StepFrame(0.01);
    }
}

}
