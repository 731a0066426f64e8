#pragma once

#include "merging/MergeReward.h"
#include "ui/UIPopUp.h"

#include <array>
#include <optional>

class Image;
class Text;

// One play of the hat lottery. The window is made for it and goes with its end; HatLotteryManager decides, this
// shows.
class UIHatLottery final : public UIPopUp {
public:
    enum class OtherBoardType { None, Hide, Quit, Retry, SecondConfirm, Win }; // Hide: the hats can be picked

private:
    static constexpr std::size_t Hats = 4;
    using Slots = std::array<std::optional<MergeReward>, Hats>; // what lies under each hat

    struct Hat {
        Ref<Node> hat; // covers what lies there
        Ref<Image> hatImg, open, icon;
        Ref<Text> count;
    };
    struct Overlay;

    bool IsAwaited() const override { return !needDestory; }
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
    void OnHideOver() override;
    void OnBackKey() override { } // there are buttons to stop

    void ChangeOtherBoardType(OtherBoardType type);
    void RefreshRetryBoard() const;
    void Retry();
    void WatchAds();
    void Pay(); // another pick is paid
    void Finish(bool success);

    // --- The hats (ui_hat_lottery/Hats.cpp) ---
    void FindHats();
    void PrepareHats();
    void ShowHost(bool isAmazed, std::string_view says) const;
    void OnClickHat(std::size_t index);
    void PlaceRewards(std::vector<MergeReward> list, std::size_t picked, int won);
    void OpenHat(std::size_t index) const;
    void ShowCat(std::size_t index);
    void ShowPrize(std::size_t index);
    void OnWin(std::size_t index);
    void ChangeHats();

    // --- Rounds, and what has been won (ui_hat_lottery/Prizes.cpp) ---
    void RefreshHead() const;
    void ShowPreview(bool withMask);
    void HidePreview();
    void RefreshWon() const;
    static void FillCells(const Node& board, const std::vector<MergeReward>& rewards);
    Node* LastWonIcon() const;

    std::array<Hat, Hats> hats;
    Slots rewards;
    Ref<Node> previewBoard;
    double previewEnd = 0; // 0: it stays, or is hidden
    OtherBoardType currentType = OtherBoardType::None;
    bool isRetry = false; // the next pick has been paid
    bool needDestory = false; // the play is over
};
