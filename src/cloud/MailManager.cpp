/*
 * Fills the mail box by a chain of questions to the cloud, each asked when the one before is
 * answered: what the player has done with his mails, the messages themselves, their words in the
 * current language, and English words for those still without. Only then does the state become
 * Loaded; a failed question ends the chain in Failed. What has come, been deleted or been accepted
 * is kept apart from the list, which is built anew by each load.
 */
#include "cloud/MailManager.h"

#include "cloud/CloudLoginManager.h"
#include "cloud/client/CloudBucket.h"
#include "cloud/mail/GameMailManager.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/EnumName.h"
#include "home/HudManager.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"

#include <algorithm>

namespace {
constexpr std::size_t MostOlderMails = 10;

// One clause for each value, to be joined by Or; no values give no clauses.
std::vector<CloudClause> AnyOf(const char* key, const std::vector<std::string>& values)
{
    std::vector<CloudClause> clauses;
    for (const std::string& value : values)
        clauses.push_back(CloudClause::Equals(key, value));
    return clauses;
}
}

bool MailCloudData::IsNull(const std::string& text)
{
    return AppExtensions::IsNullOrWhiteSpace(text) || text == "BsonNull";
}

MailManager::MailManager()
    : SingleInstance(TakeNewest {})
{
}

bool MailManager::IsOpenAble()
{
    return LocalUser::Current().mergeLevel >= OpenLevel && ModuleSwitch::Instance->Mail.IsActive();
}

// --- Loading ---

void MailManager::Load()
{
    // Counted up even if no load follows, so that answers still on their way for an earlier
    // account are dropped. With load 1 waiting, a second call makes the number 2, and the answer
    // marked 1 is ignored.
    ++loadNumber;
    state = State::NotLoaded;
    mails.clear();
    const std::string account = CloudLoginManager::Instance()->Account();
    if (!IsOpenAble() || account.empty())
        return;
    state = State::Loading;
    received = MailUserData::Load();
    received.RefreshGotMail();
    Ask(MailCloudData::USER_MAIL_TABLE, UserMail::RecordOf(account),
        [this](const std::vector<CloudObject>& found) {
            userMail.Read(found);
            LoadMails();
        });
}

// After a failure the state is Failed, not NotLoaded, so this does not try again; only Load does.
void MailManager::LoadFirst()
{
    if (state == State::NotLoaded)
        Load();
}

// Answers that come after another load has begun are dropped.
void MailManager::Ask(const char* table, const CloudClause& clause, OnFound onFound)
{
    // The number is copied when the question is asked, while loadNumber is read when the answer
    // comes; the two differ once another load has begun.
    const auto onEnd = [this, number = loadNumber, onFound](const auto& found, const auto& outcome) {
        if (number != loadNumber)
            return;
        if (outcome.IsSuccess())
            onFound(found);
        else
            state = State::Failed;
    };
    CloudBucket(table).Query(clause, onEnd);
}

// For this account or everybody, and this build; and the oldest of those that have come before, whomever they
// are for now.
CloudClause MailManager::ForPlayer(const std::string& account) const
{
    using Is = CloudClause;
    const int build = App::Instance()->BuildVersionNum();
    const Is isNew = Is::And({
        Is::Or(AnyOf("Account", { account, "0" })),
        Is::Or({ Is::Equals("StartVersion", 0), Is::GreaterThanOrEqual("StartVersion", build) }),
        Is::Or({ Is::Equals("EndVersion", 0), Is::LessThanOrEqual("EndVersion", build) }),
    });
    std::vector<std::string> older = received.GetGotMailList();
    // The minimum keeps resize from filling a short list with empty ids: 3 stay 3, and 12 are cut
    // to the first 10.
    older.resize(std::min(older.size(), MostOlderMails));
    std::vector<Is> wanted = AnyOf("_id", older);
    wanted.push_back(isNew);
    return Is::Or(wanted);
}

void MailManager::LoadMails()
{
    const auto onFound = [this](const std::vector<CloudObject>& found) {
        mails.clear();
        for (const CloudObject& object : found) {
            const Mail mail { object };
            if (received.IsDeleteMail(mail.Id()) || !GameMailManager::IsAvailableMailForExtra(mail))
                continue;
            // Noted before its words are known, so a message that EndLoading drops for want of
            // words still counts as one that has come.
            received.AddGotMail(mail.Id());
            mails.push_back(mail);
        }
        // Words of an earlier load must go, or HasWords would find them and the messages would not
        // be asked for again.
        words.clear();
        LoadWords(EnumName(LocalizationManager::CurLanguage()),
            [this] { LoadWords(EnumName(GameLanguage::English), [this] { EndLoading(); }); });
    };
    Ask(MailCloudData::GAME_MAIL_TABLE, ForPlayer(CloudLoginManager::Instance()->Account()), onFound);
}

// Of those messages that have none yet.
void MailManager::LoadWords(const std::string& language, Action onEnd)
{
    std::vector<std::string> wanted;
    for (const Mail& mail : mails)
        if (!HasWords(mail))
            wanted.push_back(mail.Id());
    // Goes on at once when nothing is missing. An empty box thus passes through both languages
    // without a question and still ends as Loaded.
    if (wanted.empty())
        return onEnd();
    const auto onFound = [this, onEnd](const std::vector<CloudObject>& found) {
        for (const CloudObject& object : found) {
            const Words text { object };
            // Replaces an entry that is there already, so English words take the place of ones
            // with a blank title.
            words.insert_or_assign(text.MailID(), text);
        }
        onEnd();
    };
    Ask(MailCloudData::GAME_MAIL_LOCALIZATION_TABLE,
        CloudClause::And(
            { CloudClause::Equals("Language", language), CloudClause::Or(AnyOf("MailID", wanted)) }),
        onFound);
}

bool MailManager::HasWords(const Mail& mail) const
{
    const Words* text = GetMailLocalization(mail);
    return text && !MailCloudData::IsNull(text->Title());
}

void MailManager::EndLoading()
{
    // Whatever stays in the list has words with a title, in one language or the other.
    std::erase_if(mails, [this](const Mail& mail) {
        if (!HasWords(mail))
            GameDebug::LogError("MailManager", "多语言配置错误：{}", mail.Id());
        return !HasWords(mail);
    });
    state = State::Loaded;
    HudManager::RefreshData();
}

// --- Messages ---

const MailManager::Words* MailManager::GetMailLocalization(const Mail& mail) const
{
    // The pointer leads into the map and must not be kept beyond a new load, which clears it.
    const auto found = words.find(mail.Id());
    return found == words.end() ? nullptr : &found->second;
}

int MailManager::GetNoReadCount() const
{
    return static_cast<int>(
        std::ranges::count_if(mails, [this](const Mail& mail) { return !IsAccept(mail); }));
}

void MailManager::AcceptMail(const Mail& mail, Callback<bool> onAcceptMail)
{
    userMail.Accept(mail, std::move(onAcceptMail));
}

void MailManager::DeleteMail(const Mail& mail)
{
    // The id is copied first, because the mail may be an element of the very list that is erased
    // from below.
    const std::string id = mail.Id();
    received.DeleteMail(id);
    std::erase_if(mails, [&](const Mail& one) { return one.Id() == id; });
}

void MailManager::DeleteAllAccept()
{
    // Goes through a copy, since DeleteMail erases from mails during the loop.
    for (const Mail& mail : std::vector(mails))
        if (IsAccept(mail))
            DeleteMail(mail);
}

void MailManager::SortGameMailList()
{
    // Stable, so both groups keep their order: with A and C accepted, A B C D becomes B D A C.
    std::ranges::stable_partition(mails, [this](const Mail& mail) { return !IsAccept(mail); });
}
