#pragma once

#include "engine/device/Device.h"

#include <string>
#include <string_view>

enum class GameLanguage {
    English,
    ChineseSimplified,
    Japanese,
    Russian,
    French,
    German,
    ChineseTraditional,
    Portuguese,
    Spanish,
    Korean,
    Indonesian,
    Arabic,
    Italian,
    Thai,
    MaxCount
};

// The current language and its texts by key. Only the languages that the game offers can become current.
class LocalizationManager {
public:
    // The player's choice, else the device's language; then LoadLocal.
    static void Init();

    static GameLanguage CurLanguage() { return curLanguage; }
    static void SetCurLanguage(GameLanguage language);
    static GameLanguage LastLanguage() { return lastLanguage; }

    // The few texts that come with the program, for the first screens.
    static void LoadLocal();
    // All texts, from the language's bundle, or the English ones when it has none. Answers whether there are any.
    static bool Load();
    // Reads them on another thread, so that Load has little to do once this is ready.
    static void ReadAhead();
    static bool IsReady();

    // A key without a text is its own text.
    static std::string GetLocalizationStr(std::string_view key);

    static std::string_view GetLanguageBundle(GameLanguage language);
    static std::string_view GetLanguageFont(); // of the current language
    static GameLanguage ConvertLanguage(SystemLanguage language);

private:
    static inline GameLanguage curLanguage = GameLanguage::English;
    static inline GameLanguage lastLanguage = GameLanguage::English;
};
