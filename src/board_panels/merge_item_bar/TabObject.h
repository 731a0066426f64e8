#pragma once

#include "board_panels/UIMergeItemBar.h"

// A tab of the bar, with a dot for news.
class UIMergeItemBar::TabObject {
public:
    explicit TabObject(Node* transform);

    Button* Btn() const { return btn; }
    void SetSelectActive(bool isActive, bool isUIShow); // with an animation while the bar is to be seen
    void SetOpen(bool isOpen);
    void SetDotActive(bool isActive) { dot->SetActive(isActive); }
    void SetDotCount(int count); // shown from 1 on

private:
    Ref<Button> btn;
    Ref<Node> select, dot;
    Ref<Image> icon;
};
