#include "cloud/mail/UIMail.h"

#include "cloud/mail/MailRewards.h"
#include "economy/GameRewardManager.h"
#include "engine/text/Text.h"
#include "framework/DB.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

static std::string AcceptedKey(const UINoticeData& notice)
{
    return "Mail_" + notice.id;
}

void UIMail::ShowOnce(const UIMailData& notice)
{
    if (DB::HasKey(AcceptedKey(notice)))
        return;
    CurrentUI().Get<UIMail>().config = notice;
    CurrentUI().Pop<UIMail>();
}

void UIMail::OnPreShow()
{
    Find<Text>("RewardTitle")->SetValue(config.title);
    Find<Text>("RewardTip")->SetValue(config.content);
    MailRewards(Find<Node>("RewardRoot").Get(), Find<Node>("RewardItem").Get()).Show(config.rewards);
}

// The reward window takes its place.
void UIMail::OnBackKey()
{
    DB::SetInt(AcceptedKey(config), 1);
    config.rewards.Accept("Mail");
    LocalUser::Current().SaveUserData();
    GameRewardManager::Instance()->Show(WindowMode::Pop);
}
