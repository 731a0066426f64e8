#include "engine/device/ClipboardHelper.h"

#include <SDL.h>

void ClipboardHelper::Copy(const std::string& text)
{
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_SetClipboardText(text.c_str());
}
