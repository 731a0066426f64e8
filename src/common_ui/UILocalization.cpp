#include "common_ui/UILocalization.h"

#include "engine/core/Log.h"
#include "engine/scene/Fields.h"
#include "engine/text/Text.h"
#include "framework/GameBundleManager.h"
#include "framework/LocalizationManager.h"

void UILocalization::Describe(Fields& field)
{
    field("key", key);
}

void UILocalization::Refresh()
{
    Text* text = GetNode().Get<Text>();
    if (!text)
        return Log::Error("{} has no text beside it", Label());
    const std::string_view fontName = LocalizationManager::GetLanguageFont();
    if (!text->GetFont() || text->GetFont()->Name() != fontName)
        if (Font* font = GameBundleManager::GetAsset<Font>(fontName))
            text->SetFont(font);
    if (!key.empty())
        text->SetValue(LocalizationManager::GetLocalizationStr(key));
}
