#include "framework/LocalizationManager.h"

#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Strings.h"
#include "engine/files/Preferences.h"
#include "engine/text/Font.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationSettingData.h"
#include "framework/Resources.h"
#include "framework/app/AppKeys.h"
#include "framework/tools/EnumName.h"

#include <array>
#include <unordered_map>

namespace {
constexpr std::string_view Tag = "LocalizationManager";

struct LanguageNames {
    std::string_view bundle, font, tag;
};
// In the order of GameLanguage.
constexpr std::array<LanguageNames, static_cast<std::size_t>(GameLanguage::MaxCount)> Names { {
    { "language/lang_en", "Font_Normal", "en" },
    { "language/lang_zh_cn", "Font_CH", "zh-hans" },
    { "language/lang_jp", "Font_JP", "ja" },
    { "language/lang_ru", "Font_RU", "ru" },
    { "language/lang_fr", "Font_FR", "fr" },
    { "language/lang_ge", "Font_GE", "de" },
    { "language/lang_ct", "Font_CT", "zh-hant" },
    { "language/lang_pt", "Font_PT", "pt" },
    { "language/lang_spn", "Font_SPN", "es" },
    { "language/lang_kor", "Font_KOR", "ko" },
    { "language/lang_ind", "Font_IND", "id" },
    { "language/lang_ara", "Font_ARA", "ar" },
    { "language/lang_ita", "Font_ITA", "it" },
    { "language/lang_thai", "Font_THAI", "th" },
} };

struct LocalizationItem {
    std::string Key, Value;
    JSON_FIELDS(LocalizationItem, Key, Value)
};
struct LocalizationData {
    std::vector<LocalizationItem> LocalizationItems;
    JSON_FIELDS(LocalizationData, LocalizationItems)
};

std::unordered_map<std::string, std::string> texts;

// Players from everywhere have names in their own letters. The fonts for these are large, and most players
// never need them.
void FetchOtherLetters()
{
    const std::string bundle = "language/lang_others";
    const auto loadFont = [] { GameBundleManager::GetAsset<Font>("Font_Others"); };
    if (GameBundleManager::HasLoaded(bundle))
        return loadFont();
    GameBundleManager::LoadBundle(bundle, false)
        .OnComplete([=](const BundleRequest&) { loadFont(); })
        .Start();
}

const LanguageNames& NamesOf(GameLanguage language)
{
    const auto index = static_cast<std::size_t>(language);
    return Names[index < Names.size() ? index : 0];
}

// The messages are for an asset that is missing and for one that cannot be read.
void Fill(const TextAsset* asset, std::string_view missing, std::string_view unreadable)
{
    texts.clear();
    const std::string language = EnumName(LocalizationManager::CurLanguage());
    LocalizationData data;
    if (!asset)
        GameDebug::LogError(Tag, "{}{}", missing, language);
    else if (!ParseRecord(asset->Text(), data))
        GameDebug::LogError(Tag, "{}{}", unreadable, language);

    for (LocalizationItem& item : data.LocalizationItems)
        if (!texts.try_emplace(item.Key, std::move(item.Value)).second)
            GameDebug::LogError(Tag, "{} has two texts in {}", item.Key, language);
}
}

void LocalizationManager::Init()
{
    if (!LocalizationSettingData::Instance)
        LocalizationSettingData::Instance = QVSetting::RuntimeLoad<LocalizationSettingData>();
    const GameLanguage ofDevice = ConvertLanguage(Device::Language());
    SetCurLanguage(static_cast<GameLanguage>(DB::GetInt(AppKeys::UserLanguage, static_cast<int>(ofDevice))));
    Font::onMissingLetter = FetchOtherLetters;
    LoadLocal();
}

void LocalizationManager::SetCurLanguage(GameLanguage language)
{
    lastLanguage = curLanguage;
    const auto& setting = LocalizationSettingData::Instance;
    if (setting && Contains(setting->activeLanguages, language))
        curLanguage = language;
    Font::UseLanguage(std::string(NamesOf(curLanguage).tag));
    Preferences::SetInt(AppKeys::UserLanguage, static_cast<int>(curLanguage));
}

void LocalizationManager::LoadLocal()
{
    Fill(Resources::LoadText("Language/Local_" + EnumName(curLanguage)), "加载本地多语言文件失败！",
        "转换本地多语言数据失败！");
}

void LocalizationManager::Load()
{
    Fill(GameBundleManager::GetTextAsset(EnumName(curLanguage)), "加载多语言文件失败！",
        "转换多语言数据失败！");
    Font::UseLanguage(
        std::string(NamesOf(curLanguage).tag), GameBundleManager::GetAsset<Font>(GetLanguageFont()));
}

std::string LocalizationManager::GetLocalizationStr(std::string_view key)
{
    if (key.empty())
        return {};
    if (texts.empty())
        Load();
    std::string name { Strings::Trim(key) };
    if (const auto found = texts.find(name); found != texts.end())
        return found->second;
    GameDebug::LogError(Tag, "could not find key:{} in {}.txt", name, EnumName(curLanguage));
    return name;
}

std::string_view LocalizationManager::GetLanguageBundle(GameLanguage language)
{
    return NamesOf(language).bundle;
}
std::string_view LocalizationManager::GetLanguageFont()
{
    return NamesOf(curLanguage).font;
}

GameLanguage LocalizationManager::ConvertLanguage(SystemLanguage language)
{
    switch (language) {
    case SystemLanguage::Arabic:
        return GameLanguage::Arabic;
    case SystemLanguage::Chinese:
    case SystemLanguage::ChineseSimplified:
        return GameLanguage::ChineseSimplified;
    case SystemLanguage::ChineseTraditional:
        return GameLanguage::ChineseTraditional;
    case SystemLanguage::French:
        return GameLanguage::French;
    case SystemLanguage::German:
        return GameLanguage::German;
    case SystemLanguage::Indonesian:
        return GameLanguage::Indonesian;
    case SystemLanguage::Italian:
        return GameLanguage::Italian;
    case SystemLanguage::Japanese:
        return GameLanguage::Japanese;
    case SystemLanguage::Korean:
        return GameLanguage::Korean;
    case SystemLanguage::Portuguese:
        return GameLanguage::Portuguese;
    case SystemLanguage::Russian:
        return GameLanguage::Russian;
    case SystemLanguage::Spanish:
        return GameLanguage::Spanish;
    case SystemLanguage::Thai:
        return GameLanguage::Thai;
    default:
        return GameLanguage::English;
    }
}
