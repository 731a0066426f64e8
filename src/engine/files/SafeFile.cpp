/*
 * Reads a file with a fallback to its .old version, and replaces it on a background thread. Write
 * leaves the newest job in one waiting slot and starts a writer if none is at work; the writer
 * empties the slot until nothing is left. Open and Remove wait for it first, because it uses the
 * path without a lock.
 */
#include "engine/files/SafeFile.h"

#include "engine/core/Log.h"
#include "engine/files/Files.h"

#include <utility>

bool SafeFile::Open(const std::string& newPath, const Reader& read, const Reader& readDamaged)
{
    Finish();
    path = newPath;
    hasFailed = false;
    // A sound .old version wins over a damaged newer one, since the strict reader tries both
    // before the lenient one tries either.
    if (OpenNewest(read) || (readDamaged && OpenNewest(readDamaged)))
        return true;
    for (const std::string& version : { path, path + ".old" })
        if (Files::Exists(version))
            Files::KeepAside(version);
    return false;
}

bool SafeFile::OpenNewest(const Reader& read)
{
    if (const auto newest = Files::Read(path); newest && read(*newest))
        return true;
    const auto old = Files::Read(path + ".old");
    if (!old || !read(*old))
        return false;
    if (Files::Exists(path))
        Files::KeepAside(path);
    return true;
}

void SafeFile::Write(std::function<std::string()> make)
{
    if (path.empty())
        return; // never opened: a test without files
    {
        const std::lock_guard lock(mutex);
        waiting = std::move(make);
        if (std::exchange(isWriting, true))
            return;
    }
    writer.emplace([this] { WriteWaiting(); });
}

void SafeFile::WriteWaiting()
{
    while (true) {
        std::function<std::string()> make;
        {
            const std::lock_guard lock(mutex);
            // Taking the job and lowering isWriting share one lock; otherwise Write could rely on
            // a writer that is just leaving. If B and then C arrive while A is written, B is
            // replaced and C comes next.
            make = std::exchange(waiting, nullptr);
            isWriting = make != nullptr;
        }
        if (!make)
            return;
        try {
            hasFailed = !Files::WriteSafely(path, make());
            writtenVersions += hasFailed ? 0 : 1;
        } catch (const std::exception& e) { // the next version must still be written
            Log::Error("{} cannot be written: {}", path, e.what());
            hasFailed = true;
        }
    }
}

bool SafeFile::IsStored()
{
    const std::lock_guard lock(mutex);
    return !isWriting && !hasFailed;
}

bool SafeFile::Finish()
{
    if (writer)
        writer->Wait();
    return !hasFailed;
}

void SafeFile::Remove()
{
    Finish();
    Files::Remove(path);
    Files::Remove(path + ".old");
    hasFailed = false;
}
