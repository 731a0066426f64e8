#include "board/UserMergeData.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Strings.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "merging/GameDataText.h"
#include "sdk/QuillvanePlugin.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace {
constexpr const char* Key = "UserMergeData";
constexpr const char* UnreadableKey = "UserMergeDataUnreadable";
constexpr const char* UnknownItemsKey = "UserMergeDataUnknownItems";
// Set once the charges have been rolled by the present product tables.
constexpr const char* RerolledKey = "Fixed40200";

MadeAhead<std::pair<std::string, UserMergeData>> readAhead; // the saved text and what it says

template <class T> bool IsReadable(const Json& json)
{
    try {
        json.get<T>();
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

// A bad value costs its own cell, and no other.
template <class T> void MendValues(Json& values)
{
    for (Json& value : values)
        if (!IsReadable<T>(value))
            value = T {};
}

template <class T> void MendGrid(Json& grid)
{
    if (!grid.is_object() || !grid["values"].is_array())
        return;
    grid["row"] = Position::ColumnCount;
    grid["col"] = Position::RowCount;
    MendValues<T>(grid["values"]);
    while (grid["values"].size() < BoardCells.size())
        grid["values"].push_back(T {});
}

template <class T> void MendList(Json& list)
{
    if (list.is_array())
        std::erase_if(list.get_ref<Json::array_t&>(), std::not_fn(IsReadable<T>));
}

// Reads as much as there is. False for what is no board at all.
bool ReadDamaged(const std::string& text, UserMergeData& data)
{
    Json json = ParseJson(text, false);
    if (!json.is_object())
        return false;
    for (const char* grid : { "mergeItems", "bagItems" })
        MendGrid<UserMergeData::MergeItem>(json[grid]);
    for (const char* grid : { "bagLockInfos", "bagProgress" })
        MendGrid<int>(json[grid]);
    if (Json& book = json["mergedInfos"]; book.is_object())
        for (Json& column : book)
            MendValues<int>(column);
    MendList<UserMergeData::RewardItem>(json["rewardItems"]);
    MendList<UserMergeData::ContainerBag>(json["containerBag"]);
    if (!IsReadable<UserMergeData::ArrayMergeItem>(json["mergeItems"]))
        return false;
    // What is still wrong is missing from then on.
    for (auto& [name, member] : json.items())
        if (!IsReadable<UserMergeData>({ { name, member } }))
            member = nullptr;
    data = json.get<UserMergeData>();
    return true;
}
}

void UserMergeData::ReadAhead()
{
    if (const std::string text = DB::GetString(Key); !Strings::IsBlank(text))
        readAhead.Begin([text] { return std::pair { text, RecordFrom<UserMergeData>(text) }; });
}

std::unique_ptr<UserMergeData> UserMergeData::LoadUserData()
{
    const std::string text = DB::GetString(Key);
    if (Strings::IsBlank(text)) {
        DB::SetInt(RerolledKey, 1);
        return LoadAreaData();
    }

    auto data = std::make_unique<UserMergeData>();
    if (auto ahead = readAhead.Take(); ahead && ahead->first == text) // another save may have come meanwhile
        *data = std::move(ahead->second);
    else if (std::string error; !ParseRecord(text, *data, &error)) {
        // What was there is kept for support to mend.
        GameDebug::LogError("UserMergeData", error);
        DB::SetString(UnreadableKey, text);
        if (!ReadDamaged(text, *data))
            return LoadAreaData();
    }
    data->unknownItems = DB::GetList<UnknownItem>(UnknownItemsKey);
    data->CheckUserData();
    if (DB::GetInt(RerolledKey) == 0) {
        DB::SetInt(RerolledKey, 1);
        data->RefeshAllContainer();
    }
    return data;
}

std::unique_ptr<UserMergeData> UserMergeData::LoadAreaData()
{
    auto data = std::make_unique<UserMergeData>(RecordFrom<UserMergeData>(
        GameDataText("MergeAreaData", "加载游戏区数据失败，请检查游戏区数据配置文件")));
    data->CheckUserData();
    return data;
}

void UserMergeData::SaveUserData(const UserMergeData* data)
{
    if (!data) {
        QuillvanePlugin::GA.LogEvent("PerhapLossData");
        return;
    }
    DB::SetString(Key, RecordText(*data));
    if (!data->unknownItems.empty())
        DB::SetList(UnknownItemsKey, data->unknownItems);
    else if (DB::HasKey(UnknownItemsKey))
        DB::SetString(UnknownItemsKey, "");
}
