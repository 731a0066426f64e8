#include "home/hud/HudShopBoard.h"

#include "economy/DailyRewardManager.h"
#include "engine/text/Text.h"

HudShopBoard::HudShopBoard(Node* newBoard, Node* newDot)
    : HudBoard(newBoard)
    , shopDot(newDot)
{
}

void HudShopBoard::RefreshDot()
{
    const int presents = DailyRewardManager::GetRedDotCount();
    shopDot->SetActive(presents > 0 && DailyRewardManager::IsActive());
    shopDot->FindDeep("TextShopDot")->Get<Text>()->SetValue(std::to_string(presents));
}
