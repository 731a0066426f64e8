#include "board/GameUtils.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "framework/CloudFlag.h"
#include "framework/GameAudioManager.h"
#include "framework/GameDebug.h"
#include "sdk/QuillvanePlugin.h"

#include <algorithm>

using OverType = MergeData::ContainerItem::OverType;

float MergeLogic::GetProduceCountTime()
{
    const float factor = static_cast<float>(CloudFlag::GetInt("ProduceCountTime", 100)) / 100;
    GameDebug::Log("ProduceTime", "ProduceTime:{}", factor);
    return factor;
}

// The producer that a tap on a cell reaches: in a basket, the one that it shows.
MergeLogic::ItemPtr MergeLogic::TappedProducer(Position cell) const
{
    const ItemPtr item = GetMergeItem(cell);
    if (!item || !item->IsFree() || item->IsRunningBubble())
        return nullptr;
    if (item->GetMergeItemType() == UserMergeData::MergeItemType::ContainerBag)
        if (auto* basket = userMergeData->GetContainerBag(item->containerBagGroupId))
            return basket->GetItem();
    return item;
}

bool MergeLogic::ContainerProduce(Position cell)
{
    const ItemPtr producer = TappedProducer(cell);
    const auto* config = producer
        ? MergeDataManager::Instance()->GetContainerConfig(producer->groupId, producer->mergeLevel)
        : nullptr;
    if (!config)
        return false;
    if (!producer->HasCharge()) {
        if (!producer->containerCdPart.empty())
            mergeView->ShowBlockTips("tip_outofcharge", cell, "ContainerNotGenerate", "sound_genfail");
        return false;
    }

    const bool isBoosted = isBoosterMode && GameUtils::IsBaseContainer(producer->groupId);
    const int cost = config->energy * (isBoosted ? 2 : 1);
    if (!HeartManager::CanUseHeart(std::max(cost, isBoosted ? 2 : 1))) {
        RefuseForEnergy();
        return false;
    }
    const Position free = GetNearestEmptyPos(cell);
    if (!free.IsAvailable()) {
        if (config->overType != OverType::Explode) {
            RefuseForSpace(cell);
            return false;
        }
        HeartManager::UseHeart("MainGame", config->energy, true);
        Explode(cell, *producer, *config);
        return true;
    }

    const int given = Boosted(producer->TakeProduct(), isBoosted);
    const auto [group, level] = MergeDataManager::ParseMergeId(given);
    AddMergeItem(free, group, level, isBagOpen);
    const ItemPtr made = GetMergeItem(free);
    mergeView->RefreshProduce(cell, free, [this, cell] { PassTapToFtue(cell); });
    if (config->overType == OverType::CD)
        producer->QueueCoolDowns(*config);
    if (!producer->HasCharge())
        OnContainerUsedUp(cell, *producer, *config);

    HeartManager::UseHeart("MainGame", cost, true);
    ProcessMagicHat(cost, group, level);
    if (IsBoosterAvaliable() && GameUtils::IsBaseContainer(producer->groupId))
        QuillvanePlugin::GA.LogEvent(isBoosted ? "BoostHeart" : "NormalHeart", cost);
    produced(*made, free);
    return true;
}

int MergeLogic::Boosted(int mergeId, bool isBoosted)
{
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    const bool hasNextLevel = MergeDataManager::Instance()->GetGroupMaxLevel(group) > level;
    return isBoosted && hasNextLevel ? mergeId + 1 : mergeId;
}

void MergeLogic::RefuseForEnergy()
{
    SetSelectPos(Position::UnAvailablePos, true);
    touchBeginPos.MakeItUnAvailable();
    mergeScreen->PopGetMoreHeart();
}

void MergeLogic::RefuseForSpace(Position cell)
{
    mergeView->ShowBlockTips("tip_boardisfull", cell, "ContainerNotGenerate", "sound_genfail");
    mergeView->OnAreaFull();
}

// A tutorial may have waited for what came out of this cell.
void MergeLogic::PassTapToFtue(Position cell)
{
    if (mergeScreen->GetFtueStep() == MergeScreen::FtueStep::WaitingDoubleClickItem
        && mergeScreen->CanFtueTouch(cell))
        mergeScreen->OnFtueStepDone();
}

void MergeLogic::OnContainerUsedUp(
    Position cell, const Item& producer, const MergeData::ContainerItem& config)
{
    switch (config.overType) {
    case OverType::BecomeNew:
        SetMergeItem(cell, config.overItem.mergeId / 100, config.overItem.mergeId % 100);
        PlayBreak(cell, producer);
        break;
    case OverType::Destory:
        RemoveMergeItem(cell);
        PlayBreak(cell, producer);
        break;
    case OverType::Explode:
        Explode(cell, producer, config);
        break;
    case OverType::CD: {
        if (IsSelectPos(cell))
            mergeScreen->ShowInItemBar(cell);
        const std::string name = MergeDataManager::Instance()->GetItemNickName(producer.groupId);
        QuillvanePlugin::GA.LogEvent("ContainerCD:" + name);
        QuillvanePlugin::Firebase.LogEvent("ContainerCD_" + name);
        mergeView->PlayContainerCdStart(cell);
        break;
    }
    }
}

// Throws out the whole product list; what finds no cell goes to the reward queue.
void MergeLogic::Explode(Position cell, const Item& producer, const MergeData::ContainerItem& config)
{
    for (const MergeData::ProductItem& product : config.products)
        for (int i = 0; i < product.value; ++i)
            ThrowOut(cell, product.mergeId);
    RemoveMergeItem(cell);
    PlayBreak(cell, producer);
}

void MergeLogic::ThrowOut(Position from, int mergeId)
{
    if (const Position to = PlaceOrQueue(from, mergeId); to.IsAvailable())
        mergeView->RefreshProduce(from, to, nullptr);
}

// What was in the cell broke.
void MergeLogic::PlayBreak(Position cell, const Item& broken)
{
    mergeView->PlayEffect(
        "Effect_" + MergeDataManager::Instance()->GetItemIcon(broken.Id()), cell, OneVec, 0);
    mergeView->RefreshItem(cell);
    const std::string sound = GameUtils::GetExplodeSound(broken.groupId, broken.mergeLevel);
    if (!sound.empty())
        GameAudioManager::PlaySound(sound);
}

void MergeLogic::ProcessMagicHat(int cost, int group, int level)
{
    constexpr int EnergyForCopy = 6;
    for (const Position cell : BoardCells) {
        const ItemPtr hat = GetAreaItem(cell);
        if (!hat || hat->boosterItemTime < 1)
            continue;
        for (int i = 0; i < cost; ++i) {
            const bool copies = ++hat->boosterProgress >= EnergyForCopy;
            if (copies) {
                hat->boosterProgress = 0;
                ThrowOut(cell, MergeDataManager::GetMergeId(group, level));
            }
            mergeView->RefreshItem(cell);
            if (copies)
                mergeView->PlayEffect("Effect_MagicHatGlow", cell, OneVec, 0);
            mergeView->PlayBlockAnimation(cell, copies ? "Ani_Magichat_jump" : "Ani_Magichat_shake");
        }
    }
}
