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

TEST_F(SceneTest, UsingAComponentThatIsNotThereNamesItAndItsNode)
{
    const Node* row = Node::Create("Row", Node::Create("Panel"));
    const Ref<Witness> kept = row->Get<Witness>();
    const auto complaint = [](const auto& witness) -> std::string {
        try {
            witness->OnUpdate();
        } catch (const std::logic_error& e) {
            return e.what();
        }
        return "none";
    };
    for (const std::string& said :
        { complaint(row->Get<Witness>()), complaint(row->GetInChildren<Witness>()), complaint(kept) })
        EXPECT_TRUE(said.find("Witness of Panel/Row") != said.npos) << said;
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

TEST_F(SceneTest, ACallbackMaySaveANodeFromItsParentsEnd)
{
    Node* root = Node::Create("root");
    auto* witness = root->Add<Witness>();
    Ref<Node> saved = Node::Create("saved", root);
    saved->Add<Witness>();
    witness->reactions["disable"] = [saved] { saved->SetParentKeepingLocal(nullptr); };
    root->Destroy();
    ASSERT_TRUE(saved);
    EXPECT_TRUE(saved->IsActiveInHierarchy());
    Take();
    StepFrame(0.01);
    EXPECT_EQ(Take(), (Calls { "saved start", "saved update", "saved late" }));
}

TEST_F(SceneTest, AnExceptionEndsItsCallbackOnly)
{
    Node* first = Node::Create("first");
    first->Add<Witness>()->reactions["update"] = [] { throw std::runtime_error("out of order"); };
    Node::Create("second")->Add<Witness>();
    StepFrame(0.01);
    Take();
    StepFrame(0.01);
    EXPECT_EQ(Take(), (Calls { "first update", "second update", "first late", "second late" }));
}

TEST_F(SceneTest, ComponentsCanBeSwitchedOffAndRemoved)
{
    Node* node = Node::Create("node");
    Ref<Witness> witness = node->Add<Witness>();
    witness->SetEnabled(false);
    StepFrame(0.01);
    EXPECT_EQ(Take(), (Calls { "node create", "node enable", "node disable" }));
    witness->SetEnabled(true);
    witness->Remove();
    EXPECT_EQ(Take(), (Calls { "node enable", "node disable", "node destroy" }));
    EXPECT_FALSE(witness);
    EXPECT_EQ(node->Get<Witness>(), nullptr);
    StepFrame(0.01);
    EXPECT_EQ(Take(), Calls {});
}

TEST_F(SceneTest, ANewSceneReplacesAllButWhatIsKept)
{
    Ref<Node> old = Node::Create("old");
    Node* kept = Node::Create("kept");
    Scene::KeepAcrossScenes(kept);
    const Template start("start", Json::parse(R"({ "children": [
        { "name": "camera", "Witness": { "friend": "../ui/button" } },
        { "name": "ui", "children": [{ "name": "button" }] } ] })"));
    Scene::Load(start);
    EXPECT_FALSE(old);
    ASSERT_EQ(Scene::Roots().size(), 3u);
    EXPECT_EQ(Scene::Roots()[0].get(), kept);
    EXPECT_EQ(Scene::Find("camera")->Get<Witness>()->other, Scene::Find("ui/button"));
    EXPECT_EQ(Take(), (Calls { "camera create", "camera enable" }));
}

}
