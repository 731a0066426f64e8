#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/scene/Node.h"
#include "merging/BoardItem.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>

class AlphaGroup;
class ClipPlayer;
class EffectBase;
class GreySpriteGroup;
class MergeBoard;
class SortingGroup;
class SpriteRenderer;
class Text;
class UIAgileObject;

// The item in a cell as the player sees it: its picture with all that tells its state, its moves and its
// animations. It never changes the game. It is defined by duty in merging/view/block_view/.
// Its place is the cell's centre in the space of its parent, where 1 is a unit of the board.
class BlockView final : public Object {
public:
    using ItemPtr = BoardItemPtr;

    // Blocks in front of others. What the tutorial has lifted stays there until it lets go of it.
    enum class BlockOrder : int { Low = 1, Normal = 10, Medium = 50, High = 100, FTUE = 200 };
    // What an item is good for now.
    enum class BgColor {
        None,
        Orange, // a basket for it is on the board, or for a basket, something to put in
        Green, // an order can be handed in with it
        Pink, // drops items by itself
        Blue // frees a weakly locked one
    };

    BlockView(const MergeBoard& itsBoard, Node* parent);
    ~BlockView() override;

    // --- Its cell ---
    void SetItem(ItemPtr newItem) { mergeItem = std::move(newItem); }
    const ItemPtr& Item() const { return mergeItem; }
    Node& GetNode() const { return *transform; }
    void Enable(Node* parent);
    void Disable(); // free for another cell; whatever it still does ends at once
    void SetPosition(Vec3 place);

    // --- Looks (Drawing.cpp, Badges.cpp). `beforeBooster` shows the level below. ---
    void Refresh(bool beforeBooster = false);
    void Reset(); // without anything that moves or shines
    void RefreshBg();
    void RefreshItem(bool beforeBooster);
    void Update(Ticks remaining, Ticks autoRemaining); // of its timer, and until its automatic stock is full
    void SetAlpha(float alpha); // until it is free
    static std::string_view GetBgImgString(BgColor color);
    BgColor CurrentColor() const { return currentColor; }

    // --- Order ---
    void SetLayer(Layer layer);
    void SetSortingOrder(BlockOrder order, bool endFtue = false);
    void SetEffectOrder(BlockOrder order, bool endFtue = false);
    BlockOrder GetSortingOrder() const;

    // --- Moves (Moves.cpp) ---
    void MoveTo(Vec3 place, Action onFinish);
    // Out of a producer, between two points of the world. `onFirstFinish` runs just before it lands.
    void MoveFromTo(Vec3 from, Vec3 to, Action onFinish = nullptr, Action onFirstFinish = nullptr,
        std::string_view trailName = {});
    void MoveByTouch(Vec3 place); // in the player's hand
    bool IsMoving() const { return isHeld || isFlying; }

    // --- Animations (Animations.cpp). Callbacks run once, however it ends. ---
    void PlayMergeSuccess(const std::string& effectName);
    void PlayContainerCdEnd();
    void PlayContainerCdStart();
    void PlayGiftOpenEnd();
    void PlayHelp(Vec3 from, Vec3 to, Action onComplete); // leans towards a point of the world
    void PlayHelpContainer(bool loop);
    void PlayChangeContainerBagItem();
    void PlayAnimation(std::string_view clip);
    void PlayIdleAnimation();
    // A producer that has something to give draws attention; a basket without one asks for it.
    void PlayContainerIdle(const ItemPtr& producing);
    void PlayClickAnimation();
    void StopAgile();

    // --- Effects (Effects.cpp). It has one at a time, besides those that show a state. ---
    void PlayEffect(const std::string& name, bool isParticle, Action onComplete = nullptr);
    void StopEffect();
    // One that runs out by itself; then the block is among the others again.
    void PlayLandingEffect(const std::string& name, std::string_view sound = {});

    bool IsPlayingEffect() const { return effect != nullptr; }
    bool IsPlayingAnimation() const;
    bool IsVisible() const;
    bool NeedsContainerIdle() const { return needPlayContainerIdle; } // takes part in the producers' sparkle

private:
    using EffectPtr = std::shared_ptr<EffectBase>;
    // Shows how much of a wait is left.
    struct Dial {
        SpriteRenderer* bg;
        SpriteRenderer* icon;
        Node* arrow;
        void Turn(double share) const;
    };

    template <class T> T* Find(std::string_view part) const;
    Dial FindDial(std::string_view bg, std::string_view icon, std::string_view arrow) const;
    void FindParts();

    BgColor ChooseBg();
    BgColor ChooseBasketBg();
    void SetBgColor(BgColor color);
    void ShowBg();
    void ShowWeakLock();
    void ShowIcon(int level);
    void HideBadges();
    void DrawFreeItem();
    void DrawCharge(const BoardItem& producer, GreySpriteGroup& picture);
    void DrawHat();
    void DrawBasket();
    void DrawWaitingReward();
    void DrawGift();
    void SetProgress(float share);
    void ResetBaseObject();
    void ReturnSpecialIcon();

    void PickUp();
    void PutDown();
    Tween Lift(float scale, Vec3 offset, float seconds);
    void Land(const std::string& effectName);

    template <class T> EffectPtr StartEffect(const std::string& name);
    void PlayIdleEffect(const std::string& name);
    static void End(EffectPtr& which);
    // An effect that ends with the block drawn anew, unless it shows another item by then.
    void PlayStateEffect(const std::string& name, void (BlockView::*andThen)());
    void RefreshAll() { Refresh(); }
    void ShowRecharged();
    void ShowOpened();
    void PopUp();

    const MergeBoard& board;
    Ref<Node> transform; // its parts live as long
    ItemPtr mergeItem;

    Node* effectParent = nullptr;
    AlphaGroup* alphaGroup = nullptr;
    SortingGroup* imgSortingGroup = nullptr;
    SortingGroup* effectSortingGroup = nullptr;
    ClipPlayer* animation = nullptr;
    UIAgileObject* agileObj = nullptr;
    Node* shadow = nullptr;
    SpriteRenderer *bg = nullptr, *icon = nullptr, *fg = nullptr, *energy = nullptr, *bubble = nullptr;
    Dial cd {}, autoCd {};
    Node *lockIcon = nullptr, *finishIcon = nullptr, *maxIcon = nullptr;
    Text* countdown = nullptr;
    Node* progressBg = nullptr;
    SpriteRenderer* progress = nullptr;
    Node *hatProgress = nullptr, *hatTimeBg = nullptr;
    std::array<Node*, 6> hatProgressItems {};
    Text* hatCountDown = nullptr;
    SpriteRenderer *basketFront = nullptr, *basketInside = nullptr, *basketArrow = nullptr,
                   *basketInsideAlpha = nullptr, *basketInsideSmall = nullptr, *basketIcon = nullptr;
    GreySpriteGroup *iconColors = nullptr, *basketInsideColors = nullptr;

    Ref<Node> specialIcon; // an animated picture in place of the icon while it is tapped
    std::string idleAnimName; // loops while nothing else plays
    bool needPlayContainerIdle = false;
    BgColor currentColor = BgColor::None;
    Vec2 progressSize; // of the full bar
    bool isHeld = false;
    bool isFlying = false;

    EffectPtr effect, idleEffect, weakLockEffect, trail;
};
