/*
 * Shows a story dialogue as a list that grows line by line. Open checks a request and stores it in
 * the window; OnPreShow takes it and fills lines with what came before, and GoToNext or ShowAll
 * bring further lines from data into the list through ShowLines. OnHideOver calls whoever waited.
 * lines holds pointers into the dialogue group, so the group must outlive the window's use of it.
 */
#include "common_ui/UIDialog.h"

#include "common_ui/GoToBoard.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoopList.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "home/HudManager.h"
#include "home/UIBuild.h"
#include "ui/StateUI.h"
#include "ui/TextMeshWriterEffect.h"

#include <utility>

namespace {
constexpr std::string_view TAG = "UIDialog";
constexpr float ReadingSpeed = 2000, SkippingSpeed = 5000; // of the list, in pixels a second
constexpr float NearTop = 30;
}

bool UIDialog::ShowDialog(const DialogGroup* group, int index, Action onComplete)
{
    return Open({ group, index, std::move(onComplete), false });
}

void UIDialog::ShowWholeDialog(const DialogGroup& group, int index)
{
    Open({ &group, index, nullptr, true });
}

// On false no window opens and onComplete is not called, so the caller has to go on by itself.
bool UIDialog::Open(Request request)
{
    if (!request.group) {
        GameDebug::LogError(TAG, "对话分组数据为空");
        return false;
    }
    if (!request.group->FindDataByIndex(request.index)) {
        GameDebug::LogError(
            TAG, "未找到指定索引的对话，分组ID:{} 索引：{}", request.group->groupId, request.index);
        return false;
    }
    auto& window = CurrentUI().Get<UIDialog>();
    // Before Pop, as OnPreShow reads it.
    window.request = std::move(request);
    CurrentUI().Pop(window);
    return true;
}

void UIDialog::OnCreate()
{
    rowTemplate.emplace(Find<Node>("Cell"));
    list = Find<LoopList>("ItemListView");
    title = Find<Text>("TextTitle");
    textContinue = Find<Node>("TextContinue");
    buttonSkip = Find<Node>("ButtonSkip");
    buttonExit = Find<Node>("ButtonExit");
    buttonTop = Find<Node>("ButtonTop");
    beginRoot = Find<Node>("BeginRoot");
    textButtonBegin = Find<Node>("TextButtonBegin");
    finishRoot = Find<Node>("FinishImageRoot");
    finishEffects = Find<Node>("EffectRoot");
    finishTextRoot = Find<Node>("TextFinishRoot");
    finishTextBg = Find<Node>("TextFinishBg");
    textFinish = Find<Text>("TextFinish");
    finishWriter = Find<TextMeshWriterEffect>("TextFinish");
    textButtonContinue = Find<Node>("TextButtonContinue");

    list->SetRowHeight([this](int i) { return rowTemplate->HeightFor(*lines[static_cast<std::size_t>(i)]); });
    list->SetFillRow([this](Node& row, int index) { FillRow(row, index); });
    AddClickEvent("ButtonMask", [this] { GoToNext(); });
    AddClickEvent("Viewport", [this] { GoToNext(); });
    AddClickEvent("ButtonClose", [this] { OnClickClose(); });
    AddClickEvent("ButtonExit", [this] { OnClickClose(); });
    AddClickEvent("ButtonSkip", [this] { ShowAll(SkippingSpeed); });
    AddClickEvent("ButtonTop", [this] { list->ScrollTo(0, SkippingSpeed); });
    AddClickEvent("ButtonBegin", [this] { OnClickBegin(); });
    AddClickEvent("ButtonContinue", [this] { OnClickFinishImage(); });
}

void UIDialog::OnPreShow()
{
    // Before TakeRequest changes lines, to which the rows refer by index. ShowLines also takes an
    // empty list as the sign of a fresh dialogue.
    list->Clear();
    TakeRequest();
    if (HudManager::IsAcitve()) {
        // Set here but not cleared in the other case: a dialogue that follows another finds the
        // home screen hidden already and must not lose the flag.
        needShowHud = true;
        HudManager::Hide();
    }
    finishRoot->SetActive(false);
    hasShownFinishImage = false;
    RefreshView();
}

void UIDialog::OnShowOver()
{
    // next is above 0 when ShowAll has put in the lines already.
    if (!isBeginShown && next == 0)
        GoToNext();
}

// The story so far comes first.
void UIDialog::TakeRequest()
{
    if (!request)
        return;
    // Emptied as it is taken, so showing the window again without a new request keeps the present
    // dialogue.
    const Request taken = *std::exchange(request, std::nullopt);
    group = taken.group;
    data = group->FindDataByIndex(taken.index);
    onComplete = taken.onComplete;
    lines.clear();
    next = 0;
    // An index of 2 brings in the lines of dialogues 0 and 1.
    for (int i = 0; i < taken.index; ++i)
        for (const auto& line : group->datas[static_cast<std::size_t>(i)].contents)
            lines.push_back(&line);
    isBeginShown = taken.index == 0 && !taken.showsAll && !group->beginData.image1.empty();
    beginRoot->SetActive(false);
    if (isBeginShown)
        ShowBegin();
    if (taken.showsAll)
        ShowAll(0);
}

// Who waited may open the next dialogue. The home screen comes back after the last one.
void UIDialog::OnHideOver()
{
    // Taken out before the call, which may open the window again with its own onComplete.
    std::exchange(onComplete, nullptr)();
    const bool isOver = !Activite();
    // isOver is asked first, so needShowHud stays set while another dialogue is open.
    if (isOver && std::exchange(needShowHud, false) && !CurrentUI().IsActive<UIBuild>() && !IsOnAnyBoard())
        HudManager::Show();
}

void UIDialog::OnUpdate()
{
    const float scrolled = list->ContentRect().Max().y - list->GetNode().LocalRect().Max().y;
    buttonTop->SetActive(scrolled > NearTop && !isBeginShown);
    if (flows)
        flows->Update();
}

void UIDialog::OnBackKey()
{
    if (HasNext() && !hasShownFinishImage)
        GoToNext();
    else
        OnClickClose();
}

void UIDialog::OnClickClose()
{
    // The base class is called by name; the own OnBackKey would lead back here without end once no
    // line is left.
    if (HasFinishImage())
        ShowFinishImage();
    else
        UIPopUp::OnBackKey();
}

// --- Its lines ---

void UIDialog::GoToNext()
{
    if (isBeginShown || !HasNext())
        return;
    lines.push_back(&data->contents[next++]);
    // Set before ShowLines, since filling the rows reads it. FillRow clears it, so the line counts
    // as new once and not again when it is scrolled back into view.
    newLine = static_cast<int>(lines.size()) - 1;
    ShowLines(ReadingSpeed);
}

void UIDialog::ShowAll(float speed)
{
    while (HasNext())
        lines.push_back(&data->contents[next++]);
    ShowLines(speed);
}

// What is read stays where it is until the list moves on.
void UIDialog::ShowLines(float speed)
{
    const float top = list->ContentRect().Max().y;
    const int count = static_cast<int>(lines.size()), shown = list->Count();
    list->Refill(count, shown == 0 ? count - 2 : 0);
    // Refill may place the content anew. If its top was at 500 and is now at 200, it moves by 300.
    if (shown > 0)
        list->MoveContent({ 0, top - list->ContentRect().Max().y });
    list->ScrollTo(count - 1, speed);
    RefreshView();
}

void UIDialog::FillRow(Node& row, int index)
{
    StoryRow(&row).Show(*lines[static_cast<std::size_t>(index)], index == newLine);
    if (index == newLine)
        newLine = -1;
}

void UIDialog::RefreshView()
{
    title->SetValue(
        LocalizationManager::GetLocalizationStr(data->title.empty() ? group->title : data->title));
    textContinue->SetActive(!isBeginShown && HasNext());
    buttonSkip->SetActive(!isBeginShown && HasNext());
    buttonExit->SetActive(!isBeginShown && !HasNext());
}
