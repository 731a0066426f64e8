#pragma once

#include "ui/UIAgileObject.h"

#include <vector>

struct UIWindowSchema;

enum class LayerType { Normal, PopUp };

// On the root of every window template: says on which layer the window lies and plays its animations for
// showing, hiding and staying, as a schema of the animation database tells. Most windows take one of the
// shared schemas:
//     "UIWindowAnimation": { "layerType": "PopUp", "UseDefaultAnimation": true }
//     "UIWindowAnimation": { "id": "UIScreen" }
class UIWindowAnimation final : public UIAgileObject {
public:
    enum class UIWindowAnimationType { Show, Hide, Idle, Click, Customer };

    LayerType GetLayerType() const { return layerType; }
    bool IsTestMode() const { return testMode; } // its object stays active while the window is hidden

    // The schema of the windows that use the default.
    static inline std::string DefaultAnimation;

    // Finds the animated parts of the window. Throws when two have the same id.
    void BindWindow();
    using UIAgileObject::Play;
    void Play(UIWindowAnimationType type);
    void SkipToEnd(); // of what Play has started
    // Everything with an end that Play has started is over, or there was nothing.
    Action OnWindowPlayOver;

    void Describe(Fields& field) override;

private:
    struct PartAgile {
        Ref<UIAgileObject> part;
        std::string agile;
    };
    // What each of Show, Hide and Idle plays, found at the first play.
    void FindAgiles();
    void StartPart(UIAgileObject& part, const std::string& agile);
    void OnPartOver(int play);

    LayerType layerType = LayerType::Normal;
    bool testMode = false;
    bool useDefaultAnimation = false;

    std::vector<Ref<UIAgileObject>> parts;
    std::vector<PartAgile> agiles[3];
    bool hasAgiles = false;
    int playNumber = 0;
    int playingCount = 0;
};

// Templates may carry it.
class UILayerCheck final : public Component { };
