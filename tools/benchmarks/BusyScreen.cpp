/*
 * Builds a crowded scene in an offscreen engine and moves it on by a sixtieth of a second a frame,
 * however long the frame really took. The constructor sets up the camera and fills the scene; the
 * pictures share one sprite and the texts one font, both owned by the screen. Count only changes
 * the values of the texts kept in counters, so its work shows in the cost of the frame that Update
 * or Draw runs next.
 */
#include "BusyScreen.h"

#include "engine/animation/Tween.h"
#include "engine/core/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/Text.h"

#include <fmt/format.h>

namespace {
constexpr float Width = 1080, Height = 2400;
constexpr int PictureSize = 128;
constexpr float UnitsPerPicture = 100; // that many pixels of a picture are one unit
constexpr double FrameSeconds = 1.0 / 60;

// Every frame somewhere else, on a small circle.
class Circling final : public Component {
public:
    void OnUpdate() override
    {
        // The place is worked out from the fixed center, not from the last position, so rounding
        // errors never add up.
        const float angle = Clock::GameTime() + phase;
        GetNode().SetLocalPosition(center + Vec2 { std::sin(angle), std::cos(angle) } * 40);
    }
    Vec2 center;
    float phase = 0;
};

std::unique_ptr<Texture> MakeDisc()
{
    std::vector<std::uint8_t> pixels;
    for (int y = 0; y < PictureSize; ++y) {
        for (int x = 0; x < PictureSize; ++x) {
            const float middle = (PictureSize - 1) / 2.f;
            // Full up to 61 pixels from the middle and gone from 62 on, so the edge fades over one
            // pixel: a distance of 61.5 gives 0.5.
            const float alpha
                = Clamp01(62 - std::hypot(static_cast<float>(x) - middle, static_cast<float>(y) - middle));
            // The colour is multiplied by alpha as well, so a transparent pixel is all zeros.
            for (float part : { 1.f, 0.8f, 0.3f, 1.f })
                pixels.push_back(static_cast<std::uint8_t>(part * alpha * 255));
        }
    }
    return std::make_unique<Texture>(PictureSize, PictureSize, std::move(pixels));
}

EngineOptions Options()
{
    EngineOptions options;
    options.screenWidth = static_cast<int>(Width);
    options.screenHeight = static_cast<int>(Height);
    options.offscreen = true;
    options.sound = false;
    options.dataFolder = "/tmp";
    return options;
}
}

// Members are made in the order of the class: the engine before the texture, and the texture
// before the sprite, which takes a plain pointer to it.
BusyScreen::BusyScreen()
    : engine(Options())
    , texture(MakeDisc())
    , sprite(std::make_unique<Sprite>("disc", texture.get(),
          Sprite::Shape { .uv = { 0, 0, 1, 1 },
              .size = { PictureSize, PictureSize },
              .trimmed = { 0, 0, PictureSize, PictureSize } }))
    , font("main", { "Fredoka SemiBold" })
{
    Font::LoadFile(FontFile);
    Node* camera = Node::Create("Camera");
    camera->SetLocalPosition({ Width / 2, Height / 2 });
    camera->Add<Camera>()->SetSize(Height / 2);
    AddPictures();
    AddTexts();
}

void BusyScreen::AddPictures()
{
    for (int i = 0; i < 300; ++i) {
        Node* node = Node::Create("Picture");
        auto* circling = node->Add<Circling>();
        // 397 shares no factor with 1080, so no two of the 300 pictures get the same x. Number 3
        // goes to 111, 639.
        circling->center = { static_cast<float>(i * 397 % 1080), static_cast<float>(i * 1013 % 2400) };
        circling->phase = static_cast<float>(i);
        auto* picture = node->Add<SpriteRenderer>();
        picture->SetSprite(sprite.get());
        node->SetLocalScale(UnitsPerPicture);
        // The multiples of 7 from 0 to 273: 40 tweens.
        if (i % 7 == 0 && i < 280)
            Tweens::ScaleTo(node, OneVec * (1.2f * UnitsPerPicture), 1)
                .SetEase(Ease::OutQuad)
                .Loops(-1, LoopType::BackAndForth);
    }
}

void BusyScreen::AddTexts()
{
    for (int i = 0; i < 60; ++i) {
        // Four columns of 270 and fifteen rows of 160 fill the screen; the last text, 59, is at
        // 945, 2320.
        const Vec2 place { static_cast<float>(i % 4) * 270 + 135, static_cast<float>(i / 4) * 160 + 80 };
        Node* node = Node::CreateRect("Text", nullptr, { .position = place, .size = { 260, 60 } });
        auto* text = node->Add<Text>();
        text->SetFont(&font);
        text->SetColor({ 0.42f, 0.25f, 0.11f, 1 });
        text->SetValue("Merge 12,345");
        if (i < 10)
            counters.push_back(text);
    }
}

void BusyScreen::Count()
{
    ++count;
    char number[16];
    for (std::size_t i = 0; i < counters.size(); ++i) {
        // The longest int takes 11 characters, so 16 suffice. No terminating zero is written, so
        // the value is given by its begin and end.
        const auto end = fmt::format_to_n(number, sizeof number, "{}", count + static_cast<int>(i)).out;
        counters[i]->SetValue({ number, end });
    }
}

void BusyScreen::Update()
{
    engine.SkipFrame(FrameSeconds);
}

void BusyScreen::Draw()
{
    engine.RunFrame(FrameSeconds);
}
