#pragma once

#include "engine/scene/Node.h"

#include <fmt/format.h>

// Calls `show` with each place of a board, "CoinItem1" and so on, and the row of the settings that belongs to
// it. Places without one are hidden.
template <class Rows, class Show>
void ForEachRow(const Node& board, std::string_view name, const Rows& rows, const Show& show)
{
    for (std::size_t i = 0;; ++i) {
        const Ref<Node> place = board.FindDeep(fmt::format("{}{}", name, i + 1));
        if (!place)
            return;
        place->SetActive(i < rows.size());
        if (i < rows.size())
            show(*place, rows[i]);
    }
}
