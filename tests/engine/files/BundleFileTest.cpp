/*
 * Writes bundles to a temporary file, opens them again and checks what Load gives for each kind of
 * asset. BundleWriter makes the bytes, from packed parts under a path and a type, and the
 * fixture's Open puts them on disk and reads them back. Sample is the sound bundle that several
 * tests start from; others build their own, with damage or odd content. A bundle owns what it has
 * loaded, so the tests also look at what remains when it is gone.
 */
#include "engine/files/BundleFile.h"
#include "engine/animation/Clip.h"
#include "engine/audio/Audio.h"
#include "engine/core/BackgroundWork.h"
#include "engine/draw/SpriteAtlas.h"
#include "engine/files/BundleWriter.h"
#include "engine/files/Files.h"
#include "engine/text/Font.h"
#include "engine/text/TextLayout.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace {
class BundleFileTest : public testing::Test {
protected:
    ~BundleFileTest() override { std::filesystem::remove(file); }

    // A bundle with one asset of each kind that needs no file from elsewhere.
    static std::string Sample()
    {
        BundleWriter writer;
        auto add = [&](const char* path, AssetType type, std::initializer_list<std::string> parts) {
            std::vector<std::string> packed;
            for (const std::string& part : parts)
                packed.push_back(BundleWriter::Pack(part));
            writer.Add(path, type, packed);
        };
        add("Language/Local_English.json", AssetType::Text, { R"({"hello":"Hello"})" });
        add("UIShop.json", AssetType::Template, { R"({"name":"Shop","children":[{"name":"Door"}]})" });
        add("Ani_Turn.json", AssetType::Clip, { R"({"length":2,"loops":true})" });
        add("sound_hello.ogg", AssetType::Audio, { "OggS" });
        // Sprites have no parts of their own: they are just listed here, and their pixels are in
        // the atlas.
        add("Rose.png", AssetType::Sprite, {});
        add("Tulip.png", AssetType::Sprite, {});
        add("flowers.atlas", AssetType::Atlas,
            { R"({"pages":[{"width":8,"height":4}],"pictures":[
                {"name":"Rose","page":0,"place":[2,0,4,2],"size":[10,10],"trim":[3,1,4,2],"borders":[1,2,3,4]}]})",
                std::string(8 * 4 * 4, '\x7F') });
        return writer.Bytes();
    }
    std::unique_ptr<BundleFile> Open(std::string_view bytes)
    {
        // Each call replaces the file, and a failed Open leaves its reason in the error member.
        Files::Write(file, bytes);
        return BundleFile::Open(file, error);
    }

    // The process number keeps tests that run at the same time from writing to one file.
    const std::string file = testing::TempDir() + "bundle_" + std::to_string(getpid());
    std::string error;
};
}

TEST_F(BundleFileTest, GivesWhatWasPutIn)
{
    const auto bundle = Open(Sample());
    ASSERT_TRUE(bundle) << error;
    // A name is found without its folder or ending, and in any case of letters; Name() keeps the
    // letters as they were written.
    EXPECT_EQ(bundle->Load<TextAsset>("local_english")->Text(), R"({"hello":"Hello"})");
    EXPECT_EQ(bundle->Load<TextAsset>("Language/Local_English")->Name(), "Local_English");
    EXPECT_EQ(bundle->Load<Template>("UISHOP")->Name(), "UIShop");
    EXPECT_EQ(bundle->Load<AnimationClip>("Ani_Turn")->Length(), 2);
    EXPECT_EQ(bundle->Load<AudioClip>("sound_hello")->Read().size(), 4u);
    EXPECT_EQ(bundle->Load<TextAsset>("UIShop"), nullptr) << "a template is no text";
    EXPECT_EQ(bundle->Load<TextAsset>("nothing"), nullptr);
}

TEST_F(BundleFileTest, SpritesComeWithTheirAtlas)
{
    auto bundle = Open(Sample());
    ASSERT_TRUE(bundle) << error;
    EXPECT_EQ(bundle->Load<Sprite>("Rose"), nullptr) << "its atlas has not been loaded";
    ASSERT_TRUE(bundle->Load<SpriteAtlas>("flowers"));
    const Ref<Sprite> rose = bundle->Load<Sprite>("rose");
    ASSERT_TRUE(rose);
    EXPECT_EQ(rose->Name(), "Rose");
    // The table counts from the top and the uv from the bottom. On the 8 × 4 page, x is 2 / 8, and
    // y is (4 - 0 - 2) / 4, or 0.5.
    EXPECT_EQ(rose->GetShape().uv, (Rect { 0.25f, 0.5f, 0.5f, 0.5f }));
    EXPECT_EQ(rose->GetShape().trimmed, (Rect { 3, 1, 4, 2 }));
    EXPECT_EQ(rose->GetShape().borders.top, 4);
    EXPECT_EQ(bundle->Load<Sprite>("Tulip"), nullptr) << "listed, but in no atlas";

    bundle.reset();
    // A Ref does not keep its sprite alive; it turns empty when the bundle goes.
    EXPECT_FALSE(rose);
}

// Templates are asked for again when sprites that they show have gone.
TEST_F(BundleFileTest, PreparedTemplatesAreAsOthers)
{
    BundleWriter writer;
    writer.Add(
        "UIShop.json", AssetType::Template, { BundleWriter::Pack(R"({"children":[{"name":"Door"}]})") });
    writer.Add("UIBroken.json", AssetType::Template, { BundleWriter::Pack(R"({"children":[)") });
    const auto bundle = Open(writer.Bytes());
    ASSERT_TRUE(bundle) << error;
    // The preparing runs on another thread, so it is waited for before anything is loaded.
    BackgroundWork([&] { bundle->Prepare([](const BundleFile::Entry&) { return true; }); }).Wait();
    for (int time = 1; time <= 2; ++time) {
        const auto* shop = bundle->Load<Template>("UIShop");
        ASSERT_TRUE(shop);
        EXPECT_TRUE(shop->Tree().FindDeep("Door")) << "asked for " << time << " times";
        EXPECT_EQ(bundle->Load<Template>("UIBroken"), nullptr);
        // The first turn gets the prepared template, the second one made again. The pointer from
        // this turn is not used afterwards.
        bundle->RemakeTemplates();
    }
}

// Whatever has happened to a file, it opens with what is whole, or not at all.
TEST_F(BundleFileTest, DamagedFilesAreNoHarm)
{
    const std::string whole = Sample();
    EXPECT_FALSE(BundleFile::Open(file + "_missing", error));
    EXPECT_FALSE(Open(""));
    EXPECT_FALSE(Open("<html>404 Not Found</html>, in place of what was asked for"));
    EXPECT_NE(error.find(file), std::string::npos);
    // Every length short of the whole must be refused, not just a cut in the header.
    for (std::size_t size = 0; size < whole.size(); ++size)
        EXPECT_FALSE(Open(whole.substr(0, size))) << "cut after " << size;

    const std::string page(8 * 4 * 4, '\x7F');
    for (std::size_t i = 0; i < whole.size(); i += 3) {
        std::string altered = whole;
        // The exclusive or with a value other than zero always changes the byte. A bundle that
        // still opens may lack an asset, but must not give a wrong text.
        altered[i] = static_cast<char>(altered[i] ^ 0x55);
        const auto bundle = Open(altered);
        if (!bundle)
            continue;
        const TextAsset* text = bundle->Load<TextAsset>("Local_English");
        EXPECT_TRUE(!text || text->Text() == R"({"hello":"Hello"})") << "altered at " << i;
        const SpriteAtlas* atlas = bundle->Load<SpriteAtlas>("flowers");
        EXPECT_TRUE(!atlas || atlas->FindSprite("Rose")) << "altered at " << i;
    }
}

TEST_F(BundleFileTest, NamesStayInTheirFolder)
{
    for (const char* path : { "../../etc/passwd", "/etc/passwd", "ui/../../x" }) {
        BundleWriter writer;
        writer.Add(path, AssetType::Data, { BundleWriter::Pack("x") });
        // One such path is enough to refuse the whole bundle.
        EXPECT_FALSE(Open(writer.Bytes())) << path;
    }
}

// A table that its atlas cannot keep must not make sprites that reach outside.
TEST_F(BundleFileTest, ForeignAtlasTables)
{
    // The bundle opens in each case and the atlas alone is refused. -8 × -4 × 4 is 128, just the
    // size of the page, so comparing sizes would not find the first. In the fifth, 6 + 4 reaches
    // beyond the width of 8.
    for (const char* table : { R"({"pages":[{"width":-8,"height":-4}]})", R"({"pages":[]})",
             R"({"pages":[{"width":8,"height":4}],"pictures":[{"name":"a","page":7}]})",
             R"({"pages":[{"width":8,"height":4}],"pictures":[{"name":"a","page":-1}]})",
             R"({"pages":[{"width":8,"height":4}],"pictures":[{"name":"a","place":[6,0,4,2]}]})",
             R"([1,2])" }) {
        BundleWriter writer;
        writer.Add("a.atlas", AssetType::Atlas,
            { BundleWriter::Pack(table), BundleWriter::Pack(std::string(8 * 4 * 4, 'x')) });
        const auto bundle = Open(writer.Bytes());
        ASSERT_TRUE(bundle) << error;
        EXPECT_EQ(bundle->Load<SpriteAtlas>("a"), nullptr) << table;
    }
}

// Two languages may have the same font file, and a player who changes from one to the other keeps only what he
// sees.
TEST_F(BundleFileTest, FontsLeaveWithTheirLastBundle)
{
    const auto font
        = Files::Read("/usr/share/fonts/truetype/noto/NotoSansGeorgian-Bold.ttf"); // no other test loads it
    ASSERT_TRUE(font);
    BundleWriter writer;
    writer.Add("Font_KA.font", AssetType::Font,
        { BundleWriter::Pack(R"(["Noto Sans Georgian Bold"])"), BundleWriter::Pack(*font) });
    auto first = Open(writer.Bytes()), second = Open(writer.Bytes());
    ASSERT_TRUE(first && second) << error;
    const auto isDrawn = [] {
        // This font names another family, so the Georgian letter can come only from a font that a
        // bundle has brought. Glyph 0 is the one for a missing letter.
        const Font any { "any", { "Noto Sans Bold" } };
        TextLayout layout;
        layout.Compute("ა", { .font = &any });
        return !layout.letters.empty() && layout.letters[0].glyph != 0;
    };

    // The second round shows that a font can come back after it has left.
    for (int round = 0; round < 2; ++round) {
        EXPECT_FALSE(isDrawn());
        ASSERT_TRUE(first->Load<Font>("Font_KA") && second->Load<Font>("Font_KA"));
        EXPECT_TRUE(isDrawn());
        first.reset();
        EXPECT_TRUE(isDrawn()) << "the second still has it";
        second.reset();
        EXPECT_FALSE(isDrawn());
        // The file is still there from the last writing, so it is opened without Open.
        first = BundleFile::Open(file, error);
        second = BundleFile::Open(file, error);
    }
}
