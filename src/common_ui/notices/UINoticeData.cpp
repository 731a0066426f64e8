#include "common_ui/notices/UINoticeData.h"

#include "engine/core/Clock.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"

#include <limits>

namespace {
constexpr Ticks Never = std::numeric_limits<Ticks>::max();

// A date that cannot be read is no reason to show the notice at a wrong time.
bool IsDue(const UINoticeData& notice)
{
    const auto dateOf = [](const std::string& text, Ticks ofBlank) {
        return AppExtensions::IsNullOrWhiteSpace(text) ? ofBlank : AppExtensions::ToDate(text);
    };
    const Ticks start = dateOf(notice.startTime, 1), end = dateOf(notice.endTime, Never),
                now = Clock::LocalNow();
    return start > 0 && start <= now && now <= end;
}
}

bool UINoticeData::IsAvailable() const
{
    const int build = App::Instance()->BuildVersionNum();
    return !id.empty() && !AppExtensions::IsNullOrWhiteSpace(content)
        && (maxVersion <= 0 || build <= maxVersion) && (minVersion <= 0 || build >= minVersion)
        && (userType == 0 || userType == static_cast<int>(App::GetInstallState())) && IsDue(*this);
}
