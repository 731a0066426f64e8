/*
 * Turns a type_info into a short readable name with the C++ ABI's demangler and caches the result
 * per type.
 */
#include "framework/TypeName.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>
#include <typeindex>
#include <unordered_map>

static std::string WorkOut(const std::type_info& type)
{
    const std::unique_ptr<char, decltype(&std::free)> readable {
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free
    };
    const std::string name = readable ? readable.get() : type.name();
    // Colons inside a template's arguments are not its own.
    const std::size_t colon = name.substr(0, name.find('<')).rfind(':');
    // "ui::Box<a::B>" becomes "Box<a::B>".
    return colon == name.npos ? name : name.substr(colon + 1);
}

const std::string& TypeName(const std::type_info& type)
{
    static std::unordered_map<std::type_index, std::string> names;
    // References into an unordered_map survive rehashing, so callers may keep the returned one.
    std::string& name = names[type];
    if (name.empty())
        name = WorkOut(type);
    return name;
}
