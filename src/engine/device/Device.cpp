#include "engine/device/Device.h"

#include "engine/core/Contains.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <SDL.h>
#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <cstring>
#include <epoxy/gl.h>
#include <fmt/format.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <optional>
#include <string_view>
#include <thread>
#include <vector>

namespace {
std::optional<Reachability> pretendedNetwork;
std::string lastUrl;

// As a part of an address, whatever it says.
std::string Encoded(std::string_view text)
{
    std::string encoded;
    for (const unsigned char byte : text)
        encoded += std::isalnum(byte) || std::strchr("-_.~", byte) ? std::string(1, char(byte))
                                                                   : fmt::format("%{:02X}", byte);
    return encoded;
}

// The value behind "name" and a separator on a line of its own.
std::string ValueIn(const char* file, std::string_view name, char separator)
{
    const std::string text = Files::Read(file).value_or("");
    const std::size_t line = text.find(name);
    const std::size_t start = line == text.npos ? text.npos : text.find(separator, line);
    if (start == text.npos)
        return {};
    const std::size_t first = text.find_first_not_of(" \t\"", start + 1);
    return first == text.npos ? std::string() : text.substr(first, text.find_first_of("\"\n", first) - first);
}

// "zh-Hans_HK.UTF-8" is made of "zh", "hans" and "hk": language, letters, country.
std::vector<std::string> PartsOf(std::string_view locale)
{
    std::vector<std::string> parts { "" };
    for (const char c : Strings::ToLower(locale.substr(0, locale.find_first_of(".@:"))))
        if (c == '-' || c == '_')
            parts.emplace_back();
        else
            parts.back() += c;
    return parts;
}

// The country only tells when the letters aren't named: in Hong Kong, too, some read simplified ones.
SystemLanguage ChineseOf(const std::vector<std::string>& parts)
{
    const auto has = [&parts](std::string_view part) { return Contains(parts, part); };
    const bool isTraditional = has("hant") || (!has("hans") && (has("tw") || has("hk") || has("mo")));
    return isTraditional ? SystemLanguage::ChineseTraditional : SystemLanguage::ChineseSimplified;
}

SystemLanguage LanguageOf(std::string_view locale)
{
    struct Known {
        std::string_view code;
        SystemLanguage language;
    };
    static constexpr Known languages[] = {
        { "af", SystemLanguage::Afrikaans },
        { "ar", SystemLanguage::Arabic },
        { "en", SystemLanguage::English },
        { "fr", SystemLanguage::French },
        { "de", SystemLanguage::German },
        { "id", SystemLanguage::Indonesian },
        { "in", SystemLanguage::Indonesian }, // so some phones call it
        { "it", SystemLanguage::Italian },
        { "ja", SystemLanguage::Japanese },
        { "ko", SystemLanguage::Korean },
        { "pl", SystemLanguage::Polish },
        { "pt", SystemLanguage::Portuguese },
        { "ru", SystemLanguage::Russian },
        { "es", SystemLanguage::Spanish },
        { "th", SystemLanguage::Thai },
        { "tr", SystemLanguage::Turkish },
        { "vi", SystemLanguage::Vietnamese },
    };
    const std::vector<std::string> parts = PartsOf(locale);
    if (parts[0] == "zh")
        return ChineseOf(parts);
    for (const Known& known : languages)
        if (known.code == parts[0])
            return known.language;
    return SystemLanguage::Unknown;
}
}

namespace Device {
std::string UniqueId()
{
    constexpr std::string_view Key = "DeviceId";
    std::string id = Preferences::GetString(Key);
    if (id.empty()) {
        id = fmt::format("{:016x}{:016x}", Random::Bits(), Random::Bits());
        Preferences::SetString(Key, id);
    }
    return id;
}

std::string Model()
{
    std::string name = Files::Read("/sys/devices/virtual/dmi/id/product_name").value_or("Desktop");
    return name.substr(0, name.find('\n'));
}
// The maker's name begins with it: "SAMSUNG ELECTRONICS CO., LTD."
std::string Brand()
{
    const std::string maker = Files::Read("/sys/devices/virtual/dmi/id/sys_vendor").value_or("");
    return maker.substr(0, maker.find_first_of(" \n"));
}
std::string Platform()
{
    return SDL_GetPlatform();
}
std::string SystemVersion()
{
    return ValueIn("/etc/os-release", "PRETTY_NAME", '=');
}
std::string Processor()
{
    return ValueIn("/proc/cpuinfo", "model name", ':');
}
int ProcessorCount()
{
    return static_cast<int>(std::thread::hardware_concurrency());
}
int ProcessorMegahertz()
{
    constexpr const char* limit = "/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq"; // in kHz
    if (const auto text = Files::Read(limit))
        return std::atoi(text->c_str()) / 1000;
    return std::atoi(ValueIn("/proc/cpuinfo", "cpu MHz", ':').c_str());
}
int MemoryMegabytes()
{
    return SDL_GetSystemRAM();
}

std::string GraphicsName()
{
    const auto* name = SDL_GL_GetCurrentContext() ? glGetString(GL_RENDERER) : nullptr;
    return name ? reinterpret_cast<const char*>(name) : "";
}

// A desktop names the letters, too, which SDL drops. A phone has no such variables, and there SDL asks it.
SystemLanguage Language()
{
    for (const char* variable : { "LANG", "LANGUAGE" })
        if (const char* locale = std::getenv(variable); locale && *locale)
            return LanguageOf(locale);
    const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> preferred { SDL_GetPreferredLocales(), SDL_free };
    if (!preferred || !preferred->language)
        return SystemLanguage::Unknown;
    return LanguageOf(
        fmt::format("{}_{}", preferred->language, preferred->country ? preferred->country : ""));
}

Reachability Network()
{
    if (pretendedNetwork)
        return *pretendedNetwork;
    ifaddrs* interfaces = nullptr;
    if (getifaddrs(&interfaces) != 0)
        return Reachability::None;
    Reachability result = Reachability::None;
    for (const ifaddrs* one = interfaces; one; one = one->ifa_next) {
        const bool isUp = (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
        const bool hasAddress
            = one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        if (!isUp || !hasAddress)
            continue;
        if (!std::string_view(one->ifa_name).starts_with("ww")) {
            result = Reachability::LocalNetwork;
            break;
        }
        result = Reachability::Carrier;
    }
    freeifaddrs(interfaces);
    return result;
}

void PretendNetwork(Reachability network)
{
    pretendedNetwork = network;
}

void OpenUrl(const std::string& url)
{
    static constexpr std::string_view Allowed[] { "https://", "http://", "mailto:", "market://" };
    if (std::ranges::none_of(Allowed, [&url](std::string_view start) { return url.starts_with(start); }))
        return Log::Error("{} is no address to open", url);
    lastUrl = url;
    const char* screen = SDL_GetCurrentVideoDriver();
    if (!screen || std::string_view(screen) == "offscreen")
        Log::Info("Opens {}", url);
    else if (SDL_OpenURL(url.c_str()) != 0)
        Log::Error("{} cannot be opened: {}", url, SDL_GetError());
}

const std::string& LastUrl()
{
    return lastUrl;
}

std::string MailLink(std::string_view address, std::string_view subject, std::string_view body)
{
    return fmt::format("mailto:{}?subject={}&body={}", address, Encoded(subject), Encoded(body));
}
}

namespace Haptics {
namespace {
bool isEnabled = true;
int playedCount = 0;
}

void SetEnabled(bool enabled)
{
    isEnabled = enabled;
}
void Selection()
{
    playedCount += isEnabled;
}
void LightImpact()
{
    playedCount += isEnabled;
}
int PlayedCount()
{
    return playedCount;
}
}
