#include "framework/LocalizationManager.h"

#include "engine/core/BackgroundWork.h"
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

// A language's texts as they have been read.
struct Words {
    GameLanguage language;
    std::unordered_map<std::string, std::string> texts;
    std::vector<std::string> faults; // for the log
};

std::unordered_map<std::string, std::string> texts;
MadeAhead<Words> readAhead;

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

// What the log says of a table that is missing and of one that cannot be read.
struct Complaints {
    std::string_view missing, unreadable;
};
constexpr Complaints OfProgram { "加载本地多语言文件失败！", "转换本地多语言数据失败！" },
    OfBundle { "加载多语言文件失败！", "转换多语言数据失败！" };

std::optional<std::string> TextOf(const TextAsset* table)
{
    return table ? std::optional(table->Text()) : std::nullopt;
}

Words Read(const std::optional<std::string>& table, GameLanguage language, const Complaints& complaints)
{
    Words words { .language = language };
    LocalizationData data;
    if (!table)
        words.faults.push_back(std::string(complaints.missing) + EnumName(language));
    else if (!ParseRecord(*table, data))
        words.faults.push_back(std::string(complaints.unreadable) + EnumName(language));
    for (LocalizationItem& item : data.LocalizationItems)
        if (!words.texts.try_emplace(item.Key, std::move(item.Value)).second)
            words.faults.push_back(fmt::format("{} has two texts in {}", item.Key, EnumName(language)));
    return words;
}

void Use(Words words)
{
    texts = std::move(words.texts);
    for (const std::string& fault : words.faults)
        GameDebug::LogError(Tag, fault);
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
    Use(Read(TextOf(Resources::LoadText("Language/Local_" + EnumName(curLanguage))), curLanguage, OfProgram));
}

void LocalizationManager::ReadAhead()
{
    readAhead.Begin([table = TextOf(GameBundleManager::GetTextAsset(EnumName(curLanguage))),
                        language = curLanguage] { return Read(table, language, OfBundle); });
}

bool LocalizationManager::IsReady()
{
    return readAhead.IsReady();
}

bool LocalizationManager::Load()
{
    const auto find
        = [](GameLanguage language) { return GameBundleManager::GetTextAsset(EnumName(language)); };
    const TextAsset* table = find(curLanguage);
    std::optional<Words> words = readAhead.Take();
    // Meanwhile the player may have chosen another one, or its bundle may have gone.
    const bool isCurrent = table && words && words->language == curLanguage;
    Use(isCurrent ? std::move(*words) : Read(TextOf(table), curLanguage, OfBundle));
    if (texts.empty())
        Use(Read(TextOf(find(GameLanguage::English)), GameLanguage::English, OfBundle));
    Font::UseLanguage(
        std::string(NamesOf(curLanguage).tag), GameBundleManager::GetAsset<Font>(GetLanguageFont()));
    return !texts.empty();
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
