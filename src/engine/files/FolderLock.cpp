/*
 * Holds an exclusive flock on a file named lock in the folder, from construction until the
 * descriptor closes.
 */
#include "engine/files/FolderLock.h"

#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <stdexcept>
#include <sys/file.h>
#include <unistd.h>

FolderLock::FolderLock(const std::string& folder)
{
    std::error_code ignored; // a folder that can't be written holds nobody up
    std::filesystem::create_directories(folder, ignored);
    file = open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Just EWOULDBLOCK, a lock held elsewhere, goes on to throw; other failures leave the object
    // without a lock.
    if (file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
        return;
    close(file);
    throw std::runtime_error("it is already running with the save in " + folder);
}

FolderLock::~FolderLock()
{
    if (file >= 0)
        close(file);
}
