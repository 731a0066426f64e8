#pragma once

#include "engine/core/Action.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "framework/SingleInstance.h"

#include <deque>
#include <limits>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

enum class GameLanguage;

// Named count-downs on the wall clock that go on while the game is closed: refills, offers, cool-downs.
class CountDownManager : public SingleInstance<CountDownManager> {
public:
    enum class CountDownType { Local, LocalUTC };

    CountDownManager();

    // Reads the stored set. Before that, starting and asking answer as if there were none.
    void Load();

    // Starts it, or again from the full length. The key has no "_" in it, or this throws.
    bool StartCountDown(std::string_view key, double intervalSecond, CountDownType type);
    void RemoveCountDown(std::string_view key, CountDownType type); // without its callback
    bool HasCountDown(std::string_view key, CountDownType type) const;
    // Runs at the end of every count-down of that name and clock in this run of the program.
    void OnComplete(std::string_view key, CountDownType type, Action callback);
    // Runs after those. What they have changed lies in the player's save, the count-downs do not: a kill must not
    // find one without the other.
    Action onSomeCompleted;

    // --- What is left, as of the last frame ---
    Ticks GetCountDownTimeSpan(std::string_view key, CountDownType type) const;
    // "2d 5h", "3h 7m", "04:09"; "00:00:00" when there is no such count-down. Cheap enough for every frame.
    const std::string& GetCountDownStandardStr(std::string_view key, CountDownType type);
    const std::string& GetCountDownExtendStr(std::string_view key, CountDownType type);
    // For one on the local clock that is started, with this length, if there is none.
    const std::string& GetCountDownExtendStr(std::string_view key, Ticks length);

    // Ends what has run out and saves changes, at most once a second. Call it every frame.
    void Update();
    void Save();

    Ticks TimeNow() const;
    Ticks TimeUtcNow() const;
    void SetAdditionalMinutes(int minutes) { additionalMinutes = minutes; } // moves both clocks, for testing
    int TodayTimeRemainingSecond() const; // until midnight

private:
    struct CountDownItem {
        std::string key;
        Ticks endTime = 0;
        CountDownType type = CountDownType::Local;
        Ticks timeLeft = std::numeric_limits<Ticks>::max(); // no more than this, whatever the clock says
        JSON_FIELDS(CountDownItem, key, endTime, type, timeLeft)
    };
    struct Running {
        CountDownItem item;
        Ticks timeSpan = 0;
        // Ended or removed: it goes at the end of the next update, unless it is started again.
        bool isLeaving = false;
        std::string text;
        Ticks textUnit = 1; // as long as the time left counts so many whole ones, the text holds
        Ticks textUnits = 0;
        GameLanguage textLanguage {};
    };
    using Id = std::pair<std::string, CountDownType>;

    const Running* Find(std::string_view key, CountDownType type) const;
    Running* Find(std::string_view key, CountDownType type);
    Ticks Now(CountDownType type) const;
    void Measure(Running& running) const;
    Ticks TakeElapsedTime();
    bool HasClockJumped(Ticks elapsed);
    static void RefreshText(Running& running);

    bool isLoaded = false;
    std::vector<Running> countDowns; // in the order in which they were first started
    std::map<Id, Action> callbacks;
    std::deque<Id> ended; // their callbacks have yet to run
    std::vector<Id> removedBeforeLoad;
    bool wantsSave = false;
    float saveTime = 0;
    double lastRealTime = 0;
    Ticks lastNow = 0;
    int additionalMinutes = 0;
};
