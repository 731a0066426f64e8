/*
 * Reads JSON texts from the content folder on first request and keeps them in a map, so that later
 * requests for a name get the same object.
 */
#include "framework/Resources.h"

#include "engine/Engine.h"
#include "engine/files/Files.h"

#include <map>

namespace Resources {
namespace {
std::map<std::string, std::unique_ptr<TextAsset>, std::less<>> texts;
}

TextAsset* LoadText(std::string_view name)
{
    if (const auto found = texts.find(name); found != texts.end())
        return found->second.get();
    if (!Files::IsSafeName(name))
        return nullptr;
    const std::string key { name };
    auto text = Files::Read(Application::ContentFolder() + "/resources/" + key + ".json");
    // A missing file is not remembered, so the next request looks for it again.
    return text ? (texts[key] = std::make_unique<TextAsset>(name, std::move(*text))).get() : nullptr;
}

void Clear()
{
    // Destroys the assets: pointers from LoadText must not be used after this.
    texts.clear();
}
}
