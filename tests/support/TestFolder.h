#pragma once

#include "engine/core/BackgroundWork.h"

#include <filesystem>
#include <string>
#include <unistd.h>

// An empty folder for the length of a test.
class TestFolder {
public:
    explicit TestFolder(const std::filesystem::path& parent = std::filesystem::temp_directory_path())
        : path(parent / "test.XXXXXX")
    {
        if (!mkdtemp(path.data()))
            throw std::runtime_error("No temporary folder");
    }
    ~TestFolder()
    {
        BackgroundWork::WaitForAll(); // files may still be being written
        std::filesystem::remove_all(path);
    }

    std::string operator/(const std::string& name) const { return path + "/" + name; }

    // In memory, for tests that write thousands of files.
    static std::filesystem::path FastParent()
    {
        constexpr const char* Memory = "/dev/shm";
        return access(Memory, W_OK) == 0 ? Memory : std::filesystem::temp_directory_path();
    }

private:
    std::string path;
};
