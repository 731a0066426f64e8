#include "merging/MergeData.h"

#include <algorithm>

namespace {
int ShareRoundedUp(int whole, int parts)
{
    parts = std::max(parts, 1);
    return (whole + parts - 1) / parts;
}
}

int MergeData::ContainerItem::OnePartCD() const
{
    return ShareRoundedUp(cd, cdPart);
}

int MergeData::ContainerItem::OnePartCount() const
{
    return ShareRoundedUp(times, cdPart);
}
