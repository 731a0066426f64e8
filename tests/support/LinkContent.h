#pragma once

#include <filesystem>
#include <string>

// Makes a folder with links to all files of a content, so that a test can replace some of them.
inline void LinkContent(const std::string& content, const std::filesystem::path& folder)
{
    const std::filesystem::path from = std::filesystem::canonical(content);
    for (const auto& file : std::filesystem::recursive_directory_iterator(from)) {
        const std::filesystem::path to = folder / std::filesystem::relative(file, from);
        std::filesystem::create_directories(to.parent_path());
        if (file.is_regular_file())
            std::filesystem::create_symlink(file, to);
    }
}
