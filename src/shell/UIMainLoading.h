#pragma once

#include "engine/scene/Component.h"

class Image;
class Node;

// The first picture that the game shows, with a bar that follows the loading. The login screen lies on it, so
// it stays until the home is there.
class UIMainLoading final : public Component {
public:
    static UIMainLoading* Instance() { return instance; }

    void SetProcess(float share); // fills the bar
    void ShowUpgradeTip(bool isShown); // tells how long the player waits for newer content
    void OnLoadComplete(); // makes room for the start button
    void Destory();

    void OnCreate() override;
    void Describe(Fields& field) override;

private:
    static inline Ref<UIMainLoading> instance;

    Ref<Image> progress;
    Ref<Node> progressBg, upgradeTip;
};
