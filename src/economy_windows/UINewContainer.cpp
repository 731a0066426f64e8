#include "economy_windows/UINewContainer.h"

#include "common_ui/NumberEffect.h"
#include "engine/text/Text.h"
#include "framework/LocalizationManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
constexpr float CountSeconds = 0.5f;

const char* ChancePart(const ProducerShare& share)
{
    return share.before < share.now ? "UpPart" : share.before > share.now ? "DownPart" : "NormalPart";
}
}

void UINewContainer::OnPreShow()
{
    isClicked = false;
    NameButton("UI_Btn_Upgrade");
    UINewContainerBase::OnPreShow();
}

void UINewContainer::NameButton(std::string_view key)
{
    UIWindow::Find<Text>("Label", UIWindow::Find<Node>("UpBtn"))
        ->SetValue(LocalizationManager::GetLocalizationStr(key));
}

void UINewContainer::FillSlot(const Slot& slot)
{
    UINewContainerBase::FillSlot(slot);
    const Ref<Node> part = slot.object->FindDeep(ChancePart(slot.share));
    part->SetActive(true);
    UIWindow::Find<Text>("Percent", part)->SetValue(fmt::format("{}", slot.share.before));
}

void UINewContainer::OnUpButton()
{
    bool isCounting = false;
    if (!isClicked)
        for (const Slot& slot : slots)
            isCounting |= CountUp(slot);
    isClicked = true;
    NameButton("UI_Btn_Great");
    if (!isCounting)
        CurrentUI().ClosePop();
}

// False when its chance has not changed.
bool UINewContainer::CountUp(const Slot& slot)
{
    if (slot.share.before == slot.share.now) {
        slot.object->FindDeep("UIEffect_new_idle")->SetActive(slot.IsNew());
        return false;
    }
    LockEvent();
    NumberEffect::DONumber(UIWindow::Find<Text>("Percent", slot.object->FindDeep(ChancePart(slot.share))),
        static_cast<float>(slot.share.now), CountSeconds,
        [this, self = shared_from_this()] { UnLockEvent(); });
    return true;
}
