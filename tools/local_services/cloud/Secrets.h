#pragma once

#include <string>

// Secrets are handed out once; what is kept of them lets nobody in.
namespace Secrets {
std::string Random(); // 32 characters that nobody can guess
std::string HashOf(const std::string& secret); // of one that Random has made
std::string PasswordHash(const std::string& password); // slow, and never the same
bool Fits(const std::string& password, const std::string& hash);
std::string NewId(); // begins with the time, as 8 hexadecimal digits
}
