#include "engine/device/Notifications.h"

#include "engine/device/DesktopNotes.h"

#include <utility>

namespace Notifications {
namespace {
std::vector<Scheduled> scheduled;
std::string opened;
}

void Schedule(Notification notification, float seconds)
{
    const Ticks span = static_cast<Ticks>(static_cast<double>(seconds) * TicksPerSecond);
    scheduled.push_back({ std::move(notification), Clock::UtcNow() + span });
}

void CancelAll()
{
    scheduled.clear();
}

std::string TakeOpened()
{
    return std::exchange(opened, {});
}

void SetOpened(std::string data)
{
    opened = std::move(data);
}

const std::vector<Scheduled>& All()
{
    return scheduled;
}

void RunFrame()
{
    std::erase_if(scheduled, [](const Scheduled& one) {
        const bool isDue = one.utcTime <= Clock::UtcNow();
        if (isDue)
            DesktopNotes::Show(one.notification);
        return isDue;
    });
    DesktopNotes::RunFrame();
}
}
