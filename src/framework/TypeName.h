#pragma once

#include <string>
#include <typeinfo>

// A type's own name, without its namespace or the class around it. It is worked out once for each type.
const std::string& TypeName(const std::type_info& type);

template <class T> const std::string& TypeName()
{
    return TypeName(typeid(T));
}
