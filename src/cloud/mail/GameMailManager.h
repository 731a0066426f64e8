#pragma once

#include "board/MergeRewards.h"
#include "cloud/mail/MailCloudData.h"

#include <optional>

// What a message says besides its words: whom it is for, and what it brings.
namespace GameMailManager {
bool IsAvailableMailForExtra(const MailCloudData::GameMailCloudObject& mail);
std::optional<MergeRewards> GetRewards(const MailCloudData::GameMailCloudObject& mail);
}
