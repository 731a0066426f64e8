/*
 * Passes one number from a child process to its parent, and reads what the kernel knows of this
 * process and thread. RunAgain starts the same executable and waits for its end; the child leaves
 * its number through Tell or TellMemory in a file in the temporary folder, which the parent reads
 * and removes. The name of that file is fixed, so only one such child may run at a time.
 */
#include "Process.h"

#include <filesystem>
#include <fstream>
#include <spawn.h>
#include <sys/wait.h>
#include <time.h>

namespace {
std::filesystem::path AnswerFile()
{
    return std::filesystem::temp_directory_path() / "benchmarks_answer";
}
}

double RunAgain(std::vector<std::string> arguments)
{
    arguments.insert(arguments.begin(), "benchmarks");
    std::vector<char*> pointers;
    for (std::string& argument : arguments)
        pointers.push_back(argument.data());
    // The list must end with a null pointer. The others lead into the strings of arguments, which
    // must not change from here on.
    pointers.push_back(nullptr);
    pid_t child = 0;
    if (posix_spawn(&child, "/proc/self/exe", nullptr, nullptr, pointers.data(), environ) != 0)
        return 0;
    int status = 0;
    waitpid(child, &status, 0);
    double answer = 0;
    std::ifstream(AnswerFile()) >> answer;
    std::filesystem::remove(AnswerFile());
    // An exit code other than 0 or a signal makes the status differ from 0, and then the number
    // does not count. Without a file, answer is still 0.
    return status == 0 ? answer : 0;
}

void Tell(double number)
{
    std::ofstream(AnswerFile()) << number;
}

// What a phone leaves to its graphics chip: the code of the software renderer and of the compiler in it.
static double RendererCode()
{
    double kilobytes = 0;
    std::ifstream maps("/proc/self/smaps");
    bool isRenderer = false;
    for (std::string line; std::getline(maps, line);) {
        // The heading of a mapping has its file's path; the lines below it, such as Rss, belong to
        // it until the next heading.
        if (line.find('/') != std::string::npos)
            isRenderer
                = line.find("libLLVM") != std::string::npos || line.find("_dri.so") != std::string::npos;
        else if (isRenderer && line.starts_with("Rss:"))
            kilobytes += std::stod(line.substr(4));
        else if (line.find('-') < line.find(' '))
            isRenderer = false; // memory without a file
    }
    return kilobytes;
}

// What the system tells of an ended process would include the memory of this one.
void TellMemory()
{
    std::ifstream numbers("/proc/self/status");
    // Both sizes are in units of 1024 bytes: a peak of 200000 with 50000 for the renderer tells
    // 153600000.
    for (std::string name; numbers >> name;)
        if (double kilobytes = 0; name == "VmHWM:" && numbers >> kilobytes)
            Tell((kilobytes - RendererCode()) * 1024);
}

double BytesRead()
{
    std::ifstream numbers("/proc/self/io");
    std::string name;
    double bytes = 0;
    // The first line is rchar, which also counts what came from the cache instead of the disk.
    numbers >> name >> bytes;
    return bytes;
}

double ThreadSeconds()
{
    timespec time {};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}
