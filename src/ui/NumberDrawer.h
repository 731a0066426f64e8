#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class SpriteRenderer;
class Text;

enum class NumberAlign { Left, Right, Center };

// Draws a number of 0 or more with a picture for each digit, and can count to another one, more and more
// slowly. The pictures are the sprites `surName` + 0 to 9, and X for "times".
class NumberDrawer final : public Component {
public:
    int GetNumber() const { return curNumber; }
    void SetNumber(int number, float seconds); // counts there; at once for 0 seconds
    void SetSpaceNumber(int from, int to, float seconds);
    void SetNumberRapid(int number);
    void SetNumberX(int number); // "X42"
    void SetEnable(bool isShown);
    void SetAlpha(float alpha);
    Action OnNumberChangeFinished; // once

    void OnUpdate() override;
    void Describe(Fields& field) override;

private:
    void Show(std::string text);
    int PlaceOf(int digit, int count) const; // the units are digit 0

    std::vector<Ref<SpriteRenderer>> numbers; // one for each place
    Ref<Text> attachLabel; // takes the number in place of the pictures, if there is one
    std::string surName;
    int numberInterval = 20; // from digit to digit
    NumberAlign align = NumberAlign::Center;
    bool filledWithZero = false; // all places are shown

    int curNumber = -1, targetNumber = -1;
    bool isCounting = false;
    float duration = 0;
    double lastChangeTime = 0;
};
