#pragma once

#include <string>
#include <string_view>

// What the device is, and how much can be asked of it.
class DeviceInfo {
public:
    enum class PerformanceLevel { High, Medium, Low, VeryLow };
    enum class MemoryLevel { High, Medium, Low };
    enum class GPUCompany { Adreno, Mali, PowerVR, Intel, AMD, Nvdia, Other };

    // What the device says of itself.
    struct Facts {
        std::string graphicsName;
        int processorCount = 0;
        int processorFrequency = 0; // MHz
        int systemMemorySize = 0; // MB
        int screenHeight = 0; // pixels
        std::string brand, model; // "" when unknown
    };

    explicit DeviceInfo(const Facts& device);
    // This device, looked at when it is first asked for.
    static const DeviceInfo& Instance();

    PerformanceLevel Performance() const { return performance; }
    MemoryLevel Memory() const { return memory; }
    GPUCompany GpuCompany() const { return gpuCompany; }
    int AdrenoGpu() const { return adrenoGpu; } // the model's number; 0 for other chips

    static int GetIOSVersionID() { return 0; } // of an iPhone's system; 0 for all others

    static GPUCompany GetGpuCompany(std::string_view graphicsName);
    // The first number behind the prefix, whatever its case: -9999 when there is none, `defaultRet` without
    // the prefix.
    static int GetNumInString(std::string_view text, std::string_view prefix, int defaultRet = 0);

private:
    PerformanceLevel Classify() const;
    PerformanceLevel ClassifyAdreno() const;
    PerformanceLevel ClassifyChips() const;
    bool IsStrongPhone() const;

    Facts facts;
    GPUCompany gpuCompany;
    int adrenoGpu;
    MemoryLevel memory;
    PerformanceLevel performance;
};
