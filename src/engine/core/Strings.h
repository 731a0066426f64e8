#pragma once

#include <string>
#include <string_view>

// What is done to texts that others wrote: settings, answers of servers, names of files.
namespace Strings {

std::string_view Trim(std::string_view text); // without the white space around it
bool IsBlank(std::string_view text); // nothing but white space
std::string ToLower(std::string_view text); // the letters of ASCII

}
