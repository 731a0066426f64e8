#pragma once

#include "ui/UIAgileObject.h"

enum class LayerType { Normal, PopUp };

// On the root of every window template: says on which layer the window lies and plays its animations for
// showing, hiding and staying:
//     "UIWindowAnimation": { "layerType": "PopUp", "UseDefaultAnimation": true }
class UIWindowAnimation final : public UIAgileObject {
public:
    enum class UIWindowAnimationType { Show, Hide, Idle, Click, Customer };

    LayerType GetLayerType() const { return layerType; }
    bool IsTestMode() const { return testMode; } // its object stays active while the window is hidden

    // The schema of the windows that have none of their own.
    static inline std::string DefaultAnimation;

    void Describe(Fields& field) override;

private:
    LayerType layerType = LayerType::Normal;
    bool testMode = false;
    bool useDefaultAnimation = false;
};
