#include "engine/scene/Asset.h"

namespace {
class NoAssets final : public AssetSource {
    Sprite* FindSprite(std::string_view) override { return nullptr; }
    Font* FindFont(std::string_view) override { return nullptr; }
    AnimationClip* FindClip(std::string_view) override { return nullptr; }
    AudioClip* FindAudio(std::string_view) override { return nullptr; }
    Template* FindTemplate(std::string_view) override { return nullptr; }
};
NoAssets noAssets;
AssetSource* current = &noAssets;
}

AssetSource& AssetSource::Current()
{
    return *current;
}
void AssetSource::Use(AssetSource* source)
{
    current = source ? source : &noAssets;
}
