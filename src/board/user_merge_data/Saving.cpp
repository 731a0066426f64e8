#include "board/GameDataText.h"
#include "board/UserMergeData.h"
#include "engine/core/JsonRecords.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "sdk/QuillvanePlugin.h"

#include <stdexcept>

namespace {
constexpr const char* Key = "UserMergeData";
constexpr const char* UnreadableKey = "UserMergeDataUnreadable";
// Set once the charges have been rolled by the present product tables.
constexpr const char* RerolledKey = "Fixed40200";
}

std::unique_ptr<UserMergeData> UserMergeData::LoadUserData()
{
    const std::string text = DB::GetString(Key);
    if (text.find_first_not_of(" \t\r\n") == std::string::npos) {
        DB::SetInt(RerolledKey, 1);
        return LoadAreaData();
    }

    auto data = std::make_unique<UserMergeData>();
    std::string error;
    if (!ParseRecord(text, *data, &error)) {
        // The player goes on with the start board; what was there is kept for support to mend.
        GameDebug::LogError("UserMergeData", error);
        DB::SetString(UnreadableKey, text);
        return LoadAreaData();
    }
    data->CheckUserData();
    if (DB::GetInt(RerolledKey) == 0) {
        DB::SetInt(RerolledKey, 1);
        data->RefeshAllContainer();
    }
    return data;
}

std::unique_ptr<UserMergeData> UserMergeData::LoadAreaData()
{
    const std::string text = GameDataText("MergeAreaData");
    if (text.empty())
        throw std::runtime_error("加载游戏区数据失败，请检查游戏区数据配置文件");
    auto data = std::make_unique<UserMergeData>(Json::parse(text).get<UserMergeData>());
    data->CheckUserData();
    return data;
}

void UserMergeData::SaveUserData(const UserMergeData* data)
{
    if (data)
        DB::SetString(Key, RecordText(*data));
    else
        QuillvanePlugin::GA.LogEvent("PerhapLossData");
}
