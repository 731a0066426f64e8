#include "events/merge_race/RaceName.h"

#include "common_ui/UIGameTips.h"
#include "engine/core/Strings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/LoopList.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/AppExtensions.h"
#include "shell/LocalUser.h"

#include <fmt/format.h>

namespace {
constexpr int InRow = 5, Portraits = RacePlayer::Portraits;
constexpr std::size_t ShortestName = 3, LongestName = 20;

// What is wrong with it; null for nothing. Names like "User123" are those of players who have none.
const char* FaultOf(const InputField& input)
{
    const std::string& name = input.Value();
    if (Strings::IsBlank(name) || Strings::ToLower(name).find("user") != std::string::npos)
        return "UI_Name_Illegal";
    if (input.Length() < ShortestName)
        return "UI_Name_TooShort";
    return input.Length() > LongestName ? "UI_Name_TooLong" : nullptr;
}
}

RaceName::RaceName(Node& ofWindow, Action onEnd)
    : panel(&ofWindow)
    , input(panel->FindDeep("InputName")->Get<InputField>())
    , portraits(panel->FindDeep("HeadListView")->Get<LoopList>())
    , onChosen(std::move(onEnd))
{
    portraits->SetFillRow([this](Node& row, int index) { FillRow(row, index); });
    panel->FindDeep("ButtonOK")->Get<Button>()->clicked.Add({ this, &RaceName::OnOk });
}

void RaceName::Show()
{
    if (panel->IsActive())
        return;
    panel->SetActive(true);
    input->SetValue(LocalUser::Current().nickName);
    selected = 1;
    portraits->Refill((Portraits + InRow - 1) / InRow);
}

void RaceName::Hide()
{
    panel->SetActive(false);
}

void RaceName::FillRow(Node& row, int index)
{
    for (int i = 0; i < InRow; ++i) {
        const int portrait = index * InRow + i + 1;
        const Ref<Node> cell = row.FindDeep(fmt::format("Head_{}", i + 1));
        cell->SetActive(portrait <= Portraits);
        cell->FindDeep("SelectBG")->SetActive(portrait == selected);
        cell->FindDeep("Select")->SetActive(portrait == selected);
        const Ref<Node> icon = cell->FindDeep("HeadIcon");
        AppExtensions::SetSprite(
            icon->Get<Image>(), portrait <= Portraits ? fmt::format("portrait{}", portrait) : "");
        icon->Get<Button>()->clicked.Clear();
        icon->Get<Button>()->clicked.Add([this, portrait] { Select(portrait); });
    }
}

void RaceName::Select(int portrait)
{
    selected = portrait;
    portraits->RefreshRows();
}

void RaceName::OnOk()
{
    if (const char* fault = FaultOf(*input))
        return UIGameTips::ShowLocalizationTips(fault);
    MergeRaceManager::Instance()->SetPlayerNameAndHead(input->Value(), fmt::format("portrait{}", selected));
    Hide();
    onChosen();
}
