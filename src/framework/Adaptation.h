#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

class Camera;
class Node;
class SpriteRenderer;
class UIRoot;

// Fits its object to the screen, when it is made and whenever the screen changes.
class AdaptationBase : public Component {
public:
    void OnCreate() final;
    void OnDestroy() final;

protected:
    virtual void DoAwake() { } // takes the parts of the object that it needs
    virtual void DoDestroy() { }
    virtual void OnScreenChange() = 0;
};

// A camera that shows the whole design, more of it on other screens.
class AdaptationCamera : public AdaptationBase {
public:
    void OnEnable() override;

protected:
    void DoAwake() override;
    void OnScreenChange() override;

private:
    Ref<Camera> camera;
};

// Widgets that keep the design's width on tall screens and its height on wide ones.
class AdaptationCanvas : public AdaptationBase {
protected:
    void DoAwake() override;
    void OnScreenChange() override;

private:
    Ref<UIRoot> canvas;
};

// A panel that keeps clear of the notch.
class AdaptationFringe : public AdaptationBase {
public:
    enum class Side { Both, OnlyFringe };

    void OnUpdate() override;
    void Describe(Fields& field) override;

protected:
    void OnScreenChange() override;

private:
    Side side = Side::Both;
    float offset = 0; // how far it may reach into the notch
    bool needFixedPosition = false;
};

// A window whose lower edge keeps clear of the bar with which the system's gestures begin.
class AdaptationFoot : public AdaptationBase {
public:
    void Describe(Fields& field) override;

protected:
    void OnScreenChange() override;

private:
    float offset = 0; // how far it may reach into that bar
};

// Something that keeps its size between two shapes of the screen, and shrinks or grows with it beyond them.
class AdaptationScale : public AdaptationBase {
public:
    void SetDefaultScale(float x, float y, float z);
    void Describe(Fields& field) override;

protected:
    void DoAwake() override;
    void OnScreenChange() override;

private:
    float maxAspect = 1, minAspect = 0;
    Vec3 defaultScale = OneVec;
};

// A rectangle scaled so that it covers another one.
class AdaptationScaleToFill : public AdaptationBase {
public:
    void OnEnable() override;
    void Describe(Fields& field) override;

protected:
    void OnScreenChange() override;

private:
    Ref<Node> canvas;
};

// A background picture scaled so that it covers the screen. What is too much goes at all sides; but a sliced
// one that stretches shows its top and its bottom on any screen.
class AdaptationSpriteBG : public AdaptationBase {
public:
    void Describe(Fields& field) override;
    void RefreshAdaptation() { OnScreenChange(); } // after its sprite has changed

protected:
    void DoAwake() override;
    void OnScreenChange() override;

private:
    void Stretch() const;

    Ref<SpriteRenderer> spriteRenderer;
    bool stretches = false;
};
