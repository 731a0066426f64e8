#pragma once

#include "board/MergeRewards.h"
#include "cloud/mail/MailCloudData.h"

// What a message says besides its words: whom it is for, and what it brings.
namespace GameMailManager {
bool IsAvailableMailForExtra(const MailCloudData::GameMailCloudObject& mail);
MergeRewards GetRewards(const MailCloudData::GameMailCloudObject& mail); // of an available one
}
