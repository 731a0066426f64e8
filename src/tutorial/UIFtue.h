#pragma once

#include "tutorial/FtueHighlights.h"
#include "ui/UIWindow.h"

#include <functional>
#include <optional>

class Image;
class Text;

// What a lesson shows over everything else: a mask with what matters lifted above it, a pointing finger, and
// a neighbour who says a few words.
class UIFtue final : public UIWindow {
public:
    enum class DialogAnchor { Center, Top, TopLeft, TopRight, Bottom, BottomLeft, BottomRight, Left, Right };

    static UIFtue& Get();

    // --- Masks ---
    void ShowFtueMask(); // over the whole screen
    void ShowBoardMask(); // over all but the board, whose own mask covers its cells
    void HideFtueMask(); // and all that is lifted

    // Each call takes the place of the one before.
    void RefreshHighLightGameItems(const std::vector<Position>& cells);
    void RefreshHighLightUIItem(const std::vector<std::string>& paths);
    Node* FindObject(const std::string& path) const { return highlights->Find(path); }
    // The lesson about the bag: lifts the bag button and an item, which it answers, and shows the way.
    Position RefreshHighLightBagFtueObject();

    // --- The finger repeats its gesture until it is hidden ---
    void PlayDragFinger(Position from, Position to);
    void PlayClickFinger(Position cell, bool isDouble);
    void PlayClickFinger(const Node& target, Vec2 offset, bool isDouble);
    void HideFinger();

    // --- Words ---
    void ShowDialog(std::string_view key, std::string_view speaker, DialogAnchor anchor, Vec2 offset);
    void ShowContinue(bool show) { tapToContinue->SetActive(show); } // for a dialog that any tap ends
    void HideDialog();

private:
    using Gesture = std::function<void(Action onComplete)>;

    // A part that comes and goes with an animation.
    struct Fading {
        const char *showing, *hiding;
        Ref<Node> node;
        bool isShown = false;
        void Show(bool show);
    };

    void OnCreate() override;
    void OnUpdate() override;

    float EdgeOfBoard(float height) const;
    static void Tap(Vec3 place, bool isDouble, Action onComplete);
    void Repeat(Gesture newGesture);

    Fading maskArea { "Dialog_MaskShow", "Dialog_MaskHide" };
    Fading maskAll { "Dialog_MaskShow", "Dialog_MaskHide" };
    Ref<Node> above, below; // the parts of the first one, around the board
    Fading dialog { "ShowFTUE", "HideFTUE" };
    Ref<Text> content;
    Ref<Image> speakerPicture;
    Ref<Node> tapToContinue;
    std::optional<FtueHighlights> highlights;
    Gesture gesture;
    bool isPointing = false;
};
