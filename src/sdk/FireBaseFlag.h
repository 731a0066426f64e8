#pragma once

#include "framework/CloudFlag.h"

#include <string>
#include <string_view>
#include <vector>

class RemoteSettings;

// Remote settings as the device knows them: those that were fetched last, also before this run has fetched
// any.
class FireBaseFlag final : public CloudFlagInterface {
public:
    void LoadServerFlag(const std::string& data) override; // `data` is not used
    void SetLoadCondition(std::function<bool()> condition) override;
    int GetIntFlag(std::string_view key) override { return GetIntFlag(key, 0); }
    int GetIntFlag(std::string_view key, int defaultValue) override;
    std::string GetStringFlag(std::string_view key) override;
    bool IsActive() const override;
    bool IsLoadComplete() const override { return state == State::Complete; }
    void Update() override;
    void ClearCache() override;
    void OnComplete(Action callback) override;

    static void KeepValues(const RemoteSettings& settings); // on the device, in place of all earlier ones

private:
    enum class State { None, Fetching, Complete };

    void OnFetched();

    State state = State::None;
    std::vector<Action> onCompletes;
    std::function<bool()> loadCondition; // of a later fetch
    float conditionFetchStartTime = 0; // 0 until the condition holds
    std::shared_ptr<bool> life = std::make_shared<bool>(); // for answers that come too late
};
