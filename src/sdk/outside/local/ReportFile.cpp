#include "sdk/outside/local/ReportFile.h"

#include "engine/files/Files.h"
#include "sdk/TimeText.h"

#include <fstream>
#include <regex>

namespace {
constexpr std::size_t LongestText = 1000;

std::string WithoutAddresses(const std::string& text)
{
    static const std::regex address(
        R"([^\s"',]*://[^\s"',]*|[^\s"',]+@[^\s"',]+|\d{1,3}(\.\d{1,3}){3}(:\d+)?)");
    return std::regex_replace(text.substr(0, LongestText), address, "<address>");
}

void CleanTexts(Json& value)
{
    if (value.is_string())
        value = WithoutAddresses(value.get<std::string>());
    else if (value.is_structured())
        for (Json& part : value)
            CleanTexts(part);
}
}

ReportFile::ReportFile(std::string path_, std::size_t limit_)
    : path(std::move(path_))
    , limit(limit_)
    , isOpen(Files::Exists(path))
{
    if (isOpen)
        size = Files::Read(path).value_or("").size();
}

void ReportFile::Write(std::string_view service, std::string_view report, const Json& fields)
{
    if (!isOpen)
        return;
    Json line { { "time", TimeText(Clock::LocalNow()) }, { "service", service }, { "report", report } };
    line.update(fields);
    CleanTexts(line);
    const std::string text = line.dump(-1, ' ', false, Json::error_handler_t::replace) + "\n";
    if (size + text.size() > limit)
        Shorten();
    size += text.size();
    std::ofstream(path, std::ios::app) << text;
}

// The newer half stays.
void ReportFile::Shorten()
{
    const std::string text = Files::Read(path).value_or("");
    const std::size_t end = text.find('\n', text.size() / 2);
    const std::string kept = end == text.npos ? "" : text.substr(end + 1);
    Files::Write(path, kept);
    size = kept.size();
}
