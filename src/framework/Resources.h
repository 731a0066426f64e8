#pragma once

#include "engine/scene/Asset.h"

// Texts that come with the program itself and are there before any bundle: "CurrentProject", "Language/Local_English"…
namespace Resources {
// Null when there is none. The file is "resources/<name>.json" in the content folder.
TextAsset* LoadText(std::string_view name);
// Reads them anew from now on: for tests.
void Clear();
}
