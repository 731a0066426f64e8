#include "shop/piggy_bank/PiggyBankRecord.h"

#include "framework/GameDebug.h"
#include "framework/SavedRecord.h"
#include "framework/tools/QVJson.h"
#include "shell/GlobalVars.h"
#include "shop/piggy_bank/PiggyBankSettingData.h"
#include "shop/purchases/PurchaseOrder.h"

#include <algorithm>

namespace {
constexpr const char *SaveKey = "UserPiggyBankData", *OtherKey = "PiggyBank_Other";

const PiggyBankSettingData& Settings()
{
    return *PiggyBankSettingData::Instance;
}

Ticks PeriodAt(int level)
{
    return Settings().LevelAt(level).CdHour * 3600 * TicksPerSecond;
}

bool IsTimeOf(const PiggyBankUserData& bank)
{
    const Ticks left = bank.endTick - GlobalVars::TimeNow();
    return left > 0 && left <= PeriodAt(bank.currentLevel);
}
}

void PiggyBankRecord::Load()
{
    PiggyBankUserData known;
    other = ReadSaved(OtherKey, known) ? std::optional(known) : std::nullopt;
    try {
        present = QVJson::FromEngineJson<PiggyBankUserData>(DB::GetString(SaveKey));
    } catch (const std::exception& e) {
        GameDebug::LogError(SaveKey, "{}", e.what());
        Reset();
    }
}

void PiggyBankRecord::Save() const
{
    DB::SetString(SaveKey, RecordText(*present));
    DB::SetString(OtherKey, other ? RecordText(*other) : "");
}

void PiggyBankRecord::Reset()
{
    other.reset();
    Begin(0);
}

void PiggyBankRecord::Begin(int level, int diamonds)
{
    present = { level, GlobalVars::TimeNow() + PeriodAt(level), diamonds };
    Save();
}

void PiggyBankRecord::PutIn(int diamonds)
{
    const int most = Settings().LevelAt(present->currentLevel).maxLimit;
    const int held = std::clamp(present->currentDiamond, 0, most);
    present->currentDiamond = std::max(present->currentDiamond, held + std::clamp(diamonds, 0, most - held));
    Save();
}

// --- Its time ---

// After a clock that was wrong for a while, each bank is there again as it was left.
bool PiggyBankRecord::FollowClock()
{
    if (!other || !IsTimeOf(*other) || IsTimeOf(*present))
        return false;
    std::swap(present, other);
    Save();
    return true;
}

Ticks PiggyBankRecord::TimeLeft() const
{
    return std::clamp<Ticks>(present->endTick - GlobalVars::TimeNow(), 0, PeriodAt(present->currentLevel));
}

// From the top level there is no way down. After a clock that was ahead, the next one is there already, but its time
// begins now.
void PiggyBankRecord::LevelDown()
{
    const int level = present->currentLevel;
    const bool hasNext = other && other->endTick > present->endTick;
    std::swap(present, other);
    if (hasNext)
        Begin(present->currentLevel, present->currentDiamond);
    else
        Begin(level < Settings().TopLevel() ? std::max(level - 1, 0) : level);
}

// --- Its sale ---

// What came in after the order stays. When the payment took so long that another bank is there, that one keeps
// all it holds, and becomes larger. An order that another save has had already is only for the very same bank.
bool PiggyBankRecord::OnSold(const PurchaseOrder& order, int level, int diamonds)
{
    const bool isPresent = present && present->endTick == order.offerEnd;
    if (!present || (order.wasGiven && !isPresent))
        return false;
    other.reset();
    Begin(std::max(present->currentLevel, std::min(level + 1, Settings().TopLevel())),
        std::max(present->currentDiamond - (isPresent ? diamonds : 0), 0));
    return true;
}
