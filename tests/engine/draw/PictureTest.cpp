/*
 * Runs the engine offscreen, draws small scenes with it and checks the colours of single pixels. A
 * test adds sprites, areas or cameras to the scene and calls Draw, which runs one frame and copies
 * the screen into the shared pixel buffer; ExpectColor then looks into that copy. So a change to
 * the scene shows in the checks after the next Draw. Some tests also count draw calls or errors in
 * the log.
 */
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RenderTex.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Graphic.h"

#include <gmock/gmock.h>

namespace {
constexpr Color Red { 1, 0, 0, 1 }, Green { 0, 1, 0, 1 }, White { 1, 1, 1, 1 }, Black { 0, 0, 0, 1 };

// Real pictures, drawn without a window. A unit is a pixel, and the origin is the screen's middle.
class PictureTest : public testing::Test {
protected:
    PictureTest()
        : engine({ .screenWidth = 200,
            .screenHeight = 400,
            .offscreen = true,
            .sound = false,
            .dataFolder = testing::TempDir() })
        , sheet(64, 64, Quarters(64))
    {
        camera = Node::Create("Camera")->Add<Camera>();
        // The size is half the height that the camera sees: 200 gives 400 units on a screen 400
        // pixels high, hence one unit for a pixel.
        camera->SetSize(200);
    }
    // This body runs before the members are destroyed, so the nodes of the scene go while the
    // engine, the sheet and the picture still exist.
    ~PictureTest() override { Scene::Clear(); }

    // Red, green, white and clear quarters, from the upper left in reading order.
    static std::vector<std::uint8_t> Quarters(int side)
    {
        std::vector<std::uint8_t> rgba;
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                const bool right = x >= side / 2, low = y >= side / 2;
                // At the upper right, for example, right is true and low is false: no red, full
                // green, no blue. The clear quarter has zeros in its colours as well as in its
                // alpha.
                const std::uint8_t red = !right ? 255 : 0, green = right != low ? 255 : 0,
                                   blue = !right && low ? 255 : 0;
                rgba.insert(
                    rgba.end(), { red, green, blue, static_cast<std::uint8_t>(right && low ? 0 : 255) });
            }
        return rgba;
    }
    static PackedPixels Packed(int width, int height, const std::vector<std::uint8_t>& rgba)
    {
        return { width, height, ReaderOf(PackedPixels::Pack(width, height, rgba)) };
    }
    static PackedPixels::Reader ReaderOf(const std::string& bytes)
    {
        // The reader has its own copy of the bytes, so it may outlive the string it was made from.
        // It answers false unless it can fill the whole buffer. The place is compared first
        // because copy throws when it starts beyond the end.
        return [bytes](std::size_t place, std::span<char> buffer) {
            return place <= bytes.size() && bytes.copy(buffer.data(), buffer.size(), place) == buffer.size();
        };
    }
    SpriteRenderer* AddSprite(Vec2 position)
    {
        auto* sprite = Node::Create("Sprite")->Add<SpriteRenderer>();
        sprite->SetSprite(&picture);
        // At this scale a pixel of the picture is one unit, so the 64 pixels reach from 32 left of
        // the position to 32 right of it.
        sprite->GetNode().SetLocalScale(100);
        sprite->GetNode().SetPosition(position);
        return sprite;
    }
    static Image* AddArea(Node* parent, Vec2 position, Vec2 size, const Color& color)
    {
        Image* image = Node::CreateRect("Area", parent, { .position = position, .size = size })->Add<Image>();
        image->SetColor(color);
        return image;
    }
    // Answers where a pixel differs from what is expected.
    void ExpectColor(Vec2 point, const Color& expected)
    {
        // Points count from the middle with y upwards, rows from the top. On the 200 × 400 screen
        // the point -16, 16 is column 84 of row 184. The point must lie on the screen, for the
        // index is not checked.
        const auto x = static_cast<std::size_t>(point.x + static_cast<float>(Screen::Width()) / 2);
        const auto y = static_cast<std::size_t>(static_cast<float>(Screen::Height()) / 2 - point.y);
        const unsigned char* pixel = &pixels[(y * static_cast<std::size_t>(Screen::Width()) + x) * 4];
        const float parts[] { expected.r, expected.g, expected.b };
        // Alpha is left out, and a difference of 3 in 255 is allowed for rounding.
        for (int i = 0; i < 3; ++i)
            EXPECT_NEAR(pixel[i], parts[i] * 255, 3)
                << "colour " << i << " at " << point.x << ", " << point.y;
    }
    void Draw()
    {
        engine.RunFrame(0.02);
        pixels = engine.ReadScreen();
        ASSERT_EQ(pixels.size(), static_cast<std::size_t>(Screen::Width() * Screen::Height() * 4));
    }

    // The order of these members matters: the engine is made before the texture and destroyed
    // after it, and the picture points to the sheet.
    Engine engine;
    Texture sheet;
    Sprite picture { "quarters", &sheet, { { 0, 0, 1, 1 }, { 64, 64 }, { 0, 0, 64, 64 } } };
    Camera* camera;
    std::vector<unsigned char> pixels;
};

TEST_F(PictureTest, SpritesAreWhereAndAsTheyShouldBe)
{
    AddSprite({ 0, 0 });
    AddSprite({ 0, 100 })->SetColor({ 0.5f, 1, 1, 0.5f });
    AddSprite({ 0, -100 })->SetGrey(true);
    AddSprite({ 64, 0 })->GetNode().SetRotation(90);
    Draw();
    ExpectColor({ -16, 16 }, Red);
    ExpectColor({ 16, 16 }, Green);
    ExpectColor({ -16, -16 }, White);
    ExpectColor({ 16, -16 }, Black);
    ExpectColor({ -40, 0 }, Black);

    // Red is halved by the tint and again by the alpha over black: 1 × 0.5 × 0.5 is 0.25. Green
    // and blue of the white quarter are halved once.
    ExpectColor({ -16, 116 }, { 0.25f, 0, 0 });
    ExpectColor({ -16, 84 }, { 0.25f, 0.5f, 0.5f });

    // Grey is a weighted sum of the colours, not their mean: full red gives 0.299 and full green
    // 0.587.
    ExpectColor({ -16, -84 }, { 0.299f, 0.299f, 0.299f });
    ExpectColor({ 16, -84 }, { 0.587f, 0.587f, 0.587f });
    ExpectColor({ 16, -116 }, Black);

    // A quarter turn against the clock.
    ExpectColor({ 48, 16 }, Green);
    // Seen from the sprite's middle, the red point -16, 16 turns to -16, -16. With the middle at
    // 64 that is 48, -16.
    ExpectColor({ 48, -16 }, Red);
    ExpectColor({ 80, -16 }, White);
    ExpectColor({ 80, 16 }, Black);
}

TEST_F(PictureTest, MasksCutAndCamerasLieAboveEachOther)
{
    Node* mask = Node::CreateRect("Mask", nullptr, { .size = { 40, 40 } });
    mask->Add<Mask>();
    // The area reaches from -40 to 60 across and the mask from -20 to 20, so the mask cuts it on
    // both sides. Its height of 20 is less than the mask's, which leaves the point 0, 12 black.
    AddArea(mask, { 10, 0 }, { 100, 20 }, Red);
    // So far to the right, it is out of the first camera's sight. The second camera stands there,
    // which brings it to the middle of the screen, over the red area.
    Image* above = AddArea(nullptr, { 1000, 0 }, { 20, 10 }, Green);
    above->GetNode().SetLayer(Layer::UI);
    auto* second = Node::Create("Second")->Add<Camera>();
    second->SetLayers({ Layer::UI });
    second->SetSize(200);
    second->GetNode().SetPosition({ 1000, 0 });
    Draw();
    ExpectColor({ 0, 0 }, Green);
    ExpectColor({ 18, 0 }, Red);
    ExpectColor({ -18, 8 }, Red);
    ExpectColor({ 22, 0 }, Black);
    ExpectColor({ -22, 0 }, Black);
    ExpectColor({ 0, 12 }, Black);
}

// Their solid middle is drawn by itself.
TEST_F(PictureTest, LargePicturesHaveNoSeamsAndKeepTheirClearCorners)
{
    AddArea(nullptr, {}, { 200, 400 }, Red);
    std::vector<std::uint8_t> rgba(64 * 64 * 4, 255);
    for (int y = 0; y < 4; ++y)
        std::fill_n(rgba.begin() + y * 64 * 4, 4 * 4, 0); // the upper left corner
    Texture card(64, 64, rgba);
    Sprite whole("card", &card, { { 0, 0, 1, 1 }, { 64, 64 }, { 0, 0, 64, 64 } });
    // The broken position puts the edges of the picture between pixels, where a gap or an overlap
    // of its pieces would show.
    Image* image = AddArea(nullptr, { 0.3f, 0.6f }, { 190, 380 }, White);
    image->SetSprite(&whole);
    Draw();
    ExpectColor({ -93, 187 }, Red);
    ExpectColor({ 93, 187 }, White);
    // Scaled to this size, the clear corner is about 12 units wide and 24 high and ends near y =
    // 167, so the loop stops below it.
    for (int y = -180; y < 160; ++y)
        for (int x = -90; x < 90; ++x)
            ASSERT_NO_FATAL_FAILURE(ExpectColor({ static_cast<float>(x), static_cast<float>(y) }, White));

    image->SetAlpha(0.5f);
    Draw();
    // White at half alpha over red leaves 0.5 of green and blue. A middle drawn twice would give
    // 0.75.
    ExpectColor({ 0, 0 }, { 1, 0.5f, 0.5f });
}

TEST_F(PictureTest, TurnedPicturesHaveSmoothEdges)
{
    const auto countPartly = [this](float degrees) {
        Image* area = AddArea(nullptr, {}, { 100, 60 }, White);
        area->GetNode().SetRotation(degrees);
        Draw();
        // Gone before the next call, so that each count has one area in it. The pixels have
        // already been copied.
        area->GetNode().Destroy();
        int partly = 0, sum = 0;
        // The steps of 4 look at red alone. White on black makes the sum of red, divided by 255,
        // the covered area in pixels, with partly covered ones counted by their share.
        for (std::size_t i = 0; i < pixels.size(); i += 4) {
            partly += pixels[i] > 0 && pixels[i] < 255;
            sum += pixels[i];
        }
        EXPECT_NEAR(sum / 255, 100 * 60, 10) << "as large as before, at " << degrees;
        return partly;
    };
    // Edges at 50 and 30 units fall between two pixels, so no pixel is covered in part.
    EXPECT_EQ(countPartly(0), 0);
    EXPECT_EQ(countPartly(90), 0);
    // The outline is 320 pixels long, and slanting edges touch at least about that many.
    EXPECT_GT(countPartly(10), 300) << "all around";
}

TEST_F(PictureTest, AScreenOfAnotherSizeShowsTheSameHeightOfTheWorld)
{
    AddSprite({ 0, 0 });
    Draw();
    // 800 pixels now show the same 400 units, so the sprite is 128 pixels wide and ends at 64. The
    // points below are pixels, no longer units.
    Screen::SetSize(300, 800);
    Draw();
    ExpectColor({ -32, 32 }, Red);
    ExpectColor({ 60, 60 }, Green);
    ExpectColor({ 66, 60 }, Black);
}

TEST_F(PictureTest, TexturesCanGrowAfterTheirFirstFrame)
{
    AddSprite({ 0, 0 });
    Draw();
    // Alpha is zero too, so the upper left quarter becomes clear and the black behind it shows.
    const std::vector<std::uint8_t> blue(32 * 32 * 4, 0);
    sheet.Write(0, 0, 32, 32, blue);
    Draw();
    ExpectColor({ -16, 16 }, Black);
    ExpectColor({ 16, 16 }, Green);
}

// Far more of them than the graphics card is to hold, small ones and large ones in turn.
TEST_F(PictureTest, PackedTexturesLeaveForOthersAndComeBack)
{
    constexpr int Sides[] { 40, 500, 1100, 130 };
    SpriteRenderer* shown = AddSprite({ 0, 0 });
    std::vector<std::unique_ptr<Texture>> textures;
    // Twenty-five of each size come to about 148 million bytes unpacked. The second round asks
    // again for those shown first.
    for (int i = 0; i < 100; ++i) {
        const int side = Sides[i % 4];
        textures.push_back(std::make_unique<Texture>(side, side, Packed(side, side, Quarters(side))));
    }
    for (int round = 0; round < 2; ++round)
        for (const auto& texture : textures) {
            // The shape says 64 × 64 whatever the texture's side is, so the same four points fit
            // all sizes. The sprite lasts for one turn of the loop and has to be drawn within it.
            Sprite whole("card", texture.get(), { { 0, 0, 1, 1 }, { 64, 64 }, { 0, 0, 64, 64 } });
            shown->SetSprite(&whole);
            Draw();
            ASSERT_NO_FATAL_FAILURE(ExpectColor({ -16, 16 }, Red));
            ExpectColor({ 16, 16 }, Green);
            ExpectColor({ -16, -16 }, White);
            ExpectColor({ 16, -16 }, Black);
            // ExpectColor does not end a test by itself; this stops at the first texture that is
            // wrong.
            ASSERT_FALSE(HasFailure()) << texture->Width() << " pixels wide";
        }
}

// So that the screen that shows them opens at once.
TEST_F(PictureTest, PicturesOfHiddenObjectsComeAhead)
{
    Texture packed(64, 64, Packed(64, 64, Quarters(64)));
    Sprite whole("card", &packed, { { 0, 0, 1, 1 }, { 64, 64 }, { 0, 0, 64, 64 } });
    SpriteRenderer* hidden = AddSprite({ 0, 0 });
    hidden->SetSprite(&whole);
    hidden->GetNode().SetActive(false);
    // Two seconds of frames, with the object hidden throughout, give the loading time to happen.
    for (int i = 0; i < 100; ++i)
        engine.RunFrame(0.02);
    EXPECT_FALSE(packed.CanLoadAhead()) << "it has not come";
    hidden->GetNode().SetActive(true);
    // A single frame has to be enough now, since the texture is already there.
    Draw();
    ExpectColor({ -16, 16 }, Red);
    ExpectColor({ 16, -16 }, Black);
}

TEST_F(PictureTest, SmallPackedTexturesAreDrawnTogether)
{
    std::vector<std::unique_ptr<Texture>> textures;
    std::vector<std::unique_ptr<Sprite>> sprites;
    for (int i = 0; i < 20; ++i) {
        std::vector<std::uint8_t> rgba(std::size_t { 18 } * 30 * 4, 255);
        // The red differs from texture to texture, from 0 to 228, so a sprite that took its
        // neighbour's pixels would be noticed.
        for (std::size_t pixel = 0; pixel < rgba.size(); pixel += 4)
            rgba[pixel] = static_cast<std::uint8_t>(i * 12);
        textures.push_back(std::make_unique<Texture>(18, 30, Packed(18, 30, rgba)));
        // Textures and sprites are held by pointer, so their addresses stay the same while the
        // vectors grow. The 18 pixels are squeezed into 4 units, which puts the sprites side by
        // side without a gap.
        sprites.push_back(std::make_unique<Sprite>(
            "part", textures.back().get(), Sprite::Shape { { 0, 0, 1, 1 }, { 4, 30 }, { 0, 0, 4, 30 } }));
        AddSprite({ static_cast<float>(i * 4 - 40), 0 })->SetSprite(sprites.back().get());
    }
    Draw();
    EXPECT_EQ(engine.LastFrame().drawCalls, 1);
    for (int i = 0; i < 20; ++i)
        ExpectColor({ static_cast<float>(i * 4 - 40), 0 }, { static_cast<float>(i * 12) / 255, 1, 1 });
}

// Nobody has looked into its pieces before it is shown. What is missing is clear, not what lay there before.
TEST_F(PictureTest, PackedTexturesOfAWrongSizeShowWhatTheyHave)
{
    AddArea(nullptr, {}, { 200, 400 }, Green)->SetSortingOrder(-1);
    const PackedPixels white = Packed(64, 64, std::vector<std::uint8_t>(64 * 64 * 4, 255));
    const std::string bytes = PackedPixels::Pack(64, 32, std::vector<std::uint8_t>(64 * 32 * 4, 255));
    Texture neighbour(64, 64, white);
    neighbour.Show();
    SpriteRenderer* shown = AddSprite({ 0, 0 });
    int errors = 0;
    Log::SetSink([&errors](bool isError, std::string_view) { errors += isError; });
    const auto show = [&](int height, const std::string& packed) {
        Texture(64, 64, white).Show(); // leaves its colours there
        Texture texture(64, height, PackedPixels(64, height, ReaderOf(packed)));
        Sprite whole("card", &texture, { { 0, 0, 1, 1 }, { 64, 64 }, { 0, 0, 64, 64 } });
        shown->SetSprite(&whole);
        // Drawn twice, yet one error is expected from each of the four calls: a broken texture
        // must not fill the log frame after frame.
        Draw();
        Draw();
    };
    show(64, bytes); // too short
    // The bytes hold 32 of the 64 rows. The upper half is shown and the lower one is clear, so the
    // green area appears through it.
    ExpectColor({ 0, 16 }, White);
    ExpectColor({ 0, -16 }, Green);
    // Too many rows for the stated height, no bytes at all, and bytes that are no packed picture:
    // in these cases nothing is shown.
    for (const auto& [height, packed] :
        { std::pair { 16, bytes }, { 64, std::string() }, { 64, "nonsense" } }) {
        show(height, packed);
        ExpectColor({ 0, 16 }, Green);
    }
    // The sink refers to a local variable, so it has to go before the test returns.
    Log::SetSink(nullptr);
    EXPECT_EQ(errors, 4);
}

TEST_F(PictureTest, BrokenPicturesAreALineInTheLog)
{
    int errors = 0;
    Log::SetSink([&errors](bool isError, std::string_view) { errors += isError; });
    Texture empty(10, 10, std::vector<std::uint8_t> {});
    // It has the 400000 bytes that its size asks for, so its width alone is the trouble.
    Texture huge(100000, 1, std::vector<std::uint8_t>(400000, 255));
    Sprite emptySprite("empty", &empty, { { 0, 0, 1, 1 }, { 10, 10 }, { 0, 0, 10, 10 } });
    Sprite hugeSprite("huge", &huge, { { 0, 0, 1, 1 }, { 64, 64 }, { 0, 0, 64, 64 } });
    AddSprite({ 0, 0 })->SetSprite(&emptySprite);
    AddSprite({ 0, 0 })->SetSprite(&hugeSprite);
    // A good sprite beside the broken ones must still appear.
    AddSprite({ 0, 100 });
    AddArea(nullptr, {}, { 200, 400 }, Green)->SetSortingOrder(-1);
    Draw();
    Draw();
    Log::SetSink(nullptr);
    EXPECT_EQ(errors, 2);
    ExpectColor({ -16, 116 }, Red);
    ExpectColor({ 0, 0 }, Green);
}

// While the screen shows what it always does.
TEST_F(PictureTest, ACameraOfItsOwnTakesAPicture)
{
    AddSprite({ 0, 0 });
    Node* node = Node::Create("Photographer");
    node->SetActive(false);
    node->SetPosition({ 16, 0 });
    // The picture's 10 rows show 32 units, 3.2 to a pixel. Pixel 1, 2 is therefore near -11, 8 in
    // the world, in the red quarter.
    node->Add<Camera>()->SetSize(16);
    auto* photographer = node->Add<RenderTex>();
    Snapshot taken;
    // The callback writes to a local variable and has to run within the Draw below, though the
    // node is inactive.
    photographer->Clip(20, 10, [&] { taken = photographer->Screen(); });
    Draw();
    ExpectColor({ -16, 16 }, Red);
    ExpectColor({ 60, 0 }, Black);
    ASSERT_EQ(taken.rgba.size(), 800u);
    const auto pixel = [&taken](std::size_t x, std::size_t y) {
        const unsigned char* colors = &taken.rgba[(y * 20 + x) * 4];
        return std::vector<int>(colors, colors + 3);
    };
    EXPECT_THAT(pixel(1, 2), testing::ElementsAre(255, 0, 0));
    EXPECT_THAT(pixel(10, 2), testing::ElementsAre(0, 255, 0));
    EXPECT_THAT(pixel(10, 7), testing::ElementsAre(0, 0, 0));
    EXPECT_FALSE(node->IsActive());
    // The callback has already taken the picture, and it is handed out once.
    EXPECT_TRUE(photographer->Screen().rgba.empty());
}

// What a whole board costs must not grow with the number of its pictures.
TEST_F(PictureTest, EqualTexturesAreDrawnTogether)
{
    for (int i = 0; i < 100; ++i)
        AddSprite({ static_cast<float>(i - 50), 0 });
    Draw();
    EXPECT_EQ(engine.LastFrame().drawnItems, 100);
    EXPECT_EQ(engine.LastFrame().drawCalls, 1);
}
}
