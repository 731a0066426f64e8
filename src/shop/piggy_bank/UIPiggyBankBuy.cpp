#include "shop/piggy_bank/UIPiggyBankBuy.h"

#include "common_ui/NumberEffect.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/FilledText.h"
#include "shop/piggy_bank/PiggyBankManager.h"

namespace {
const PiggyBankManager& Bank()
{
    return *PiggyBankManager::Instance();
}
}

void UIPiggyBankBuy::OnPreShow()
{
    PiggyBankOffer::OnPreShow();
    Find<Node>("BuyBtn")->SetActive(Bank().CurDiamond() >= Bank().CurMinDiamond());
    const auto text
        = [this](std::string_view part, const std::string& value) { Find<Text>(part)->SetValue(value); };
    const std::string next = PiggyBankManager::PigSprite(Bank().CurrentLevel() + !Bank().IsMaxLevel(), false);
    AppExtensions::SetSprite(Find<Image>("Piggy_New"), next);
    AppExtensions::SetSprite(Find<Image>("PiggyIcon"), next);
    AppExtensions::SetSprite(Find<Image>("Piggy_Old"), Bank().PigSprite());
    text("OldDiamond", NumberEffect::ToText(Bank().CurMaxDiamond()));
    text("NewDiamond", NumberEffect::ToText(Bank().NextMaxDiamond()));
    text("DiamondText_1", NumberEffect::ToText(Bank().NextMaxDiamond()));
    text("DiamondTipText", FilledText("UIPiggyBankBuy_Tip1", NumberEffect::ToText(Bank().CurDiamond())));
    text("DownGradeTip",
        LocalizationManager::GetLocalizationStr(
            Bank().CurrentLevel() > 0 ? "PiggyBankUpgradeWarning" : "PiggyBankWillEmptyWarning"));
}

std::string_view UIPiggyBankBuy::AbandonKey() const
{
    return Bank().CurrentLevel() > 0 ? "PiggyBankDowngrade" : PiggyBankOffer::AbandonKey();
}
