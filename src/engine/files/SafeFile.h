#pragma once

#include "engine/core/BackgroundWork.h"

#include <atomic>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

// A file that must not be lost, such as a save. It is read once, and replaced as a whole on another thread,
// so that no frame waits for the disk. After a crash there is the last version written or the one before.
class SafeFile {
public:
    SafeFile() = default;
    ~SafeFile() { Finish(); }

    using Reader = std::function<bool(std::string_view)>;
    // Gives the newest version that `read` accepts, or without any the newest that `readDamaged` does. Newer
    // ones are kept aside under another name.
    bool Open(const std::string& newPath, const Reader& read, const Reader& readDamaged = nullptr);
    // Writes what `make` answers, which is called on the other thread. Of several waiting versions only the
    // newest is written.
    void Write(std::function<std::string()> make);
    // Waits until everything is on the disk. False when the last version could not be written.
    bool Finish();
    // Whether the last version written is not on the disk, because it was full for instance.
    bool HasFailed() const { return hasFailed; }
    // Whether the last version is on the disk by now. It does not wait.
    bool IsStored();
    int WrittenVersions() const { return writtenVersions; }
    void Remove();

private:
    bool OpenNewest(const Reader& read);
    void WriteWaiting();

    std::string path;
    std::mutex mutex;
    std::function<std::string()> waiting; // guarded by the mutex
    bool isWriting = false; // guarded by the mutex
    std::atomic<bool> hasFailed = false;
    std::atomic<int> writtenVersions = 0;
    std::optional<BackgroundWork> writer;
};
