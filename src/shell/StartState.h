#pragma once

#include "framework/State.h"

// The state that the game starts in: it loads what all screens need, brings up the managers and shows the
// login screen, whose button leads to the home.
class StartState final : public State {
public:
    // Before the home is there, a file that came with the game and can't be used is the end.
    static void TellOfDamage(const BundleRequest& request);

protected:
    void OnFirstLoadStart() override;
    void OnLoadingUpdate() override;
    void OnSubscribeBundleLoadComplete(std::string_view bundle, int target, int loaded) override;
    Routine OnLoadComplete() override;
    void OnAfterComplete() override;
    void OnUnLoad() override;

private:
    void StartServices();
    void ShowLogin();
};
