#include "shell/DialogSettingData.h"

#include "engine/core/JsonRecords.h"
#include "framework/GameDebug.h"

#include <algorithm>

void DialogSettingData::Load()
{
    Instance = RuntimeLoad<DialogSettingData>();
}

const DialogSettingData::DialogData* DialogSettingData::DialogGroup::FindDataByIndex(int index) const
{
    if (index >= 0 && index < static_cast<int>(datas.size()))
        return &datas[static_cast<std::size_t>(index)];
    GameDebug::LogError(
        "DialogSettingData", "未找到指定索引的对话数据，groupId:{} index：{}", groupId, index);
    return nullptr;
}

int DialogSettingData::DialogGroup::FindIndexByTrigger(TriggerType type, int furnitureId) const
{
    const auto found = std::ranges::find_if(datas, [&](const DialogData& data) {
        return data.trigger.type == type
            && (type != TriggerType::BuildFurniture || data.trigger.furnitureId == furnitureId);
    });
    return found == datas.end() ? -1 : static_cast<int>(found - datas.begin());
}

const std::vector<std::string>& DialogSettingData::HeadBg::GetHeadList()
{
    return Instance->heads;
}

int DialogSettingData::GetHeadBgID(std::string_view head) const
{
    const auto found = std::ranges::find(headsBgs, head, &HeadBg::name);
    return found == headsBgs.end() ? 1 : found->id;
}

const DialogSettingData::DialogGroup* DialogSettingData::FindGroupById(int groupId) const
{
    const auto found = std::ranges::find(groups, groupId, &DialogGroup::groupId);
    return found == groups.end() ? nullptr : &*found;
}
