#include "event_boards/UIMergeItemBarSubGame.h"

#include "board_panels/BoardWindowTest.h"
#include "event_boards/SubGameLogic.h"
#include "events/SubGameSettingData.h"
#include "framework/QVProject.h"
#include "sdk/TestAds.h"
#include "shell/ActivityManager.h"

namespace {
class SubGameItemBarTest : public BoardWindowTest<UIMergeItemBarSubGame> {
protected:
    ~SubGameItemBarTest() override
    {
        WithdrawAds();
        SubGameSettingData::Instance = nullptr;
    }
    ActivityManager calendar { QVProject {}, [] {} };
};

TEST_F(SubGameItemBarTest, AnAdvertAtTheCellShortensTheWait)
{
    constexpr Position Cell { 2, 3 };
    constexpr Ticks Minute = 60 * TicksPerSecond;
    SubGameSettingData::Instance = std::make_shared<SubGameSettingData>();
    MergeBaseSettingData::Instance->SkipConfig = 50;
    MergeBaseSettingData::Instance->AdsReduceCD = 20;
    TestAds* ads = OfferAds();
    SubGameLogic game(SubGameManager::SubGame::MasterBuilder, std::make_unique<MergeView>(),
        std::make_unique<SubGameScreen>());
    const auto producer = BoardItem::Of(TestItem::Producer);
    producer->products.clear();
    const Ticks end = Clock::UtcNow() + 50 * Minute;
    producer->containerCdPart = { end };
    game.AreaItems()[Cell] = producer;

    game.SetSelectPos(Cell);
    window->SetSelectPos(Cell, false);
    EXPECT_EQ(TextOf("ContainerAdsBtn/Content/Advert"), "-20 min");
    Clock::BeginFrame(1);
    Part("ContainerAdsBtn")->Get<Button>()->Click();
    ads->listener->OnRewarded({});
    ads->listener->OnHidden(AdType::Video, {});
    EXPECT_EQ(producer->containerCdPart.front(), end - 20 * Minute);
}
}
