#pragma once

#include "engine/scene/Asset.h"

#include <memory>
#include <string>
#include <vector>

class BundleFile;

// All bundles that come with the game, opened at once: for tools that look at everything.
class PackedContent final : public AssetSource {
public:
    // From now on, templates and widgets find their assets in this folder's bundles.
    static PackedContent& Open(const std::string& contentFolder);

    ~PackedContent() override;

    std::vector<std::string> TemplateNames() const;

    Sprite* FindSprite(std::string_view name) override;
    Font* FindFont(std::string_view name) override;
    AnimationClip* FindClip(std::string_view name) override;
    AudioClip* FindAudio(std::string_view name) override;
    Template* FindTemplate(std::string_view name) override;

private:
    PackedContent();
    template <class T> T* Find(std::string_view name);

    std::vector<std::unique_ptr<BundleFile>> bundles;
};
