#pragma once

#include <string>
#include <vector>

// Runs this program again with other arguments: the game starts only once in a process. Answers the number
// that it told, or 0 when it failed.
double RunAgain(std::vector<std::string> arguments);
// Such a run calls one of them at its end.
void Tell(double number);
void TellMemory(); // the most that it had, in bytes, without the code of the software renderer

double BytesRead(); // from files, by this process

// The processor time that this thread has used: its own work, however busy the machine is.
double ThreadSeconds();
