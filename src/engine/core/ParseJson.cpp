#include "engine/core/ParseJson.h"

#include "engine/core/Log.h"

bool IsNestedTooDeeply(std::string_view json)
{
    constexpr int Deepest = 200; // the game's own files have ten
    int depth = 0;
    bool isInText = false;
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
