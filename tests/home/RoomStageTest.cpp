#include "home/room/RoomStage.h"

#include "engine/animation/Particles.h"
#include "engine/draw/SpriteRenderer.h"
#include "framework/DB.h"
#include "framework/EffectManager.h"
#include "home/RoomData.h"
#include "shell/RegisterComponents.h"
#include "ui/UITest.h"

namespace {

class RoomStageTest : public UITest {
protected:
    RoomStageTest()
    {
        RegisterGameComponents();
        content.AddTemplate("Chair", Piece("Back 3, Seat 1, Cushion 5"));
        content.AddTemplate("Stool", Piece("Seat 1"));
        content.AddTemplate("Box", R"({ "SpriteRenderer": { "sortingOrder": 4 } })");
        content.AddTemplate("Bare", R"({ "GrowAnimMaker": {} })");
        for (const char* effect : { "Effect_RoomBuild", "Effect_RoomBuildEnd", "Effect_RoomCom" })
            content.AddTemplate(effect, R"({ "ParticleSystem": {} })");
    }
    // A piece of furniture with these parts and their sorting orders.
    static std::string Piece(const std::string& parts)
    {
        std::string children;
        std::istringstream list(parts);
        std::string name;
        for (int order = 0; list >> name >> order; list.ignore())
            children += fmt::format(
                R"({}{{ "name": "{}", "SpriteRenderer": {{ "sortingOrder": {} }}, "GrowAnimSelector": {{}} }})",
                children.empty() ? "" : ", ", name, order);
        return R"({ "GrowAnimMaker": {}, "children": [)" + children + "] }";
    }
    void StepGame() override
    {
        effects.Update();
        UITest::StepGame();
    }
    void Show(const std::string& look, FurnitureChange change = {})
    {
        ViewData view;
        view.resName = look;
        stage.ShowFurniture(piece, view, std::move(change));
    }
    void Grow(const std::string& look, float delay = 0)
    {
        Show(look, { .withAgile = true, .delay = delay, .onComplete = Note(look) });
    }
    // The names of what the piece's layer has; those that are hidden in brackets.
    std::string Seen() const
    {
        std::string names;
        for (const auto& child : layer->Children())
            names += (names.empty() ? "" : " ")
                + (child->IsActive() ? child->Name() : "(" + child->Name() + ")");
        return names;
    }

    EffectManager effects;
    Node* room = Node::Create("Room");
    RoomStage stage { room };
    FurnitureData piece { .id = 7, .depth = 12 };
    Node* layer = room->FindPath("Depth12");
};

TEST_F(RoomStageTest, TheOldPieceGoesWhenTheNewOneHasGrown)
{
    Show("Box");
    Grow("Chair");
    Wait(0.1f);
    EXPECT_EQ(Seen(), "Obj7_Box Obj7_Chair");
    Wait(1.5f);
    EXPECT_EQ(Seen(), "Obj7_Chair");
    EXPECT_EQ(notes, (std::vector<std::string> { "Chair" }));
}

TEST_F(RoomStageTest, DustHidesTheOldPieceAmongTheNewParts)
{
    Show("Box");
    Show("Chair", { .withAgile = true, .withParticle = true });
    const auto dust = room->FindPath("DepthEffect")->GetInChildren<ParticleSystem>();
    ASSERT_TRUE(dust);
    Wait(dust->GetSettings().duration + 0.25f);
    EXPECT_EQ(Seen(), "Obj7_Chair");
}

TEST_F(RoomStageTest, PartsGrowFromBackToFront)
{
    Grow("Chair", 0.2f);
    const Node* chair = layer->Child(0);
    const auto grown = [&] {
        std::string parts;
        for (const char* part : { "Seat", "Back", "Cushion" })
            parts += chair->FindPath(part)->IsActiveInHierarchy() ? part[0] : '-';
        return parts;
    };
    for (const char* parts : { "---", "S--", "SB-", "SBC" }) {
        Wait(0.1f);
        EXPECT_EQ(grown(), parts);
        Wait(0.15f);
    }
}

TEST_F(RoomStageTest, EveryChangeComesToItsEnd)
{
    const struct {
        const char* what;
        std::function<void()> change;
        const char* seen;
    } cases[] {
        { "another change meanwhile", [this] { Grow("Stool"); }, "Obj7_Stool" },
        { "the same again", [this] { Grow("Chair"); }, "Obj7_Chair" },
        { "back to the old one", [this] { Grow("Box"); }, "Obj7_Box" },
        { "at once", [this] { Show("Stool"); }, "Obj7_Stool" },
        { "nothing to grow", [this] { Grow("Bare"); }, "Obj7_Bare" },
        { "a look that is missing", [this] { Grow("Lost"); }, "" },
        { "another room", [this] { stage.Clear(); }, "" },
    };
    for (const auto& [what, change, seen] : cases) {
        for (const float delay : { 0.f, 1.f }) {
            notes.clear();
            Show("Box");
            Grow("Chair", delay);
            Wait(0.1f);
            change();
            Wait(3);
            EXPECT_EQ(std::ranges::count(notes, "Chair"), what == cases[1].what ? 2 : 1) << what;
            EXPECT_EQ(Seen(), seen) << what << " after " << delay;
            stage.Clear();
            Wait(0.1f);
        }
    }
}

TEST_F(RoomStageTest, WhatStandsThereBeforeLiesBelow)
{
    for (int i = 0; i < 3; ++i)
        Show("Box", { .refreshBase = true });
    EXPECT_EQ(layer->Child(0)->Get<SpriteRenderer>()->SortingOrder(), 3);
}

TEST_F(RoomStageTest, ASaveTellsOnceOfALookWithAHole)
{
    const TestFolder folder;
    DB::Open(folder / "save");
    GameDebug::CloseLog(false);
    content.AddSprite("seat");
    content.AddTemplate("Bench", R"({ "SpriteRenderer": { "sprite": "seat" },
        "children": [{ "name": "Back", "SpriteRenderer": {} }, { "name": "Arm", "SpriteRenderer": { "sprite": "seat" } }] })");
    content.AddTemplate("Sofa", R"({ "SpriteRenderer": { "sprite": "seat" } })");
    for (const char* look : { "Sofa", "Bench", "Sofa", "Bench" })
        Show(look);
    GameDebug::CloseLog(true);
    EXPECT_THAT(errors, testing::MatchesRegex(".*<FurnitureError>.*Bench\n.*<FurnitureError>.*Back\n"));
}

TEST_F(RoomStageTest, AnIdThatNoPieceMayHave)
{
    piece.id = 31;
    Grow("Chair");
    EXPECT_EQ(Seen(), "");
    EXPECT_EQ(notes.size(), 1u);
}
}
