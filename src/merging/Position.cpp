#include "merging/Position.h"

#include <cmath>
#include <fmt/format.h>

Position Position::GoTo(TDirection direction, int steps) const
{
    static constexpr std::array<Position, 8> stepsByDirection { { { 0, -1 }, { 1, 0 }, { 0, 1 }, { -1, 0 },
        { 1, -1 }, { 1, 1 }, { -1, 1 }, { -1, -1 } } };
    if (direction < TDirection::EDir_Up || direction > TDirection::EDir_LeftUp)
        return *this;
    const Position step = stepsByDirection[static_cast<std::size_t>(direction)];
    return { x + step.x * steps, y + step.y * steps };
}

float Position::GetDistance(Position a, Position b)
{
    return std::sqrt(static_cast<float>(GetSqrtDistance(a, b)));
}

std::string Position::ToString() const
{
    return fmt::format("({},{})", x, y);
}
