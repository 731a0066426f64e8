#pragma once

#include "engine/scene/Component.h"

class Text;

// On a buy button: shows the normal price, or the lower one to players who have a discount. Whoever owns the
// button sets both.
class DiscountGroup final : public Component {
public:
    void SetData(const std::string& normal, const std::string& discount);
    // Both prices of a product, as the store writes them.
    void SetProduct(int purchaseCode);

    void Describe(Fields& field) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Refresh();

    Ref<Node> NormalObj, DiscountObj;
    Ref<Text> textNormal, textDiscount; // all four are optional
};
