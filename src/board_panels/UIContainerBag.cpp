#include "board_panels/UIContainerBag.h"

#include "board/MergeLogic.h"
#include "board_panels/UIContainerBagInfo.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "merging/MergeDataManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

// A producer in the basket.
class UIContainerBag::ContainerObject {
public:
    ContainerObject(UIContainerBag& window, Node* cell, int index);

    void Hide() { trans->SetActive(false); }
    void Show(const UserMergeData::MergeItem& producer, bool isSelected);

private:
    Ref<Node> trans, cdTrans, addTrans;
    Ref<Image> bg, icon;
    Ref<Text> addText;
};

UIContainerBag::ContainerObject::ContainerObject(UIContainerBag& window, Node* cell, int index)
    : trans(cell)
    , cdTrans(Find<Node>("Clock", cell))
    , addTrans(Find<Node>("AddItemBg", cell))
    , bg(cell->Get<Image>())
    , icon(Find<Image>("ContainerIcon", cell))
    , addText(AppExtensions::FindComponent<Text>(addTrans))
{
    window.AddClickEvent(icon->GetNode().Get<Button>(), [&window, index] { window.SelectBasketItem(index); });
    window.AddClickEvent(Find<Button>("OutBtn", cell), [&window, index] { window.PopOutBasketItem(index); });
}

void UIContainerBag::ContainerObject::Show(const UserMergeData::MergeItem& producer, bool isSelected)
{
    const auto& items = *MergeDataManager::Instance();
    const bool gives = items.GetContainerConfig(producer.groupId, producer.mergeLevel);
    const bool hasRefills = gives && !producer.refillProducts.empty();
    const bool isEmpty = gives && !producer.HasCharge();
    trans->SetActive(true);
    AppExtensions::SetSprite(bg, isSelected ? "c_board_green" : "c_starexchange_inside");
    AppExtensions::SetSprite(icon, items.GetItemIcon(producer.Id()));
    icon->SetGrey(isEmpty);
    cdTrans->SetActive(isEmpty);
    addTrans->SetActive(hasRefills);
    addText->SetValue(fmt::format("{}", producer.refillProducts.size()));
}

UIContainerBag::UIContainerBag() = default;
UIContainerBag::~UIContainerBag() = default;

void UIContainerBag::PopWindow(const UserMergeData::ContainerBag& bag)
{
    CurrentUI().Get<UIContainerBag>().bagGroupId = bag.bagGroupId;
    CurrentUI().Pop<UIContainerBag>();
}

void UIContainerBag::OnCreate()
{
    defaultObj = Find<Node>("ContainerObject");
    defaultObj->SetActive(false);
    AddClickEvent("InfoBtn", [] { CurrentUI().PopSub<UIContainerBagInfo>(); });
}

void UIContainerBag::OnPreShow()
{
    if (const auto* group = MergeDataManager::Instance()->GetMergeGroup(bagGroupId))
        Find<Text>("Title")->SetValue(LocalizationManager::GetLocalizationStr(group->name));
    Refresh();
}

UserMergeData::ContainerBag* UIContainerBag::CurBag() const
{
    return MergeLogic::Instance()->userMergeData->GetContainerBag(bagGroupId);
}

void UIContainerBag::Refresh()
{
    const auto* bag = CurBag();
    if (!bag)
        return;
    const auto& producers = bag->mergeItemList;
    while (containerObjects.size() < producers.size())
        containerObjects.push_back(std::make_unique<ContainerObject>(
            *this, defaultObj->CopyTo(defaultObj->Parent()), static_cast<int>(containerObjects.size())));
    for (std::size_t i = 0; i < containerObjects.size(); ++i)
        if (i < producers.size())
            containerObjects[i]->Show(*producers[i], static_cast<int>(i) == bag->curSelectIndex);
        else
            containerObjects[i]->Hide();
}

void UIContainerBag::SelectBasketItem(int index)
{
    MergeLogic::Instance()->SelectBasketItem(bagGroupId, index);
    Refresh();
}

void UIContainerBag::PopOutBasketItem(int index)
{
    MergeLogic::Instance()->PopOutBasketItem(bagGroupId, index);
    Refresh();
}
