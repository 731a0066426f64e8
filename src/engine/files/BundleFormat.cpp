/*
 * Makes an asset's key from its path: "UI/Button.Green.png" becomes "button.green".
 */
#include "engine/files/BundleFormat.h"

#include "engine/core/Strings.h"

std::string BundleFile::KeyOf(std::string_view path)
{
    path.remove_prefix(path.rfind('/') + 1); // npos + 1 is 0
    return Strings::ToLower(path.substr(0, path.rfind('.')));
}
