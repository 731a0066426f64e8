#include "engine/files/BundleFile.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "shell/GameTest.h"
#include "support/LinkContent.h"

namespace {
class StartStateTest : public GameTest {
protected:
    // One byte of a bundle's asset is another one.
    void Damage(const std::string& name, std::string_view asset)
    {
        const std::string damaged = folder / "damaged content", bundle = "/bundles/" + name;
        LinkContent(content, damaged);
        std::string error, bytes = *Files::Read(content + bundle);
        const auto whole = BundleFile::Open(content + bundle, error);
        std::size_t place = 0, end = 0;
        for (const BundleFile::Entry& entry : whole->Entries())
            for (const BundleFile::Part& part : entry.parts) {
                end = std::max(end, part.offset + part.size);
                if (entry.name == asset)
                    place = part.offset + part.size / 2;
            }
        bytes[bytes.size() - end + place] ^= 1;
        Files::Remove(damaged + bundle);
        Files::Write(damaged + bundle, bytes);
        content = damaged;
    }
    static bool TellsOfDamage()
    {
        const Node* message = Scene::Find("UIPreGameTips(Clone)");
        return message && message->IsActiveInHierarchy();
    }
};
}

// Another thread reads it, and there is no game without it.
TEST_F(StartStateTest, ADamagedTableOfAnimationsIsTold)
{
    Damage("datas/gamedatas", "Agile");
    Start();
    EXPECT_TRUE(PlayUntil(LongEnough, TellsOfDamage));
}

TEST_F(StartStateTest, ADamagedHomeScreenIsTold)
{
    Damage("ui/ui_hud", "UIHud");
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    Play(0.5);
    Click("BtnLogin");
    EXPECT_TRUE(PlayUntil(LongEnough, TellsOfDamage));
    Preferences::SetInt("ContentOnTrial", 1); // as if a server had brought it
    Stop();
    EXPECT_TRUE(Preferences::Has("ContentOnTrial")) << "the next start does without it";
}
