/*
 * Reads, writes and tidies whole files. WriteSafely fills a temporary file, flushes it, has
 * Replace put it in place and flushes the folder last; this order is what keeps a whole version on
 * the disk if the program or the power stops in between. Write does without these steps.
 */
#include "engine/files/Files.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
// A file descriptor that closes itself.
class Descriptor {
public:
    // A file made here can be read and written by its owner only.
    Descriptor(const std::string& path, int flags)
        : number(open(path.c_str(), flags | O_CLOEXEC, 0600))
    {
    }
    Descriptor(const Descriptor&) = delete;
    ~Descriptor()
    {
        if (number >= 0)
            close(number);
    }
    bool IsOpen() const { return number >= 0; }
    bool Flush() const { return fsync(number) == 0; }
    bool Write(std::string_view bytes) const
    {
        while (!bytes.empty()) {
            // write may take only some of the bytes, so the loop goes on with the rest. A call
            // broken off by a signal is made again.
            const ssize_t written = write(number, bytes.data(), bytes.size());
            if (written < 0 && errno != EINTR)
                return false;
            if (written > 0)
                bytes.remove_prefix(static_cast<std::size_t>(written));
        }
        return true;
    }

private:
    int number;
};

std::string FolderOf(const std::string& path)
{
    const std::string folder = fs::path(path).parent_path().string();
    // "save.json" has no folder in its path, and an empty name could not be opened for flushing,
    // so it becomes ".".
    return folder.empty() ? "." : folder;
}

void MakeFolder(const std::string& folder)
{
    std::error_code ignored; // writing fails next and says so
    fs::create_directories(folder, ignored);
}

bool Fail(const char* what, const std::string& path)
{
    Log::Error("{} {} failed: {}", what, path, std::strerror(errno));
    return false;
}

// The present version becomes the one before. The two are never one file under two names, or a single damage could
// take both. Where the disk can't exchange files, there is only the version before for a moment.
bool Replace(const std::string& path, const std::string& newVersion)
{
    const std::string old = path + ".old";
    // After the exchange the former version bears the temporary name and only needs renaming to
    // ".old".
    if (renameat2(AT_FDCWD, newVersion.c_str(), AT_FDCWD, path.c_str(), RENAME_EXCHANGE) == 0)
        return rename(newVersion.c_str(), old.c_str()) == 0;
    // Also the way for a first write, when there is nothing to exchange with: the missing file
    // gives ENOENT, which is no failure here.
    return (rename(path.c_str(), old.c_str()) == 0 || errno == ENOENT)
        && rename(newVersion.c_str(), path.c_str()) == 0;
}
}

namespace Files {
std::optional<std::string> Read(const std::string& path)
{
    std::ifstream stream(path, std::ios::binary);
    if (!stream) {
        if (Exists(path))
            Fail("Reading", path);
        return std::nullopt;
    }
    // To the end, whatever size the file claims to have: the system's own files don't know theirs.
    std::ostringstream bytes;
    // Inserting an empty buffer would set the fail bit of `bytes`, and an empty file would look
    // unreadable. With this test it gives "".
    if (stream.peek() != std::ifstream::traits_type::eof())
        bytes << stream.rdbuf();
    if (!bytes || stream.bad()) {
        Fail("Reading", path);
        return std::nullopt;
    }
    return std::move(bytes).str();
}

bool WriteSafely(const std::string& path, std::string_view bytes)
{
    const std::string folder = FolderOf(path);
    const std::string temporary = path + ".tmp";
    MakeFolder(folder);
    {
        const Descriptor file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
        // Without the flush, the new name could reach the disk before the bytes do, and a power
        // cut would leave a broken file under it.
        if (!file.IsOpen() || !file.Write(bytes) || !file.Flush()) {
            // Logged before unlink, which could change errno.
            Fail("Writing", temporary);
            unlink(temporary.c_str());
            return false;
        }
    }
    if (!Replace(path, temporary))
        return Fail("Replacing", path);
    // The renaming is a change to the folder, so the folder is flushed too. If that fails the
    // answer is false, though the new file is already in place.
    if (const Descriptor directory(folder, O_RDONLY | O_DIRECTORY); !directory.IsOpen() || !directory.Flush())
        return Fail("Flushing", folder);
    return true;
}

bool Write(const std::string& path, std::string_view bytes)
{
    MakeFolder(FolderOf(path));
    // Empties the file before writing, so an interruption can leave a part of it.
    const Descriptor file(path, O_WRONLY | O_CREAT | O_TRUNC);
    return (file.IsOpen() && file.Write(bytes)) || Fail("Writing", path);
}

void KeepAside(const std::string& path)
{
    std::string aside = path + ".broken";
    // Tries ".broken", then ".broken2" up to ".broken9". When all are taken, the last one is
    // overwritten.
    for (int number = 2; number < 10 && Exists(aside); ++number)
        aside = path + ".broken" + std::to_string(number);
    if (rename(path.c_str(), aside.c_str()) == 0)
        Log::Error("{} cannot be read. It is kept as {}", path, aside);
}

bool Exists(const std::string& path)
{
    std::error_code ignored;
    return fs::exists(path, ignored);
}

bool Remove(const std::string& path)
{
    std::error_code error;
    // A path that does not exist is no error, so the answer is true.
    fs::remove_all(path, error);
    return !error;
}

std::vector<std::string> List(const std::string& folder)
{
    std::vector<std::string> names;
    std::error_code ignored;
    // A folder that cannot be opened gives an iterator already at its end, hence an empty list.
    for (const auto& entry : fs::directory_iterator(folder, ignored))
        names.push_back(entry.path().filename().string());
    std::sort(names.begin(), names.end());
    return names;
}

bool IsSafeName(std::string_view name)
{
    auto isAllowed = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_'
            || c == '-' || c == '.' || c == '/';
    };
    // "ui/a.png" passes; "/a", "a/", "a//b", "../a" and the empty name do not.
    return !name.empty() && std::all_of(name.begin(), name.end(), isAllowed) && name.front() != '/'
        && name.back() != '/' && name.find("//") == std::string_view::npos
        && name.find("..") == std::string_view::npos;
}
}
