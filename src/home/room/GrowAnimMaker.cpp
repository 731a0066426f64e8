#include "home/room/GrowAnimMaker.h"

void GrowAnimMaker::PlayGrowAgile(float, Action onStart, Action onComplete, bool)
{
    onStart();
    onComplete();
}
