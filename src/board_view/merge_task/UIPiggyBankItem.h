#pragma once

#include "board_view/UIMergeTask.h"

// The piggy bank in the row of orders.
class UIMergeTask::UIPiggyBankItem {
public:
    UIPiggyBankItem(UIMergeTask& window, Node* newSlot);

private:
    Ref<Node> slot;
};
