#include "shop/piggy_bank/UIPiggyBankUpgrade.h"

#include "common_ui/NumberEffect.h"
#include "economy_windows/UIResPanel.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/piggy_bank/UIPiggyBank.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
constexpr int DiamondsToFly = 1000; // as many as there can be
constexpr float NewPigDelay = 0.7f;
}

void UIPiggyBankUpgrade::OnPreShow()
{
    const PiggyBankManager& bank = *PiggyBankManager::Instance();
    clickCount = 0;
    oldLevel = std::max(bank.CurrentLevel() - !bank.IsBuyingMaxLevel(), 0);
    ShowPig(oldLevel);
    AppExtensions::SetSprite(Find<Image>("DiamondImg"), fmt::format("a_pig_pig_broken_{}", oldLevel));
    Find<Text>("Text")->SetValue(NumberEffect::ToText(bank.LastBuyCount()));
    Find<Node>("DiamondImg")->SetActive(false);
    Find<Node>("Effect_UIPig_Upgrade")->SetActive(false);
}

void UIPiggyBankUpgrade::ShowPig(int level)
{
    const auto pig = Find<Image>("Piggy");
    AppExtensions::SetSprite(pig, PiggyBankManager::PigSprite(level, false));
    pig->GetNode().SetActive(true);
}

// Each tap goes a step further.
void UIPiggyBankUpgrade::OnBackKey()
{
    const int step = clickCount++;
    if (step == 0)
        Break();
    else if (step == 1)
        TakeDiamonds();
    else
        CurrentUI().Pop<UIPiggyBank>();
}

void UIPiggyBankUpgrade::Break()
{
    const auto pig = Find<Node>("Piggy");
    pig->SetActive(false);
    Find<Node>("DiamondImg")->SetActive(true);
    const auto effect = EffectManager::Instance()->CreateEffect<ParticleEffect>(
        fmt::format("UIEffect_pigbank_broken_{}", oldLevel));
    if (!effect->EffectObj())
        return;
    LockEvent();
    effect->SetTarget(Transform())
        .SetPosition(pig->Position())
        .SetScale({ 100, 100, 1 })
        .SetAudio("sound_piggybreak")
        .OnComplete([this, window = shared_from_this()] { UnLockEvent(); })
        .Play();
}

void UIPiggyBankUpgrade::TakeDiamonds()
{
    LockEvent();
    const auto diamonds = Find<Node>("DiamondImg");
    UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(diamonds,
        MergeReward::RewardType::Diamond, DiamondsToFly,
        [this, window = shared_from_this()] { ShowNewPig(); });
    diamonds->SetActive(false);
}

void UIPiggyBankUpgrade::ShowNewPig()
{
    const auto pig = Find<Node>("Piggy");
    AgileManager::Mode2("UINewPiggy", pig)
        .Delay(NewPigDelay)
        .Sound("sound_piggylevelup")
        .OnStart([this](Node*) { ShowPig(PiggyBankManager::Instance()->CurrentLevel()); })
        .OnAllComplete([this, window = shared_from_this()] {
            Find<Node>("Effect_UIPig_Upgrade")->SetActive(true);
            UnLockEvent();
        })
        .Play();
}
