#include "economy/StarTaxManager.h"
#include "economy/EconomyTest.h"
#include "home/RoomData.h"
#include "home/RoomProjectSettingData.h"
#include "home/UserRoomManager.h"

#include <limits>

using StarTaxManagerTest = EconomyTest;

TEST_F(StarTaxManagerTest, IsTakenAnewWithEachFinishedRoom)
{
    ModuleSwitch::Instance->TaxCoin = {};
    ModuleSwitch::Instance->TaxCoin.cloudKey = "Tax";
    ModuleSwitch::Instance->TaxCoin.state = true;
    EXPECT_EQ(StarTaxManager::GetTaxPercent(), 1);

    items->mergeData.containerConfig[302].products = { { 401, 60 }, { 501, 40 } };
    Merged(3, 1);
    newChains->OnContainerLevelUp(3);
    EXPECT_EQ(StarTaxManager::GetTaxPercent(), 1) << "between rooms, prices stay";
    StarTaxManager::OnUnlockNewRoom();
    const float difficulty = newChains->GetAverangeDifficult();
    ASSERT_NE(difficulty, 1);
    EXPECT_EQ(StarTaxManager::GetTaxPercent(), difficulty);

    // A save from the cloud brings its own.
    DB::SetFloat("CurrentTaxPercent", 0.7f);
    EXPECT_EQ(StarTaxManager::GetTaxPercent(), 0.7f);
    FurnitureData lamp;
    lamp.id = 1;
    MergeBaseSettingData::Instance->ftueRoomGoldConfig = { 10 };
    EXPECT_EQ(UserRoomManager::GetPrice(lamp), 15);

    for (const float broken : { 0.f, -1.f, std::numeric_limits<float>::quiet_NaN() }) {
        DB::SetFloat("CurrentTaxPercent", broken);
        EXPECT_EQ(StarTaxManager::GetTaxPercent(), 1) << broken;
    }
    ModuleSwitch::Instance->TaxCoin = {};
    DB::SetFloat("CurrentTaxPercent", 0.7f);
    EXPECT_EQ(StarTaxManager::GetTaxPercent(), 1);
}
