#include "common_ui/ImageLocalization.h"

#include "engine/scene/Fields.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"

#include <fmt/format.h>

// In the order of GameLanguage.
static constexpr std::string_view Endings[] { "english", "chinesesimplified", "japanese", "russian", "french",
    "german", "chinesetraditional", "portuguese", "spanish", "korean", "indonesian", "arabic", "italian",
    "thai" };
static_assert(std::size(Endings) == static_cast<std::size_t>(GameLanguage::MaxCount));

std::string_view ImageLocalization::EndingFor(GameLanguage language)
{
    return Endings[static_cast<std::size_t>(language)];
}

void ImageLocalization::SetKey(std::string newKey)
{
    key = std::move(newKey);
    Refresh();
}

void ImageLocalization::Refresh()
{
    const std::string_view ending = EndingFor(LocalizationManager::CurLanguage());
    AppExtensions::SetSprite(GetNode().Get<Image>(), fmt::format("{}_{}", key, ending));
}

void ImageLocalization::Describe(Fields& field)
{
    field("key", key);
}
