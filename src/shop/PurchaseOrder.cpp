#include "shop/PurchaseOrder.h"

PurchaseOrder::PurchaseOrder() = default;

float PurchaseOrder::GetUSDPrice() const
{
    return price;
}
