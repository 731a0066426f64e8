#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"

static constexpr Ticks TicksPerMinute = 60 * TicksPerSecond;

void MergeBoard::SkipCd(int price)
{
    const ItemPtr producer = IsCovered() ? nullptr : ProducerAt(selectPos); // elsewhere it rests to the end
    const auto* config = producer
        ? MergeDataManager::Instance()->GetContainerConfig(producer->groupId, producer->mergeLevel)
        : nullptr;
    if (!config)
        return;
    const bool isAuto = producer->autoContainerCd > 0;
    if (!isAuto && producer->containerCdPart.empty())
        return;
    if (isAuto) {
        const int perItem = config->autoCdPrice / std::max(config->autoTimes, 1);
        price = (config->autoTimes - producer->autoContainerTimes) * perItem;
        if (!Pay(price, Payment::SkipAutoCd))
            return;
        producer->autoContainerCd = 0;
        producer->autoContainerTimes = config->autoTimes;
    } else {
        if (!Pay(price, Payment::SkipCd))
            return;
        const Ticks skipped = producer->containerCdPart.front() - Clock::UtcNow();
        producer->containerCdPart.erase(producer->containerCdPart.begin());
        for (Ticks& end : producer->containerCdPart)
            end -= skipped;
        producer->FillContainerByPart(1);
    }
    view.PlayContainerCdEnd(selectPos);
}

void MergeBoard::ReduceCd(int minutes)
{
    const ItemPtr producer = IsCovered() ? nullptr : ProducerAt(selectPos);
    if (!producer || producer->containerCdPart.empty())
        return;
    const Ticks reduced = minutes * TicksPerMinute;
    if (producer->containerCdPart.front() - Clock::UtcNow() <= reduced) {
        SkipCd(0);
        return;
    }
    for (Ticks& end : producer->containerCdPart)
        end -= reduced;
}

void MergeBoard::ReduceGiftTime(int minutes)
{
    const ItemPtr gift = GetMergeItem(selectPos);
    if (!gift || gift->giftCd <= 0)
        return;
    if (gift->giftCd - Clock::UtcNow() <= minutes * TicksPerMinute)
        OpenGiftNow(0);
    else
        gift->giftCd -= minutes * TicksPerMinute;
}
