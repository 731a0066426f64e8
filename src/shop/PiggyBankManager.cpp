#include "shop/PiggyBankManager.h"

PiggyBankManager::PiggyBankManager()
    : SingleInstance(KeepFirst {})
{
}

bool PiggyBankManager::IsOpenAble()
{
    return false;
}
void PiggyBankManager::CheckData() { }
void PiggyBankManager::ReloadOnSyncToClient() { }

// --- What it holds ---

int PiggyBankManager::CurrentLevel() const
{
    return 0;
}
bool PiggyBankManager::IsMaxLevel() const
{
    return false;
}
int PiggyBankManager::CurDiamond() const
{
    return 0;
}
int PiggyBankManager::CurMinDiamond() const
{
    return 0;
}
int PiggyBankManager::CurMaxDiamond() const
{
    return 0;
}
int PiggyBankManager::NextMaxDiamond() const
{
    return 0;
}
float PiggyBankManager::CurProgress() const
{
    return 0;
}
int PiggyBankManager::CurPurchaseId() const
{
    return 0;
}
float PiggyBankManager::CurDiscount() const
{
    return 0;
}
std::string PiggyBankManager::GetTimeString() const
{
    return {};
}
bool PiggyBankManager::WaittingResetData() const
{
    return false;
}
bool PiggyBankManager::DiamondChanged() const
{
    return false;
}

void PiggyBankManager::OnGetStar(int) { }

// --- Buying ---

void PiggyBankManager::OnBuy() { }
int PiggyBankManager::DiamondsOf(int) const
{
    return 0;
}
void PiggyBankManager::OnSold(int) { }
int PiggyBankManager::LastBuyCount() const
{
    return 0;
}
bool PiggyBankManager::IsBuyingMaxLevel() const
{
    return false;
}
void PiggyBankManager::LevelDown() { }
void PiggyBankManager::RefreshView() { }

// --- Its windows ---

void PiggyBankManager::OnPopTipWindow() { }
bool PiggyBankManager::NeedPopTipWindow() const
{
    return false;
}
void PiggyBankManager::OnPopFullWindow() { }
bool PiggyBankManager::NeedPopFullWindow() const
{
    return false;
}
void PiggyBankManager::ResetPopFull() { }
void PiggyBankManager::PerDayLogic() { }
