/*
 * Offers more time once the clock has run out, for an advert or for diamonds. OnPreShow fills in
 * the points and the offer. An advert or a purchase leads to OnAddTime, and quitting leads to
 * ChangeFlow. The price depends on addTimeTime in userMergeData, which Buy raises, so later offers
 * can cost something else.
 */
#include "event_boards/time_merge_windows/UITimeMergeAddTime.h"

#include "common_ui/NumberEffect.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "events/EventRewards.h"
#include "framework/AppExtensions.h"
#include "framework/tools/FilledText.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/UIShop.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/UIStarterGift.h"

#include <algorithm>
#include <cstdlib>
#include <fmt/format.h>

namespace {
// Its adverts and purchases go by the name of the game.
const char* Point()
{
    return TimeMergeLogic::Instance()->challengeMode ? "TimeMergeChallenge" : "TimeMerge";
}
}

void UITimeMergeAddTime::OnCreate()
{
    AddClickEvent("ContinueBtn", [this] { Buy(); });
    AddClickEvent("AdsBtn", [] {
        // The reward arrives in a callback, by which time the game may have ended, so the instance
        // is tested first. It passes a price of 0 and leaves addTimeTime alone.
        QuillvanePlugin::Ads.ShowAds(Point(), [] {
            if (TimeMergeLogic::Instance())
                Game().OnAddTime(Settings().addTimeDuration, 0);
        });
    });
    AddClickEvent("QuitBtn", [this] { Finish(); });
}

void UITimeMergeAddTime::OnPreShow()
{
    ShowMode("MidBoard", "MidBoardChallenge");
    ShowEventRewards(*Find<Node>("Content"), Settings().GetFinalRewards().mergeRewards);
    ShowPoints();
    ShowOffer();
}

// Tells how far the score is from its goal: the next star, or the saved score in a challenge.
void UITimeMergeAddTime::ShowPoints() const
{
    const int score = Game().userMergeData->Score();
    const int missing = LocalUser::Current().timeMergeScore - score;
    const bool isHappy = Game().challengeMode && missing <= 0;
    AppExtensions::SetSprite(Find<Image>("Picture").Get(), isHappy ? "a_time_better" : "a_time_more");
    if (!Game().challengeMode) {
        const std::vector<int>& needed = Settings().starScore;
        // Finds the first star score above the player's, so starScore must be ascending. With 50
        // and 200, a score of 50 gives 200 and 150 points missing; from 200 on there is no next
        // star and 0 is shown.
        const auto next = std::ranges::upper_bound(needed, score);
        Find<Text>("ScoreDelta")
            ->SetValue(FilledText("UITimeMergeAddTime_Missing",
                NumberEffect::ToText(next == needed.end() ? 0 : *next - score)));
        return;
    }
    Find<Text>("Score")->SetValue(NumberEffect::ToText(score));
    // The sign picks the text and the number is shown without it. Against a saved 100, a score of
    // 80 gives the first text with 20, and 120 the second, also with 20.
    Find<Text>("ScoreDelta")
        ->SetValue(FilledText(missing > 0 ? "UI_ChallengeFailTip" : "UI_ChallengeFailTip2",
            NumberEffect::ToText(std::abs(missing))));
}

// An advert when there is one, else diamonds.
void UITimeMergeAddTime::ShowOffer() const
{
    const bool hasMore = Price() > 0;
    // Adverts are asked about only while there is more time to be had, so at most one of the two
    // buttons shows, and neither when the price is below 1.
    const bool hasAdvert = hasMore && QuillvanePlugin::Ads.IsActive(Point());
    if (hasAdvert)
        QuillvanePlugin::Ads.TrackLogicPoint(Point());
    Find<Node>("AdsBtn")->SetActive(hasAdvert);
    Find<Node>("ContinueBtn")->SetActive(hasMore && !hasAdvert);
    Find<Text>("DiamondCost")->SetValue(NumberEffect::ToText(Price()));
    Find<Text>("AddTimeCount")->SetValue(fmt::format("+{}s", Settings().addTimeDiamondDuration));
    Find<Text>("AddTimeAdsCount")->SetValue(fmt::format("+{}s", Settings().addTimeDuration));
}

int UITimeMergeAddTime::Price() const
{
    const int bought = Game().userMergeData->addTimeTime;
    return Game().challengeMode ? Settings().GetChallengeAddTimePrice(bought)
                                : Settings().GetNormalAddTimePrice(bought);
}

void UITimeMergeAddTime::Buy() const
{
    // Read before addTimeTime goes up, since Price() depends on it and OnAddTime must get what was
    // paid.
    const int price = Price();
    // Point() is a plain char pointer; the std::string makes the + join the two, as in
    // "TimeMergeAddTime".
    if (LocalUser::Current().UseDiamond(price, Point() + std::string("AddTime"))) {
        LocalUser::Current().RefreshUseDiamond(price);
        ++Game().userMergeData->addTimeTime;
        Game().OnAddTime(Settings().addTimeDiamondDuration, price);
        return;
    }
    // Set before either window opens, so that a purchase made there can be put down to this game.
    GlobalVars::PurchaseSource = Point();
    if (StartGiftManager::CanBuy())
        CurrentUI().PopSub<UIStarterGift>();
    else
        CurrentUI().PopSub<UIShop>();
}

// Ends as Win just for a new record in a challenge. The usual game ends as Fail here.
void UITimeMergeAddTime::Finish() const
{
    using enum TimeMergeLogic::GameFlow;
    Game().ChangeFlow(Game().challengeMode && Game().IsNewRecord() ? Win : Fail);
}
