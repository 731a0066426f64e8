#include "board_view/merge_task/UIPiggyBankItem.h"

UIMergeTask::UIPiggyBankItem::UIPiggyBankItem(UIMergeTask&, Node* newSlot)
    : slot(newSlot)
{
}
