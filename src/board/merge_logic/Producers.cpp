/*
 * Lets a tapped producer give an item in exchange for energy. ContainerProduce checks charge,
 * energy and space in turn, and changes nothing until these have passed. After that the producer
 * either rests or explodes, and the energy spent drives the magic hats on the board. Items thrown
 * out by explosions and hats go through PlaceOrQueue, so a full board sends them to the reward
 * queue.
 */
#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board/PlayerPurse.h"
#include "economy/HeartManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"

#include <algorithm>

using OverType = MergeData::ContainerItem::OverType;

static int OneLevelMore(int mergeId)
{
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    // The id after this one is the next level of the same chain, which holds only below the
    // chain's highest level.
    return MergeDataManager::Instance()->GetGroupMaxLevel(group) > level ? mergeId + 1 : mergeId;
}

bool MergeLogic::ContainerProduce(Position cell)
{
    const ItemPtr producer = ChargedProducer(cell);
    if (!producer)
        return false;
    const auto& config
        = *MergeDataManager::Instance()->GetContainerConfig(producer->groupId, producer->mergeLevel);
    const bool isBoosted = IsBoosted(*producer);
    const int cost = config.energy * (isBoosted ? 2 : 1);
    // The player needs at least 1 energy, or 2 when boosted, even for a producer that costs
    // nothing; the cost itself stays 0.
    if (!HeartManager::CanUseHeart(std::max(cost, isBoosted ? 2 : 1))) {
        RefuseForEnergy();
        return false;
    }
    const Position free = GetNearestEmptyPos(cell);
    if (!free.IsAvailable()) {
        if (config.overType != OverType::Explode) {
            RefuseForSpace(cell);
            return false;
        }
        // Without a free cell an exploding producer still works, but at the plain cost, since its
        // contents are thrown out without the boost's extra level.
        HeartManager::UseHeart("MainGame", config.energy, true);
        Explode(cell, *producer, config);
        return true;
    }

    const int product = producer->TakeProduct();
    const int given = isBoosted ? OneLevelMore(product) : product;
    Give(cell, free, given);
    // Asked after TakeProduct, so it is the last charge that sets off the explosion.
    if (config.overType == OverType::Explode && !producer->HasCharge())
        Explode(cell, *producer, config);
    else
        Rest(cell, *producer, config);

    HeartManager::UseHeart("MainGame", cost, true);
    // The hats get the item as given, a boosted level included.
    ProcessMagicHat(cost, ItemGroup::Of(given), ItemGroup::LevelOf(given));
    if (IsBoosterAvaliable() && GameUtils::IsBaseContainer(producer->groupId))
        QuillvanePlugin::GA.LogEvent(isBoosted ? "BoostHeart" : "NormalHeart", cost);
    return true;
}

// Throws out the whole product list; what finds no cell goes to the reward queue.
void MergeLogic::Explode(Position cell, const Item& producer, const MergeData::ContainerItem& config)
{
    for (const MergeData::ProductItem& product : config.products)
        for (int i = 0; i < product.value; ++i)
            ThrowOut(cell, product.mergeId);
    // The producer keeps its cell until its contents have landed, so none of them can take its
    // place. The caller's pointer keeps the item alive for the effect that follows.
    RemoveMergeItem(cell);
    PlayBreak(cell, producer);
}

void MergeLogic::ThrowOut(Position from, int mergeId)
{
    if (const Position to = PlaceOrQueue(from, mergeId); to.IsAvailable())
        mergeView->RefreshProduce(from, to, nullptr);
}

void MergeLogic::ProcessMagicHat(int cost, int group, int level)
{
    constexpr int EnergyForCopy = 6;
    for (const Position cell : BoardCells) {
        const ItemPtr hat = GetAreaItem(cell);
        if (!hat || hat->boosterItemTime < 1)
            continue;
        // Progress is made one energy at a time, so that a high cost can pass the mark midway and
        // carry on. From a progress of 4, a cost of 3 goes to 5, then 6 with a copy and a reset to
        // 0, then 1.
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

void MergeLogic::OnUsedUp(const Item& item)
{
    PlayerPurse::ReportUsedUp(item);
}

void MergeLogic::Credit(const MergeData::CollectItem& resource, const Item& item, Position cell)
{
    const auto shownAs = PlayerPurse::Credit(resource, item.mergeLevel);
    if (!shownAs) // nothing flies to the bar, which would forget the item then
        return SetSelectPos(Position::UnAvailablePos);
    // The type is captured by value, so the callback does not depend on the resource reference.
    mergeView->PlayCollectResEffect(cell, *shownAs, resource.count, [this, type = resource.type] {
        if (type == MergeData::CollectType::Star)
            mergeScreen->RefreshBuildBtn();
        if (mergeScreen->GetFtueStep() == MergeScreen::FtueStep::WaitingDoubleClickItem)
            mergeScreen->OnFtueStepDone();
    });
}
