#include "common_ui/dialog/StoryRow.h"

#include "engine/animation/Clip.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AnimationExtensions.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"

#include <algorithm>
#include <fmt/format.h>

using Type = DialogSettingData::DialogType;

namespace {
constexpr std::string_view ShowClip = "AniUIDialog_ShowCell";

void SetPicture(const Node& part, std::string_view image, std::string_view sprite)
{
    AppExtensions::SetSprite(AppExtensions::FindComponent<Image>(&part, image), sprite);
}

std::string Words(std::string_view key)
{
    return LocalizationManager::GetLocalizationStr(key);
}
}

Node* StoryRow::PartFor(const Line& line) const
{
    if (line.type != Type::Dialog)
        return row->FindDeep(line.type == Type::Picture ? "PictureCell" : "TaskCell");
    const bool isLeft = line.anchor == DialogSettingData::HeadAnchor::Left;
    return row->FindDeep(isLeft ? "DialogCellLeft" : "DialogCellRight");
}

void StoryRow::Show(const Line& line, bool isNew) const
{
    const Node* part = PartFor(line);
    for (const char* name : { "DialogCellLeft", "DialogCellRight", "PictureCell", "TaskCell" })
        row->FindDeep(name)->SetActive(part->Name() == name);
    Fill(*part, line);

    const auto animation = row->GetInChildren<ClipPlayer>();
    if (isNew)
        AnimationExtensions::CustomPlay(animation, ShowClip).Start();
    else
        AnimationExtensions::SetToEnd(animation, ShowClip);
}

void StoryRow::Fill(const Node& part, const Line& line)
{
    if (line.type == Type::Picture)
        return SetPicture(part, "ImagePicture", line.picture);
    AppExtensions::FindComponent<Text>(&part, "TextContent")->SetValue(Words(line.content));
    if (line.type == Type::Dialog)
        ShowSpeaker(part, line);
}

void StoryRow::ShowSpeaker(const Node& part, const Line& line)
{
    const int background = DialogSettingData::Instance->GetHeadBgID(line.head);
    SetPicture(part, "ImageHead", "dialog_" + line.head);
    SetPicture(part, "ImageHeadBG", fmt::format("npc{}_frame", background));
    SetPicture(part, "ImageNameBG", fmt::format("npc{}_name", background));
    AppExtensions::FindComponent<Text>(&part, "TextName")->SetValue(Words(line.head + "_name"));
}

// The template has room for short words; a bubble grows with longer ones.
float StoryRow::HeightFor(const Line& line) const
{
    const Node* part = PartFor(line);
    const float height = part->LocalRect().height;
    if (line.type != Type::Dialog)
        return height;
    const Ref<Text> words = AppExtensions::FindComponent<Text>(part, "TextContent");
    words->SetValue(Words(line.content));
    return height + std::max(0.f, words->PreferredSize().y - words->GetNode().LocalRect().height);
}
