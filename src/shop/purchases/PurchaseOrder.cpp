/*
 * Gives each order a random id and copies what the settings know of its product.
 */
#include "shop/purchases/PurchaseOrder.h"

#include "engine/core/Random.h"
#include "shop/CurrencyPriceConfig.h"

PurchaseOrder::PurchaseOrder()
{
    const std::uint64_t a = Random::Bits(), b = Random::Bits();
    // The layout of a random UUID: the fixed 4 is its version, and 0x8000 sets the variant, so
    // 0x1234 becomes 9234.
    orderId = fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:012x}", a >> 32, a >> 16 & 0xFFFF, a & 0xFFF,
        0x8000 | (b >> 48 & 0x3FFF), b & 0xFFFF'FFFF'FFFF);
}

PurchaseOrder::PurchaseOrder(const PurchaseSetting::PurchaseItem* product)
    : PurchaseOrder()
{
    if (!product)
        return;
    title = product->name;
    purchaseId = product->purchaseId;
    purchaseCode = product->code;
    price = product->price;
}

float PurchaseOrder::GetUSDPrice() const
{
    return CurrencyPriceConfig::GetRealUSDPrice(price);
}
