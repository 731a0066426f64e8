#include "shell/LocalUser.h"

#include "board/MergeLevelManager.h"
#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/NewChainManager.h"
#include "framework/DB.h"
#include "shell/settings/ChainSettingData.h"

LocalUser& LocalUser::Current()
{
    static LocalUser current;
    return current;
}

void LocalUser::AddCoin(int count, std::string_view, bool)
{
    if (count > 0)
        DB::SetInt("UserCoin", coins += count);
}

void LocalUser::AddMoney(int count, std::string_view)
{
    if (count > 0)
        DB::SetInt("UserDiamond", diamond += count);
}

void LocalUser::AddStar(int count, std::string_view, bool)
{
    if (count > 0)
        DB::SetInt("UserStar", star += count);
}

bool LocalUser::UseCoin(int count, std::string_view)
{
    if (count < 0 || coins < count)
        return false;
    DB::SetInt("UserCoin", coins -= count);
    return true;
}

bool LocalUser::UseDiamond(int count, std::string_view)
{
    if (count < 0 || diamond < count)
        return false;
    DB::SetInt("UserDiamond", diamond -= count);
    return true;
}

void LocalUser::AddMergeExp(int exp, std::string_view, bool)
{
    const MergeLevelManager* levels = MergeLevelManager::Instance();
    mergeExp += exp;
    int needed = levels->GetLevelExp(mergeLevel);
    while (needed > 0 && mergeExp >= needed) {
        LevelUp(levels->GetLevelReward(mergeLevel, false));
        mergeExp -= needed;
        needed = levels->GetLevelExp(mergeLevel);
    }
    DB::SetInt("MergeExp", mergeExp);
    MergeLogic::Instance()->SendLevelReward();
}

void LocalUser::LevelUp(const std::vector<MergeReward>& rewards)
{
    if (ChainSettingData::Instance->isNewRule) {
        if (auto* chains = NewChainManager::Instance())
            chains->OnLevelUp(false);
    } else if (auto* chains = ChainManager::Instance())
        chains->OnLevelUp();
    MergeLogic::Instance()->SaveLevelReward(rewards);
    DB::SetInt("MergeLevel", ++mergeLevel);
    waittingShowLevelUp = true;
}

void LocalUser::RefreshUseCoin(int) const { }
void LocalUser::RefreshUseDiamond(int) const { }
void LocalUser::RefreshAddCoin(int) const { }
void LocalUser::RefreshAddDiamond(int) const { }
void LocalUser::RefreshAddStar(int) const { }

void LocalUser::SetFreeCDChance(int chances)
{
    DB::SetInt("FreeCDChance", freeCDChance = chances);
}
