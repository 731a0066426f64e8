#include "cloud/MailManager.h"

MailManager::MailManager()
    : SingleInstance(TakeNewest {})
{
}

bool MailManager::IsOpenAble()
{
    return false;
}

void MailManager::Load() { }

bool MailManager::IsLoadOK() const
{
    return false;
}

const MailCloudData::LocalizationMailCloudObject* MailManager::GetMailLocalization(const Mail&) const
{
    return nullptr;
}

int MailManager::GetNoReadCount() const
{
    return 0;
}

bool MailManager::IsAccept(const Mail&) const
{
    return false;
}

void MailManager::AcceptMail(const Mail&, Callback<bool> onAcceptMail)
{
    onAcceptMail(false);
}

void MailManager::DeleteMail(const Mail&) { }

void MailManager::DeleteAllAccept() { }

void MailManager::SortGameMailList() { }

Ticks MailManager::GetPassTimeTicks(const Mail&) const
{
    return 0;
}
