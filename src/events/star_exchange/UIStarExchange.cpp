#include "events/star_exchange/UIStarExchange.h"

#include "common_ui/NumberEffect.h"
#include "economy_windows/UIResPanel.h"
#include "engine/animation/Clip.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/UIButtonTool.h"
#include "events/star_exchange/StarExchangeManager.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <algorithm>

namespace {
constexpr float StepSeconds = 0.3f, CountSeconds = 0.27f;
constexpr float TipDegrees = 9, TipSeconds = 0.25f;

int MostDiamonds()
{
    return LocalUser::Current().star / StarExchangeManager::StarToDiamond();
}
}

void UIStarExchange::OnCreate()
{
    starCount = Find<Text>("StarCount");
    diamondCount = Find<Text>("DiamondCount");
    timeText = Find<Text>("TimeText");
    exchangeBtn = Find<Button>("ExchangeBtn");
    AddClickEvent(exchangeBtn, [this] { OnExchange(); });

    auto* add = Find<Node>("AddBtn")->Add<UIButtonTool>();
    add->SetOnPointerDown({ this, &UIStarExchange::StartAddLongPress });
    add->SetOnPointerUp({ this, &UIStarExchange::StopAddLongPress });
    auto* reduce = Find<Node>("ReduceBtn")->Add<UIButtonTool>();
    reduce->SetOnPointerDown({ this, &UIStarExchange::StartReduceLongPress });
    reduce->SetOnPointerUp({ this, &UIStarExchange::StopReduceLongPress });
}

// The amount of the last time stays, as long as the player can pay for it.
void UIStarExchange::OnPreShow()
{
    StarExchangeManager::OnPopWindow();
    if (count > MostDiamonds())
        count = 0;
    RefreshView(false);
    Find<Text>("StarCost")->SetValue(NumberEffect::ToText(StarExchangeManager::StarToDiamond()));
}

void UIStarExchange::OnPreHide()
{
    StopLongPress();
}

void UIStarExchange::OnUpdate()
{
    if (second.IsDue()) {
        if (!StarExchangeManager::IsActive())
            return OnBackKey();
        timeText->SetValue(StarExchangeManager::GetTimeString());
    }
    exchangeBtn->SetInteractable(count != 0);
    if (direction == 0 || Clock::GameTime() - m_time <= StepSeconds)
        return;
    m_time = Clock::GameTime();
    ++m_timeCount;
    ChangeCount(direction * GetCurCost());
}

void UIStarExchange::RefreshView(bool animate) const
{
    diamondCount->SetValue(NumberEffect::ToText(count));
    NumberEffect::DONumber(
        starCount, count * StarExchangeManager::StarToDiamond(), animate ? CountSeconds : 0);
}

// The pans hang straight down.
void UIStarExchange::Tip(float degrees) const
{
    for (const auto& [part, angle] :
        { std::pair("Beam", degrees), std::pair("StarPan", -degrees), std::pair("DiamondPan", -degrees) }) {
        const Ref<Node> node = Find<Node>(part);
        Tweens::KillAllOf(node);
        Tweens::RotateTo(node, { 0, 0, angle }, TipSeconds);
    }
}

void UIStarExchange::OnExchange()
{
    if (count == 0)
        return;
    StarExchangeManager::Exchange(count);
    CurrentUI().Get<UIResPanel>().PlayCollectEffect(
        Find<Node>("Diamond"), UIResPanel::RewardType::Diamond, count);
    count = 0;
    RefreshView(true);
}

// --- Holding a button ---

void UIStarExchange::StartAddLongPress()
{
    StartLongPress(1);
}

void UIStarExchange::StartReduceLongPress()
{
    StartLongPress(-1);
}

void UIStarExchange::StopAddLongPress()
{
    if (direction > 0)
        StopLongPress();
}

void UIStarExchange::StopReduceLongPress()
{
    if (direction < 0)
        StopLongPress();
}

void UIStarExchange::StopLongPress()
{
    direction = 0;
    Tip(0);
}

void UIStarExchange::StartLongPress(int newDirection)
{
    direction = newDirection;
    m_time = Clock::GameTime();
    m_timeCount = 0;
    Tip(static_cast<float>(direction) * TipDegrees);
    ChangeCount(direction);
}

int UIStarExchange::GetCurCost() const
{
    return m_timeCount < 4 ? 1 : m_timeCount < 8 ? 3 : 5;
}

void UIStarExchange::ChangeCount(int by)
{
    const int wanted = count + by;
    count = std::clamp(wanted, 0, MostDiamonds());
    if (count != wanted) {
        StopLongPress();
        starCount->GetNode().Get<ClipPlayer>()->Play();
    }
    RefreshView(true);
}
