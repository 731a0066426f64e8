#pragma once

#include <cstddef>
#include <string_view>

class Node;

// What a search for a component found: a pointer in all but one thing. Using one that is not there throws, and the
// message names the component and the node that lacks it:
//     const auto label = button->Get<Text>();
//     label->SetValue(name); // throws when the button has no text; a plain pointer would crash
template <class T> class Found {
public:
    Found(T* component, const Node& searched)
        : component(component)
        , searched(&searched)
    {
    }
    Found(std::nullptr_t) { }

    operator T*() const { return component; }
    T* operator->() const
    {
        if (component) [[likely]]
            return component;
        ThrowLacking(searched, __PRETTY_FUNCTION__);
    }
    T& operator*() const { return *operator->(); }

    // For a Ref, which is often used long after the search.
    T* ToKeep() const
    {
        if (!component)
            RememberLacking(searched, __PRETTY_FUNCTION__);
        return component;
    }

private:
    T* component = nullptr;
    const Node* searched = nullptr;
};

// Both find the component's type in the name of the function that calls them.
[[noreturn]] void ThrowLacking(const Node* searched, std::string_view function);
void RememberLacking(const Node* searched, std::string_view function);
