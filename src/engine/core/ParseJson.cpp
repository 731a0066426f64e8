/*
 * Holds the JSON parser and printer for both JSON types, so other files need not compile them.
 * ParseJson measures the nesting before it parses, so that a tree that is too deep is never built.
 */
#include "engine/core/ParseJson.h"

#include "engine/core/Log.h"

bool IsNestedTooDeeply(std::string_view json)
{
    constexpr int Deepest = 200; // the game's own files have ten
    int depth = 0;
    bool isInText = false;
    // Brackets inside text do not count. There a backslash also skips the character after it, so
    // an escaped quote does not end the text.
    for (std::size_t i = 0; i < json.size(); ++i) {
        const char c = json[i];
        if (c == '"')
            isInText = !isInText;
        else if (isInText)
            i += c == '\\';
        else if (c == ']' || c == '}')
            --depth;
        else if ((c == '[' || c == '{') && ++depth > Deepest) {
            Log::Error("JSON of {} bytes is nested too deeply and cannot be read", json.size());
            return true;
        }
    }
    return false;
}

template <class AnyJson> AnyJson ParseJson(std::string_view text, bool mayThrow, bool hasComments)
{
    return AnyJson::parse(IsNestedTooDeeply(text) ? "" : text, nullptr, mayThrow, hasComments);
}

template <class AnyJson> std::string JsonText(const AnyJson& json, int indent)
{
    // The library's default handler would throw on broken UTF-8; this one lets the rest be
    // written.
    return json.dump(indent, ' ', false, AnyJson::error_handler_t::replace);
}

template class nlohmann::basic_json<>;
template class nlohmann::basic_json<nlohmann::ordered_map>;
// The templates are defined in this file only, so a further JSON type needs its own lines here to
// link.
template Json ParseJson(std::string_view, bool, bool);
template nlohmann::json ParseJson(std::string_view, bool, bool);
template std::string JsonText(const Json&, int);
template std::string JsonText(const nlohmann::json&, int);

const Json::array_t& JsonList(const Json& json)
{
    if (!json.is_array())
        throw nlohmann::detail::type_error::create(
            302, fmt::format("type must be array, but is {}", json.type_name()), &json);
    return json.get_ref<const Json::array_t&>();
}
