#pragma once

#include <string>

// Keeps a folder for one running program. It ends with the program, however that ends.
class FolderLock {
public:
    // Throws when another program has the folder.
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int file;
};
