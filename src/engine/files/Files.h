#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Files of the program's own folders. Nothing here throws: what fails is logged and answered with false or nothing.
namespace Files {
std::optional<std::string> Read(
    const std::string& path); // nothing, without a log line, when there is no such file
// Replaces the file in one step: at any moment there is either the old or the new one, whole, on the disk. The one
// before stays beside it as "<path>.old".
bool WriteSafely(const std::string& path, std::string_view bytes);
// Plain writing, for what can be made again, such as caches.
bool Write(const std::string& path, std::string_view bytes);
// Keeps a file that cannot be read aside, as "<path>.broken", before it is overwritten.
void KeepAside(const std::string& path);
bool Exists(const std::string& path);
bool Remove(const std::string& path); // a file or a whole folder
std::vector<std::string> List(const std::string& folder); // names, sorted

// Whether a name from outside is safe below a folder: letters, digits, "_", "-", "." and single "/", no ".." and
// no "/" at the start.
bool IsSafeName(std::string_view name);
}
