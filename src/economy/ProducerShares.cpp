#include "economy/ProducerShares.h"

#include "merging/MergeDataManager.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {
using Products = std::vector<MergeData::ProductItem>;

int PercentOf(const Products& products, int mergeId)
{
    const auto found = std::ranges::find(products, mergeId, &MergeData::ProductItem::mergeId);
    if (found == products.end())
        return 0;
    const double sum = std::accumulate(products.begin(), products.end(), 0.0,
        [](double weight, const MergeData::ProductItem& product) { return weight + product.value; });
    return sum > 0 ? static_cast<int>(std::ceil(found->value / sum * 100)) : 0;
}

// Rounding up leaves a little too much; the largest one can spare it.
void MakeWhole(std::vector<ProducerShare>& shares, int ProducerShare::*column)
{
    const auto largest = std::ranges::max_element(shares, {}, column);
    if (largest == shares.end() || (*largest).*column == 0)
        return;
    int sum = 0;
    for (const ProducerShare& share : shares)
        sum += share.*column;
    (*largest).*column += 100 - sum;
}
}

std::vector<ProducerShare> GetProducerShares(int group, int level)
{
    const auto* producer = MergeDataManager::Instance()->GetContainerConfig(group, level);
    if (!producer)
        return {};
    const auto* below = MergeDataManager::Instance()->GetContainerConfig(group, level - 1);
    std::vector<ProducerShare> shares;
    for (const MergeData::ProductItem& product : producer->products)
        shares.push_back({ product.mergeId, below ? PercentOf(below->products, product.mergeId) : 0,
            PercentOf(producer->products, product.mergeId) });
    MakeWhole(shares, &ProducerShare::before);
    MakeWhole(shares, &ProducerShare::now);
    return shares;
}
