#pragma once

#include "engine/scene/Node.h"
#include "events/balloon/HotAirBalloonManager.h"

#include <array>

class Image;

// The balloon on the screen: a basket to tap, and three small balloons to pop.
class HotAirBalloonManager::BalloonObject {
public:
    bool IsPlaying() const { return playing && obj; } // it goes with the board's windows

    void Start(std::vector<int> items);
    void OnClick() const; // shows what it brings
    void SetPos(Vec3 position);
    Vec3 GetPos() const;
    void Hide(); // it waits
    void Show();
    void Vanish();

private:
    static constexpr int SmallBalloons = 3;

    void Create();
    void ShowItems() const;
    void OnClickBalloon();
    void PlayExplosion(int index);

    std::vector<int> id; // of the items
    int balloonCount = 0; // small ones that are left
    bool playing = false;

    Ref<Node> obj, aniTrans;
    Ref<Image> item; // alone, or
    std::array<Ref<Image>, 2> itemGroup;
    std::array<Ref<Image>, SmallBalloons> balloonImgs;
    std::array<Ref<Node>, SmallBalloons> effectTarget;
};
