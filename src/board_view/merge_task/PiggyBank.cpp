// The piggy bank in the row, and what it gets for an order.

#include "board_view/merge_task/UIPiggyBankItem.h"

void UIMergeTask::RefreshPiggyBankBoard() { }

void UIMergeTask::StartPiggyFlow() { }
