#pragma once

#include "ui/UIWindow.h"

#include <functional>

class BundleRequest;
class Text;

// Covers the screen while a room loads, with pictures of the rooms that the player has finished. When a
// download gets stuck, it offers help and a way out.
class UILoading final : public UIWindow {
public:
    // It stays for at least this long, and never less than a second.
    UILoading& SetDuration(float seconds);
    UILoading& OnLoadingShown(Action callback); // once, when it covers the screen
    UILoading& AutoHideCondition(std::function<bool()> condition); // hides it as soon as that holds
    void ShowLoading();
    void HideLoading(); // as soon as it has been there long enough
    bool EndShow() const; // it has

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnPreHide() override;
    void OnHideOver() override;
    void OnUpdate() override;
    void OnDestroy() override;

    void ShowPhotos() const;
    void ShowDownload(const BundleRequest& request, float total);
    void RefreshTip();
    void StopListening();
    void AskForHelp();
    void AskToSkip();
    static void SkipDownload();

    Ref<Text> loadingTip;
    Ref<Button> helpBtn, skipDownloadBtn;
    float showTime = 0; // when it was shown, or a download last went on
    float duration = 0;
    bool needHide = false;
    bool showsProgress = false;
    float totalProgress = 0;
    bool asksToSkip = false; // a message box does
    Action onLoadingShown;
    std::function<bool()> autoHideCondition;
};
