#include "common_ui/MapPopManager.h"

MapPopManager::PopItem& MapPopManager::Add(std::string_view)
{
    static PopItem none;
    return none;
}

void MapPopManager::CheckPopWindow() { }
void MapPopManager::AddPopInMapState() { }

bool MapPopManager::NeedPopWindow()
{
    return false;
}

bool MapPopManager::LogEventToday(std::string_view)
{
    return true;
}

void MapPopManager::Clear() { }

MapPopManager::PopItem& MapPopManager::PopItem::SetPriority(PopPriority)
{
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetOrder(int)
{
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetCondition(std::function<bool()>)
{
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetTimeUp(float)
{
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetAdsPoint(std::string_view)
{
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetPlace(PopPlace)
{
    return *this;
}

MapPopManager::PopItem& MapPopManager::PopItem::SetPop(Action)
{
    return *this;
}
