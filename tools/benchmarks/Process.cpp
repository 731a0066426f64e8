#include "Process.h"

#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

double RunAgain(std::vector<std::string> arguments)
{
    arguments.insert(arguments.begin(), "benchmarks");
    std::vector<char*> pointers;
    for (std::string& argument : arguments)
        pointers.push_back(argument.data());
    pointers.push_back(nullptr);
    pid_t child = 0;
    if (posix_spawn(&child, "/proc/self/exe", nullptr, nullptr, pointers.data(), environ) != 0)
        return 0;
    int status = 0;
    rusage used {};
    wait4(child, &status, 0, &used);
    return status == 0 ? static_cast<double>(used.ru_maxrss) * 1024 : 0;
}
