#include "events/pinata/UIPinataInfo.h"

#include "ui/StateUI.h"

void UIPinataInfo::ShowFTUEMode()
{
    CurrentUI().Pop<UIPinataInfo>();
}
