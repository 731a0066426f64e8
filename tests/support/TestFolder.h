#pragma once

#include "engine/core/BackgroundWork.h"

#include <filesystem>
#include <string>
#include <unistd.h>

// An empty folder for the length of a test.
class TestFolder {
public:
    TestFolder()
        : path(std::filesystem::temp_directory_path() / "test.XXXXXX")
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

private:
    std::string path;
};
