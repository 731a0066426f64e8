#pragma once

#include "engine/core/Object.h"
#include "framework/SingleInstance.h"

#include <string>

class Node;

// The red dots on buttons and tabs, which tell how much waits behind them.
class RemindDotManager : public SingleInstance<RemindDotManager> {
public:
    RemindDotManager()
        : SingleInstance(KeepFirst {})
    {
    }

    // Without anything to tell, the dot is hidden.
    void Show(const Ref<Node>& dot, int count) const;
    void Show(const Ref<Node>& dot, const std::string& text) const;
};
