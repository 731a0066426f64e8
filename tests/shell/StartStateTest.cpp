#include "engine/files/BundleWriter.h"
#include "engine/files/Files.h"
#include "shell/GameTest.h"
#include "support/LinkContent.h"

namespace {
class StartStateTest : public GameTest { };
}

// Another thread reads it, and there is no game without it.
TEST_F(StartStateTest, ADamagedTableOfAnimationsIsTold)
{
    const std::string damaged = folder / "damaged content", tables = "/bundles/datas/gamedatas";
    LinkContent(content, damaged);
    std::string error;
    const auto whole = BundleFile::Open(content + tables, error);
    BundleWriter writer;
    for (const BundleFile::Entry& entry : whole->Entries())
        writer.Add(entry.path, entry.type,
            { BundleWriter::Pack(entry.name == "Agile" ? "{" : *whole->ReadBytes(entry.path)) });
    Files::Remove(damaged + tables);
    Files::Write(damaged + tables, writer.Bytes());

    content = damaged;
    Start();
    EXPECT_TRUE(PlayUntil(LongEnough, [] {
        const Node* message = Scene::Find("UIPreGameTips(Clone)");
        return message && message->IsActiveInHierarchy();
    }));
}
