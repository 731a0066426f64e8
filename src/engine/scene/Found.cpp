#include "engine/scene/Found.h"

#include "engine/core/Missing.h"
#include "engine/scene/Node.h"

#include <stdexcept>

static std::string Describe(const Node* searched, std::string_view function)
{
    static constexpr std::string_view Before = "T = ";
    function.remove_prefix(function.rfind(Before) + Before.size());
    function.remove_suffix(1);
    return std::string(function) + " of " + (searched ? searched->Path() : "a node that is not there");
}

void ThrowLacking(const Node* searched, std::string_view function)
{
    throw std::logic_error("a component is used that is not there: " + Describe(searched, function));
}

void RememberLacking(const Node* searched, std::string_view function)
{
    if (searched)
        RememberMissing(Describe(searched, function));
}
