#include "common_ui/RemindDotManager.h"

#include "engine/text/Text.h"
#include "ui/UITest.h"

using RemindDotManagerTest = UITest;

TEST_F(RemindDotManagerTest, ADotTellsHowMuchWaits)
{
    content.AddTemplate("Dot", R"({ "children": [{ "name": "Count", "Text": {} }] })");
    Node* dot = content.FindTemplate("Dot")->Instantiate(ui);
    const RemindDotManager dots;
    for (const auto& [count, text] :
        std::map<int, std::string> { { -1, "" }, { 0, "" }, { 7, "7" }, { 120, "99" } }) {
        dots.Show(dot, count);
        EXPECT_EQ(dot->IsActive(), !text.empty());
        EXPECT_EQ(dot->GetInChildren<Text>()->Value(), text);
    }
    dots.Show(dot, "!");
    EXPECT_TRUE(dot->IsActive());
}
