#include "cloud/sync/ReplacedSaves.h"

#include "engine/Engine.h"
#include "engine/files/Files.h"

static constexpr std::size_t MostKept = 5;

static std::string Folder()
{
    return Application::DataFolder() + "/replaced_saves/";
}

// The names are in the order of the times.
void ReplacedSaves::Keep(const std::string& save, Ticks time)
{
    Files::Write(Folder() + fmt::format("{:020}.json", time), save);
    const std::vector<std::string> files = Files::List(Folder());
    for (std::size_t i = MostKept; i < files.size(); ++i)
        Files::Remove(Folder() + files[i - MostKept]);
}

void ReplacedSaves::DeleteAll()
{
    Files::Remove(Folder());
}
