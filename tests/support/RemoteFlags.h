#pragma once

#include "framework/CloudFlag.h"

#include <map>
#include <string>

// Remote configuration that a test writes: CloudFlag::Load<RemoteFlags>().
class RemoteFlags : public CloudFlagInterface {
public:
    static inline std::map<std::string, std::string, std::less<>> texts;
    static inline int updates = 0;

    void LoadServerFlag(const std::string&) override { }
    void SetLoadCondition(std::function<bool()>) override { }
    int GetIntFlag(std::string_view key) override { return GetIntFlag(key, 0); }
    int GetIntFlag(std::string_view key, int defaultValue) override
    {
        return texts.contains(key) ? std::stoi(GetStringFlag(key)) : defaultValue;
    }
    std::string GetStringFlag(std::string_view key) override
    {
        const auto found = texts.find(key);
        return found == texts.end() ? "" : found->second;
    }
    bool IsActive() const override { return true; }
    bool IsLoadComplete() const override { return true; }
    void Update() override { ++updates; }
    void ClearCache() override { texts.clear(); }
    void OnComplete(Action) override { }
};
