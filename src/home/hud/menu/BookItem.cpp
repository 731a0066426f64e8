#include "home/hud/menu/BookItem.h"

#include "board/MergeLogic.h"
#include "economy/GameRewardManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/animation/Clip.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AnimationExtensions.h"
#include "framework/AppExtensions.h"
#include "home/HudManager.h"
#include "merging/MergeDataManager.h"
#include "shell/Edition.h"
#include "shell/ModuleSwitch.h"
#include "ui/UIWindowManager.h"

#include <fmt/format.h>

namespace {
constexpr Color GreyPicture { 0.7f, 0.7f, 0.7f, 0.65f };
constexpr int ItemsInLine = 4;
constexpr int Diamonds = 1; // in a box
}

BookItem::BookItem(Node& newPlace, int newGroup, int newLevel)
    : place(&newPlace)
    , group(newGroup)
    , level(newLevel)
{
}

std::string BookItem::Name() const
{
    return fmt::format("Item{}", MergeDataManager::GetMergeId(group, level));
}

void BookItem::Show() const
{
    place->SetName(Name());
    const int state = MergeLogic::Instance()->GetUserMergedInfo(group, level);
    const bool isBox = state == BookState::Merged && ModuleSwitch::Instance->ManualReward.IsActive();
    const bool isLast = level == MergeDataManager::Instance()->GetGroupMaxLevel(group);
    Ref<Node>(place->FindDeep("ImageArrow"))->SetActive(!isLast && level % ItemsInLine != ItemsInLine - 1);
    Ref<Node>(place->FindDeep("ButtonReward"))->SetActive(isBox);
    Ref<Node>(place->FindDeep("ImageIcon"))->SetActive(!isBox);
    if (isBox)
        ShowBox();
    else
        ShowPicture(state);
}

// All boxes move in step.
void BookItem::ShowBox() const
{
    Button* button = AppExtensions::FindComponent<Button>(place, "ButtonReward");
    button->clicked.Clear();
    HudManager::AddClickEvent(button, [item = *this] { item.ClaimReward(); });
    const auto box = button->GetNode().Get<ClipPlayer>();
    AnimationExtensions::ResetAnimation(box, "Ani_ItemClaimBox_Open");
    box->Play("Ani_ItemClaimBox");
    AnimationExtensions::SyncPlayTime(box);
}

void BookItem::ShowPicture(int state) const
{
    Image* icon = AppExtensions::FindComponent<Image>(place, "ImageIcon");
    AppExtensions::SetSprite(icon,
        state == BookState::NeverMet ? "c_lock_1" : MergeDataManager::Instance()->GetItemIcon(group, level));
    icon->SetColor(state == BookState::Seen ? GreyPicture : Color {});
    if (Edition::MarksUnmetItems())
        AppExtensions::SetSprite(AppExtensions::FindComponent<Image>(place, "ImageBg"),
            state == BookState::NeverMet ? "c_menupock" : "c_upgrade_bg");
}

// The diamond is the player's before it flies.
void BookItem::ClaimReward() const
{
    if (MergeLogic::Instance()->GetUserMergedInfo(group, level) != BookState::Merged)
        return;
    MergeLogic::Instance()->SetUserMergedInfo(group, level, BookState::Claimed);
    GameRewardManager::Instance()->AppendMoney(Diamonds, "AtlasReward").Finished();
    const auto box = Ref<Node>(place->FindDeep("ButtonReward"))->Get<ClipPlayer>();
    AnimationExtensions::CustomPlay(box, "Ani_ItemClaimBox_Open")
        .OnComplete([item = *this] {
            UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
                item.place, MergeReward::RewardType::Diamond, Diamonds);
            if (item.place->Name() == item.Name())
                item.Show();
        })
        .Start();
}
