#include "shop/purchases/PurchasePlace.h"

#include "board/MergeLogic.h"
#include "event_boards/SubGameLogic.h"

std::string WithPlace(std::string_view source)
{
    const char* place = "InHud";
    if (MergeLogic::Instance() && MergeLogic::Instance()->IsPlaying())
        place = "InGame";
    else if (SubGameLogic::Instance() && SubGameLogic::Instance()->IsPlaying())
        place = "InSubGame";
    return std::string(source) + place;
}
