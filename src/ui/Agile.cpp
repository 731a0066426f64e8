#include "ui/Agile.h"

#include <algorithm>

bool AgileData::Valid() const
{
    if (!usePos && !useScale && !useAlpha && !useRotation && !useColor)
        return false;
    return !posData || !posData->IsEmpty() || (scaleData && !scaleData->IsEmpty())
        || (alphaData && !alphaData->IsEmpty()) || (rotateData && !rotateData->IsEmpty())
        || (colorData && !colorData->IsEmpty());
}

float AgileData::GetMaxTime() const
{
    float longest = 0;
    const auto count = [&longest](bool plays, const TweenerData* data) {
        if (plays)
            longest = std::max(longest, data->dely + (data->type == Style::Loop ? 0 : data->duration));
    };
    count(CanPlayPos(), posData);
    count(CanPlayScale(), scaleData);
    count(CanPlayAlpha(), alphaData);
    count(CanPlayRotate(), rotateData);
    count(CanPlayColor(), colorData);
    return longest;
}

float Agile::Duration() const
{
    float seconds = 0;
    for (const AgileData& step : datas)
        seconds += step.GetMaxTime();
    return seconds;
}
