#pragma once

#include <string>
#include <vector>

// Runs this program again with other arguments: the game starts only once in a process. Answers the most
// memory that it had, in bytes, or 0 when it failed.
double RunAgain(std::vector<std::string> arguments);
// Such a run calls it at its end.
void TellMemory();
