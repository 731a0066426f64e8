#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Node.h"

#include <set>

class InputField;
class LoopList;

// Asks the player who he is to the others: a name and a face.
class RaceName {
public:
    RaceName(Node& panel, Action onChosen);

    void Show();
    void Hide();

private:
    void FillRow(Node& row, int index);
    void Select(int portrait);
    void OnOk();

    Ref<Node> panel;
    Ref<InputField> input;
    Ref<LoopList> portraits;
    int selected = 1; // the portrait's number
    Action onChosen;
};
