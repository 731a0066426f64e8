/*
 * Runs the pilot, a program that lies beside the test binary, through the shell and judges it by
 * its exit status, its error output and the picture it takes. Commands are written to a file that
 * becomes its input. It runs inside a folder of its own, so the relative paths for data, output
 * and pictures end there.
 */
#include "engine/files/Files.h"

#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace fs = std::filesystem;

namespace {

struct Flight {
    int status = 0;
    std::string errors;
};

// Runs the pilot with these lines as its input.
Flight Fly(const fs::path& folder, const std::string& commands)
{
    const fs::path bin = fs::read_symlink("/proc/self/exe").parent_path();
    Files::Write(folder / "commands", commands);
    const int status = std::system(
        fmt::format("cd {} && {}/pilot --screen 108x240 --data data < commands > output 2> errors",
            folder.string(), bin.string())
            .c_str());
    // std::system returns a wait status, from which the exit code has to be taken.
    return { WEXITSTATUS(status), Files::Read(folder / "errors").value_or("") };
}

TEST(PilotTest, ItsStatusTellsWhetherAllCommandsWorked)
{
    const fs::path folder = fs::temp_directory_path() / fmt::format("pilot-test-{}", getpid());
    fs::create_directories(folder);

    // Blank lines and comments must pass. The line after quit is no command and would make the
    // status 1 if it were read.
    EXPECT_EQ(
        Fly(folder, "# start\nwait 0.5\ntap 50 50\n\nkey back\nshot seen.png\nquit\nnever read").status, 0);
    const std::string picture = Files::Read(folder / "seen.png").value_or("");
    ASSERT_GT(picture.size(), 24u);
    // A PNG holds its width and height at bytes 16 to 23, high byte first: 0x6c is 108 and 0xf0 is
    // 240.
    EXPECT_EQ(picture.substr(16, 8), std::string("\0\0\0\x6c\0\0\0\xf0", 8)) << "108 x 240 pixels";

    for (const auto& [command, error] : std::initializer_list<std::pair<const char*, const char*>> {
             { "tap ButtonOfNoWindow", "tap ButtonOfNoWindow: there is no such object" },
             { "dance", "dance: there is no such command" }, { "wait long", "\"long\" is no number" },
             { "shot no/such/folder.png", "cannot be written" } }) {
        const Flight flight = Fly(folder, fmt::format("wait 0.1\n{}\nwait 0.1", command));
        EXPECT_EQ(flight.status, 1) << command;
        EXPECT_NE(flight.errors.find(error), std::string::npos) << flight.errors;
        EXPECT_NE(flight.errors.find("line 2"), std::string::npos) << flight.errors;
    }
    fs::remove_all(folder);
}

}
