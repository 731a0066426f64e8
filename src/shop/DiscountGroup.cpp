/*
 * Switches a buy button between two nodes, one for the normal price and one for the discounted
 * price, according to GlobalVars::isDiscountUser. The texts and the switching are independent:
 * SetData writes both prices whichever node is showing, so a later change of the flag needs no new
 * texts. The component listens for that change only while it is enabled.
 */
#include "shop/DiscountGroup.h"

#include "engine/scene/Fields.h"
#include "engine/text/Text.h"
#include "framework/MessageCenter.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shell/MessageName.h"
#include "shop/DiscountSettingData.h"
#include "shop/purchases/PurchaseManager.h"

void DiscountGroup::Describe(Fields& field)
{
    field("NormalObj", NormalObj);
    field("DiscountObj", DiscountObj);
    field("textNormal", textNormal);
    field("textDiscount", textDiscount);
}

void DiscountGroup::SetData(const std::string& normal, const std::string& discount)
{
    if (textNormal)
        textNormal->SetValue(normal);
    if (textDiscount)
        textDiscount->SetValue(discount);
}

// When the product has no cheaper variant, DiscountSettingData falls back to the product itself
// and both texts come out the same.
void DiscountGroup::SetProduct(int purchaseCode)
{
    SetData(QuillvanePlugin::purchase.GetStorePurchaseString(purchaseCode),
        DiscountSettingData::GetStorePurchaseString(purchaseCode));
}

void DiscountGroup::OnEnable()
{
    MessageCenter::AddListener(MessageName::ON_DISCOUNT_CHANGE, Action(this, &DiscountGroup::Refresh));
    // A change sent while the component was disabled did not reach it, so the nodes are brought up
    // to date here.
    Refresh();
}

void DiscountGroup::OnDisable()
{
    // Names the same message, object and method as OnEnable, so that this removes the listener
    // added there.
    MessageCenter::RemoveListener(MessageName::ON_DISCOUNT_CHANGE, Action(this, &DiscountGroup::Refresh));
}

void DiscountGroup::Refresh()
{
    if (NormalObj)
        NormalObj->SetActive(!GlobalVars::isDiscountUser);
    if (DiscountObj)
        DiscountObj->SetActive(GlobalVars::isDiscountUser);
}
