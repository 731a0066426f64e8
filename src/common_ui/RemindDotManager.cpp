/*
 * Turns a count into the dot's text and hides the dot when that text is empty: 0 or less hides it,
 * 150 shows 99.
 */
#include "common_ui/RemindDotManager.h"

#include "engine/scene/Node.h"
#include "engine/text/Text.h"

#include <algorithm>

static constexpr int MostOnDot = 99; // there is no room for more

void RemindDotManager::Show(const Ref<Node>& dot, int count) const
{
    Show(dot, count > 0 ? std::to_string(std::min(count, MostOnDot)) : "");
}

void RemindDotManager::Show(const Ref<Node>& dot, const std::string& text) const
{
    dot->SetActive(!text.empty());
    if (const auto label = dot->GetInChildren<Text>())
        label->SetValue(text);
}
