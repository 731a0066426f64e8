#pragma once

#include "engine/core/Action.h"

#include <type_traits>

// Calls one-shot callbacks that are kept in a field.
namespace SafeCall {
// Calls what the field holds and then empties the field, unless the callback has put another one there.
// A callback that throws stays in its field.
template <class... Args> void Call(Callback<Args...>& field, std::type_identity_t<Args>... values)
{
    const Callback<Args...> call = field;
    call(values...);
    if (field == call)
        field = nullptr;
}
}
