#include "cloud/sync/SaveProgress.h"

#include "framework/App.h"
#include "framework/DB.h"
#include "shell/LocalUser.h"
#include "shell/local_user/UserKeys.h"

#include <tuple>

SaveProgress SaveProgress::OfDevice()
{
    const LocalUser& user = LocalUser::Current();
    return { App::Instance()->BuildVersionNum(), DB::GetLong(UserKeys::SyncDate), user.mergeLevel,
        user.mergeExp };
}

SaveProgress SaveProgress::Of(const std::string& save)
{
    return { DB::ReadFromRaw(save, UserKeys::AppVer, 0),
        DB::ReadFromRaw(save, UserKeys::SyncDate, std::int64_t {}),
        DB::ReadFromRaw(save, UserKeys::MergeLevel, 1), DB::ReadFromRaw(save, UserKeys::MergeExp, 0) };
}

bool SaveProgress::IsFurtherThan(const SaveProgress& other) const
{
    return std::tie(level, exp) > std::tie(other.level, other.exp);
}
