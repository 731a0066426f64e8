#include "shell/Edition.h"

#include "engine/core/Contains.h"
#include "shell/MergeProjectSetting.h"

#include <initializer_list>

static bool IsOneOf(std::initializer_list<std::int64_t> editions)
{
    return Contains(editions, MergeProjectSetting::Code());
}

bool Edition::HasUpgradeGift()
{
    return IsOneOf({ 305 });
}
bool Edition::InvitesToSignIn()
{
    return IsOneOf({ 305 });
}
bool Edition::HasOneLanguage()
{
    return IsOneOf({ 319 });
}
bool Edition::TracesLogin()
{
    return IsOneOf({ 319 });
}
bool Edition::ReplacesRetiredItems()
{
    return IsOneOf({ 305 });
}
bool Edition::HadSurplusChain()
{
    return IsOneOf({ 319 });
}
bool Edition::CopiesAllButOwnChains()
{
    return IsOneOf({ 319 });
}
bool Edition::KeepsSavesAsFiles()
{
    return IsOneOf({ 305, 318 });
}

bool Edition::BurstsWebs()
{
    return IsOneOf({ 319, 3192 });
}
bool Edition::HidesSlotOfMissing()
{
    return IsOneOf({ 319, 3192 });
}
bool Edition::MarksUnmetItems()
{
    return IsOneOf({ 319, 3192 });
}
bool Edition::HasLargeTipArrow()
{
    return IsOneOf({ 318, 3182 });
}
bool Edition::HasFormerSprites()
{
    return IsOneOf({ 305 });
}
bool Edition::HasBrightRoomList()
{
    return IsOneOf({ 318, 3182 });
}
bool Edition::HasOtherHome()
{
    return IsOneOf({ 319, 3192 });
}
