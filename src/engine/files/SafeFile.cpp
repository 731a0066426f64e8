#include "engine/files/SafeFile.h"

#include "engine/core/Log.h"
#include "engine/files/Files.h"

#include <utility>

bool SafeFile::Open(const std::string& newPath, const std::function<bool(std::string_view)>& read)
{
    Finish();
    path = newPath;
    hasFailed = false;
    for (const std::string& version : { path, path + ".old" }) {
        const std::optional<std::string> bytes = Files::Read(version);
        if (bytes && read(*bytes))
            return true;
        if (Files::Exists(version))
            Files::KeepAside(version);
    }
    return false;
}

void SafeFile::Write(std::function<std::string()> make)
{
    if (path.empty())
        return; // never opened: a test without files
    const std::lock_guard lock(mutex);
    waiting = std::move(make);
    if (isWriting)
        return;
    isWriting = true;
    writer.emplace([this] { WriteWaiting(); });
}

void SafeFile::WriteWaiting()
{
    while (true) {
        std::function<std::string()> make;
        {
            const std::lock_guard lock(mutex);
            make = std::exchange(waiting, nullptr);
            isWriting = make != nullptr;
        }
        if (!make)
            return;
        try {
            hasFailed = !Files::WriteSafely(path, make());
        } catch (const std::exception& e) { // the next version must still be written
            Log::Error("{} cannot be written: {}", path, e.what());
            hasFailed = true;
        }
    }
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
