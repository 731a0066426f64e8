/*
 * Starts the whole game with damaged remote settings and plays it. SetAll stores a text for each
 * packaged setting in the preferences, from which the game takes its remote values when it starts.
 * One test uses texts that cannot be read, the other keeps their structure and spoils the numbers.
 */
#include "engine/core/JsonRecords.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "home/UserRoomManager.h"
#include "playthrough/Monkey.h"
#include "shell/GameTest.h"

#include <filesystem>

// Whatever comes from outside, the game starts and can be played.
class RemoteSettingsTest : public GameTest {
protected:
    // Gives each setting a remote text, made from the one that comes with the game.
    template <class Change> void SetAll(const Change& change)
    {
        // The preferences must be written and saved before Start, since the game reads them while
        // it starts.
        Preferences::Open(folder / "data/preferences.json");
        const std::string settings = PROJECT_FOLDER "/content/bundles/datas/gamedatas/texts/settings";
        for (const auto& file : std::filesystem::directory_iterator(settings)) {
            const Json packaged = Json::parse(*Files::Read(file.path()), nullptr, true, true);
            Preferences::SetString("FirebaseFlag" + file.path().stem().string(), change(packaged));
        }
        Preferences::Save();
    }
    // Goes down through lists and objects and replaces each number. Texts, booleans and nulls
    // stay, so the setting keeps its form.
    static void SetNumbers(Json& json, int number)
    {
        if (json.is_number())
            json = number;
        else if (json.is_structured())
            for (Json& part : json)
                SetNumbers(part, number);
    }
};

TEST_F(RemoteSettingsTest, WhatCannotBeReadChangesNothing)
{
    for (const char* text : { "{}", "[]", "null",
             "{ \"maxCount\": ", R"({ "maxCount": "many", "ABTests": 5, "rooms": null })" }) {
        SCOPED_TRACE(text);
        SetAll([text](const Json&) { return text; });
        Start();
        EnterBoard();
        // These are the values of the packaged settings, so a remote text that was partly taken
        // over would show here.
        EXPECT_EQ(HeartManager::HeartCount(), 100);
        EXPECT_EQ(UserRoomManager::Instance()->GetCurrentBuildProgressStr(0), "0/12");
        Stop();
    }
}

TEST_F(RemoteSettingsTest, MadNumbersCanBePlayedWith)
{
    // The largest still fits a 32-bit int, but two of them added do not.
    for (const int number : { 0, -1, 2'000'000'000 }) { // each finds the save of the one before
        SCOPED_TRACE(number);
        SetAll([number](Json setting) {
            SetNumbers(setting, number);
            return setting.dump();
        });
        Start();
        EnterBoard();
        Monkey monkey(1, [this](double seconds) { Play(seconds); });
        for (int i = 0; i < 50; ++i)
            monkey.DoSomething();
        Stop();
    }
}
