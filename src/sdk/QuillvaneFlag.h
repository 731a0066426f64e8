#pragma once

#include "framework/CloudFlag.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

// Remote settings that come as one text, "Hearts,5|Name,abc". The device keeps the last one.
// Nothing uses them yet.
class QuillvaneFlag final : public CloudFlagInterface {
public:
    QuillvaneFlag() { LoadServerExtend(); }

    void LoadServerFlag(const std::string& data) override; // a blank text leaves what there is
    void SetLoadCondition(std::function<bool()>) override { } // there is nothing to fetch
    int GetIntFlag(std::string_view key) override { return GetIntFlag(key, 0); }
    int GetIntFlag(std::string_view key, int defaultValue) override;
    std::string GetStringFlag(std::string_view key) override;
    bool IsActive() const override { return isActive; }
    bool IsLoadComplete() const override { return isActive && onCompletes.empty(); }
    void Update() override;
    void ClearCache() override { }
    void OnComplete(Action callback) override { onCompletes.push_back(std::move(callback)); }

    const std::map<std::string, std::string, std::less<>>& GetDatas() const { return serverExtend; }
    void LoadServerExtend(); // what the device has kept

private:
    std::map<std::string, std::string, std::less<>> serverExtend;
    std::vector<Action> onCompletes;
    bool isActive = false;
};
