/*
 * Runs love through the shell and turns the milliseconds it prints into seconds; as its error
 * messages are dropped, a failure shows only as a missing number, which gives 0.
 */
#include "Love.h"

#include "BusyScreen.h"

#include <cstdio>
#include <fmt/format.h>

double Love::SecondsForFrame()
{
    const std::string command
        = fmt::format("SDL_VIDEODRIVER=offscreen love {}/tools/benchmarks/love {} 2>/dev/null",
            PROJECT_FOLDER, BusyScreen::FontFile);
    std::FILE* output = popen(command.c_str(), "r");
    double milliseconds = 0;
    if (!output || std::fscanf(output, "%lf", &milliseconds) != 1)
        milliseconds = 0;
    if (output)
        pclose(output);
    return milliseconds / 1000;
}
