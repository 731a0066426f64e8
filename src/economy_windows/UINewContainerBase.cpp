#include "economy_windows/UINewContainerBase.h"

#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/tools/FilledText.h"
#include "merging/MergeDataManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

void UINewContainerBase::SetData(int groupId, int mergeLevel)
{
    group = groupId;
    level = mergeLevel;
}

void UINewContainerBase::OnCreate()
{
    mainIcon = Find<Image>("ItemIcon");
    levelText = Find<Text>("LevelText");
    idleEffect = Find<Node>("UIEffect_container_Idle");
    rows = { Find<Node>("Hor_0"), Find<Node>("Hor_1") };
    AddClickEvent("UpBtn", [this] { OnUpButton(); });
}

void UINewContainerBase::OnPreShow()
{
    const std::vector<ProducerShare> shares = GetProducerShares(group, level);
    if (shares.empty())
        return;
    idleEffect->SetActive(false);
    AppExtensions::SetSprite(mainIcon, MergeDataManager::Instance()->GetItemIcon(group, level));
    levelText->SetValue(FilledText("UINewContainer_Level", level + 1));

    slots.clear();
    const int count = static_cast<int>(std::min<std::size_t>(shares.size(), RowLength * 2));
    const int inFirstRow = count <= RowLength ? count : count - count / 2;
    rows[1]->SetActive(count > RowLength);
    for (int i = 0; i < RowLength * 2; ++i) {
        const int row = i / RowLength, place = i % RowLength;
        const Ref<Node> object = rows[row]->FindPath(fmt::format("Item_{}", place));
        const bool isUsed = place < (row == 0 ? inFirstRow : count - inFirstRow);
        object->SetActive(isUsed);
        if (!isUsed)
            continue;
        slots.push_back({ object, shares[slots.size()] });
        FillSlot(slots.back());
    }
}

void UINewContainerBase::FillSlot(const Slot& slot)
{
    AppExtensions::SetSprite(
        slot.object->Get<Image>(), slot.IsNew() ? "c_newcontainer_inside" : "c_newcontainer_inside_0");
    AppExtensions::SetSprite(UIWindow::Find<Image>("Icon", slot.object),
        MergeDataManager::Instance()->GetItemIcon(slot.share.mergeId));
    slot.object->FindDeep("New")->SetActive(slot.IsNew());
    for (const char* part : { "UpPart", "DownPart", "NormalPart", "UIEffect_new_idle" })
        slot.object->FindDeep(part)->SetActive(false);
}

void UINewContainerBase::OnShowOver()
{
    idleEffect->SetActive(true);
}

void UINewContainerBase::OnPreHide()
{
    idleEffect->SetActive(false);
    for (const Slot& slot : slots)
        slot.object->FindDeep("UIEffect_new_idle")->SetActive(false);
}

void UINewContainerBase::OnUpButton()
{
    CurrentUI().ClosePop();
}
