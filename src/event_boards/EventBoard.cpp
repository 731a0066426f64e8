#include "event_boards/EventBoard.h"

#include "framework/MessageCenter.h"
#include "shell/MessageName.h"

#include <utility>

void EventBoard::Leave()
{
    if (std::exchange(isLeaving, true))
        return;
    HideMergeArea(true, [this] {
        isGone = true;
        MessageCenter::SendMessage(MessageName::ON_SUBGAMEBOARD_REFRESH);
    });
}
