#pragma once

#include "engine/animation/Clip.h"
#include "engine/core/JsonRecords.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Asset.h"

#include <map>
#include <memory>

// Stands in for the loaded bundles.
class TestContent final : public AssetSource {
public:
    TestContent() { Use(this); }
    ~TestContent() override { Use(nullptr); }

    void AddTemplate(const std::string& name, std::string_view json)
    {
        templates[name] = std::make_unique<Template>(name, Json::parse(json));
    }
    void AddClip(const std::string& name, float length)
    {
        clips[name] = std::make_unique<AnimationClip>(name, AnimationClip::Content { .length = length });
    }
    void AddSprite(const std::string& name) // without a picture
    {
        sprites[name] = std::make_unique<Sprite>(name, nullptr, Sprite::Shape {});
    }

    Sprite* FindSprite(std::string_view name) override { return Find(sprites, name); }
    Font* FindFont(std::string_view) override { return nullptr; }
    AnimationClip* FindClip(std::string_view name) override { return Find(clips, name); }
    AudioClip* FindAudio(std::string_view) override { return nullptr; }
    Template* FindTemplate(std::string_view name) override { return Find(templates, name); }

private:
    template <class T> using ByName = std::map<std::string, std::unique_ptr<T>, std::less<>>;
    template <class T> static T* Find(const ByName<T>& assets, std::string_view name)
    {
        const auto found = assets.find(name);
        return found == assets.end() ? nullptr : found->second.get();
    }

    ByName<Template> templates;
    ByName<AnimationClip> clips;
    ByName<Sprite> sprites;
};
