#include "shell/StartGame.h"

#include "engine/core/Log.h"

int main()
{
    try {
        StartGame(DefaultOptions())->Run();
    } catch (const std::exception& e) {
        Log::Error("The game cannot start: {}", e.what());
        return 1;
    }
}
