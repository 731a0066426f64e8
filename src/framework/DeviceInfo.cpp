#include "framework/DeviceInfo.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/device/Device.h"
#include "engine/draw/Screen.h"
#include "framework/tools/EnumName.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <charconv>
#include <span>
#include <utility>

namespace {
constexpr int NoNumber = -9999;

DeviceInfo::Facts ThisDevice()
{
    Log::Info("processorType = {}", Device::Processor());
    Log::Info("processorCount  = {}", Device::ProcessorCount());
    Log::Info("graphicsDeviceName  = {}", Device::GraphicsName());
    Log::Info("processorFrequency = {}", Device::ProcessorMegahertz());
    Log::Info("operatingSystem  = {}", Device::SystemVersion());
    Log::Info("systemMemorySize  = {}", Device::MemoryMegabytes());
    return { .graphicsName = Device::GraphicsName(),
        .processorCount = Device::ProcessorCount(),
        .processorFrequency = Device::ProcessorMegahertz(),
        .systemMemorySize = Device::MemoryMegabytes(),
        .screenHeight = Screen::Height(),
        .brand = Device::Brand(),
        .model = Device::Model() };
}
}

const DeviceInfo& DeviceInfo::Instance()
{
    static const DeviceInfo device = [] {
        const DeviceInfo info { ThisDevice() };
        Log::Info("Performance  = {}", EnumName(info.Performance()));
        return info;
    }();
    return device;
}

DeviceInfo::DeviceInfo(const Facts& device)
    : facts(device)
    , gpuCompany(GetGpuCompany(device.graphicsName))
    , adrenoGpu(std::max(0, GetNumInString(device.graphicsName, "Adreno")))
{
    facts.brand = Strings::ToLower(facts.brand);
    facts.model = Strings::ToLower(facts.model);
    memory = facts.systemMemorySize < 1500 ? MemoryLevel::Low
        : facts.systemMemorySize < 2100    ? MemoryLevel::Medium
                                           : MemoryLevel::High;
    performance = memory == MemoryLevel::Low ? PerformanceLevel::VeryLow : Classify();
}

DeviceInfo::PerformanceLevel DeviceInfo::Classify() const
{
    const PerformanceLevel level = ClassifyChips();
    const bool isHuawei = facts.brand == "huawei" || facts.brand == "honor";
    const bool isTopHuawei = isHuawei
        && std::ranges::any_of(std::array { "vtr", "vky", "duk", "stf" },
            [this](const char* series) { return facts.model.find(series) != std::string::npos; });
    // Their chips do better than their names tell.
    const bool isUnderrated = isHuawei || (facts.brand == "samsung" && adrenoGpu == 0);
    return isTopHuawei || (isUnderrated && IsStrongPhone()) ? PerformanceLevel::High : level;
}

bool DeviceInfo::IsStrongPhone() const
{
    return facts.systemMemorySize >= 3501 && facts.processorFrequency >= 1951 && facts.processorCount > 7;
}

DeviceInfo::PerformanceLevel DeviceInfo::ClassifyChips() const
{
    if (adrenoGpu != 0)
        return ClassifyAdreno();
    if (gpuCompany == GPUCompany::Intel || gpuCompany == GPUCompany::AMD || gpuCompany == GPUCompany::Nvdia)
        return PerformanceLevel::High;
    if (facts.processorCount < 4)
        return PerformanceLevel::VeryLow;
    if (facts.processorFrequency > 1950 && facts.screenHeight > 1000 && memory == MemoryLevel::High)
        return PerformanceLevel::Medium;
    if (facts.processorFrequency >= 1451 && facts.screenHeight > 700)
        return PerformanceLevel::Low;
    return PerformanceLevel::VeryLow;
}

DeviceInfo::PerformanceLevel DeviceInfo::ClassifyAdreno() const
{
    struct Range {
        int from;
        PerformanceLevel level;
    };
    // From the 600s on, the last two digits tell the class.
    static constexpr Range NewModels[] { { 30, PerformanceLevel::High }, { 10, PerformanceLevel::Medium },
        { 0, PerformanceLevel::Low } };
    static constexpr Range OldModels[] { { 530, PerformanceLevel::High }, { 510, PerformanceLevel::Medium },
        { 506, PerformanceLevel::Low }, { 500, PerformanceLevel::VeryLow }, { 431, PerformanceLevel::Low },
        { 430, PerformanceLevel::Medium }, { 410, PerformanceLevel::Low }, { 331, PerformanceLevel::VeryLow },
        { 330, PerformanceLevel::Low }, { 0, PerformanceLevel::VeryLow } };
    const auto levelOf = [](std::span<const Range> ranges, int number) {
        return std::ranges::find_if(ranges, [number](const Range& range) {
            return number >= range.from;
        })->level;
    };
    return adrenoGpu >= 600 ? levelOf(NewModels, adrenoGpu % 100) : levelOf(OldModels, adrenoGpu);
}

DeviceInfo::GPUCompany DeviceInfo::GetGpuCompany(std::string_view graphicsName)
{
    static constexpr std::pair<std::string_view, GPUCompany> Names[] { { "adreno", GPUCompany::Adreno },
        { "mali", GPUCompany::Mali }, { "powervr", GPUCompany::PowerVR }, { "intel", GPUCompany::Intel },
        { "amd", GPUCompany::AMD }, { "radeon", GPUCompany::AMD }, { "nvdia", GPUCompany::Nvdia },
        { "geforce", GPUCompany::Nvdia } };
    const std::string name = Strings::ToLower(graphicsName);
    for (const auto& [part, company] : Names)
        if (name.find(part) != name.npos)
            return company;
    return GPUCompany::Other;
}

int DeviceInfo::GetNumInString(std::string_view text, std::string_view prefix, int defaultRet)
{
    const std::string lower = Strings::ToLower(text);
    const std::string start = Strings::ToLower(prefix);
    const std::size_t found = lower.find(start);
    if (found == lower.npos)
        return defaultRet;
    const std::size_t digit = lower.find_first_of("0123456789", found + start.size());
    int number = 0;
    if (digit == lower.npos
        || std::from_chars(lower.data() + digit, lower.data() + lower.size(), number).ec != std::errc {})
        return NoNumber;
    return number;
}
