#include "events/pinata/UIPinataEventOver.h"

void UIPinataEventOver::OnCreate()
{
    AddClickEvent("GetBtn", [this] { OnBackKey(); });
}
