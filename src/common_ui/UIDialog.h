#pragma once

#include "common_ui/dialog/StoryRow.h"
#include "framework/FlowManager.h"
#include "shell/DialogSettingData.h"
#include "ui/UIPopUp.h"

#include <optional>
#include <vector>

class LoopList;
class Text;
class TextMeshWriterEffect;

// The window in which the characters talk: a line for each tap, and at the end of a finished room its
// picture.
class UIDialog final : public UIPopUp {
public:
    // Shows one dialogue of a group, after those before it. `onComplete` runs once the window has gone,
    // however it was closed. False when there is no such dialogue: nothing follows then.
    static bool ShowDialog(const DialogSettingData::DialogGroup* group, int index, Action onComplete);
    // All lines at once, for reading it again.
    static void ShowWholeDialog(const DialogSettingData::DialogGroup& group, int index);

private:
    using DialogGroup = DialogSettingData::DialogGroup;
    struct Request {
        const DialogGroup* group;
        int index;
        Action onComplete;
        bool showsAll;
    };
    static bool Open(Request request);

    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnHideOver() override;
    void OnUpdate() override;
    void OnBackKey() override;

    // --- Its lines ---
    void TakeRequest();
    bool HasNext() const { return next < data->contents.size(); }
    void GoToNext();
    void ShowAll(float speed);
    void ShowLines(float speed);
    void FillRow(Node& row, int index);
    void RefreshView();
    void OnClickClose();

    // --- The pictures before the first line and after the last one (dialog/Pictures.cpp) ---
    void ShowBegin();
    void OnClickBegin();
    bool HasFinishImage() const;
    void ShowFinishImage();
    void ShowFinishText(const std::string& key);
    void WaitForTap();
    void OnClickFinishImage();

    std::optional<Request> request; // for the next showing
    const DialogGroup* group = nullptr;
    const DialogSettingData::DialogData* data = nullptr;
    Action onComplete;
    bool needShowHud = false; // this window has hidden it

    std::vector<const DialogSettingData::DialogItem*> lines; // that can be read
    std::size_t next = 0; // of the dialogue's lines
    int newLine = -1; // its row is still to pop up

    bool isBeginShown = false, canLeaveBegin = false;
    bool hasShownFinishImage = false;
    std::optional<FlowManager> flows; // of the picture at the end
    bool canGoOn = false, isFinishOver = false;

    std::optional<StoryRow> rowTemplate;
    Ref<LoopList> list;
    Ref<Text> title, textFinish;
    Ref<TextMeshWriterEffect> finishWriter;
    Ref<Node> textContinue, buttonSkip, buttonExit, buttonTop;
    Ref<Node> beginRoot, textButtonBegin;
    Ref<Node> finishRoot, finishEffects, finishTextRoot, finishTextBg, textButtonContinue;
};
