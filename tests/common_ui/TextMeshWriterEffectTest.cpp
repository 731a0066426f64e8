#include "common_ui/TextMeshWriterEffect.h"

#include "engine/core/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/text/Text.h"

#include <gmock/gmock.h>

TEST(TextMeshWriterEffectTest, WritesLetterByLetterWithWholeMarkup)
{
    Clock::UseVirtualTime(0);
    Node* node = Node::CreateRect("Text", nullptr);
    Text& text = *node->Add<Text>();
    auto& writer = *node->Add<TextMeshWriterEffect>();
    for (const auto& [whole, steps] :
        std::initializer_list<std::pair<const char*, std::vector<std::string>>> {
            { "a<b>bc</b>d", { "a<b>b</b>", "a<b>bc</b>", "a<b>bc</b>d" } }, { "äöü", { "äö", "äöü" } },
            { "x", { "x" } }, { "", { "" } }, { "1 <", { "1 <" } } }) {
        text.SetValue(whole);
        bool isFinished = false;
        writer.onFinished = [&isFinished] { isFinished = true; };
        writer.StartEffect();
        std::vector<std::string> seen;
        while (!isFinished) {
            Clock::BeginFrame(0.21);
            writer.OnUpdate();
            seen.push_back(text.Value());
        }
        EXPECT_EQ(seen, steps);
    }
    Scene::Clear();
}
