#pragma once

#include "ui/BaseMode.h"

// Flies a picture or an object over everything else: from where one camera sees a place to where another
// does, such as from the board to a button.
class Mode1Agile final : public BaseMode {
public:
    // Which flights are in front of which.
    enum class AgileOrder { Low, Middle, Top, Max };

    // What flies: a picture, 100 being its natural size, or an object.
    Mode1Agile& Image(std::string_view spriteName, Vec2 size = {});
    Mode1Agile& Object(Node* object = nullptr);

    Mode1Agile& MoveFromTo(Vec3 from, Vec3 to) override;
    Mode1Agile& ThenMoveTo(Vec3 to) override;
    Mode1Agile& MoveTo(Vec2 to) override;
    Mode1Agile& RotateToPosition(Vec3 targetPos, Vec3 startRotateOffset = {}) override;
    Mode1Agile& Delay(float seconds) override; // the object is hidden until then
    // Screen points are in pixels from the lower left corner.
    Mode1Agile& MoveFromToByScreen(Vec2 from, Vec2 to);
    Mode1Agile& ThenMoveToByScreen(Vec2 to);

    Mode1Agile& ChangeAgile(std::string_view agile);
    Mode1Agile& Order(AgileOrder newOrder);
    using BaseMode::Depth;
    Mode1Agile& Depth(Node* newParent, int depth); // flies below another parent
    Mode1Agile& SetStartPos(Vec3 world);
    Mode1Agile& SetStartLocalPos(Vec3 offset);
    Mode1Agile& SetStartScale(Vec3 scale);
    Mode1Agile& SetStartRotate(Vec3 eulerAngles);

    // A flight that rides on this one; what the next Merge adds rides on it in turn.
    Mode1Agile& Merge(Mode1Agile& flight);
    Mode1Agile& Merge(std::string_view agile, std::string_view spriteName = {}, Vec2 size = {});
    // One more beside the last one.
    Mode1Agile& MergeBrother(Mode1Agile& flight);
    Mode1Agile& MergeBrother(std::string_view agile, std::string_view spriteName = {}, Vec2 size = {});

private:
    void Prepare(std::string_view newAgileName) override;
    UIAgileObject* GetAgile() override;
    void OnPlay(UIAgileObject& holder) override;
    void OnRelease() override;

    void SetOrder(UIAgileObject& holder);
    void ShowImage(Node& holder) const;
    void TakeObject(Node& holder) const;
    void Place(Node& holder) const;
    void PlayRiders(Node& holder) const;

    enum class Cargo { None, Image, Object } cargo = Cargo::None;
    std::string image;
    Vec2 size;
    Ref<Node> object;
    AgileOrder order = AgileOrder::Low;
    Ref<Node> parent; // in place of the panel
    Ref<Node> carrier; // the flight that it rides on
    std::optional<Vec3> startPos, startScale, startRotate;
    Vec3 startOffset;
    std::vector<std::vector<Mode1Agile*>> riders;
};
