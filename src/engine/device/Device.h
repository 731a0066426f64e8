#pragma once

#include <string>
#include <string_view>

// Languages by the numbers that the phone's system gives them.
enum class SystemLanguage {
    Afrikaans = 0,
    Arabic = 1,
    Chinese = 6,
    English = 10,
    French = 14,
    German = 15,
    Indonesian = 20,
    Italian = 21,
    Japanese = 22,
    Korean = 23,
    Polish = 27,
    Portuguese = 28,
    Russian = 30,
    Spanish = 34,
    Thai = 36,
    Turkish = 37,
    Vietnamese = 39,
    ChineseSimplified = 40,
    ChineseTraditional = 41,
    Unknown = 42
};

enum class Reachability { None, Carrier, LocalNetwork };

// What the program can know of the device that it runs on, and what it can ask of it.
namespace Device {
std::string UniqueId(); // stays the same; kept in the preferences
std::string Model();
std::string Brand(); // "HUAWEI", "samsung" …; "" when unknown
std::string Platform(); // "Linux", "Android" …
std::string SystemVersion();
std::string Processor();
int ProcessorCount();
int ProcessorMegahertz(); // the fastest it can go
std::string GraphicsName();
int MemoryMegabytes();
SystemLanguage Language();
Reachability Network();
void PretendNetwork(Reachability network); // for tools and tests
// A web page, a mail or a page of the store, in the program that the device has for it. Anything else is refused.
void OpenUrl(const std::string& url);
const std::string& LastUrl(); // that was opened; tools without a window only remember it
// What opens a mail that is ready to be sent.
std::string MailLink(std::string_view address, std::string_view subject, std::string_view body);
}

namespace Haptics {
void SetEnabled(bool isEnabled);
void Selection();
void LightImpact();
int PlayedCount(); // for tests: a desktop has no motor
}
