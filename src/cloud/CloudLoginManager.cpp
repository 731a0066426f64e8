#include "cloud/CloudLoginManager.h"

CloudLoginManager::CloudLoginManager(SyncMode mode)
    : SingleInstance(RefuseSecond { "重复的单例：CloudLoginManager" })
    , syncMode(mode)
{
}

void CloudLoginManager::AutoLogin() { }

void CloudLoginManager::NewRegisterToLoginWithSocial(const PlatformAccount::Player&, Action, Action onError)
{
    onError();
}

void CloudLoginManager::LogOut() { }

bool CloudLoginManager::SyncDataToClient()
{
    return false;
}

void CloudLoginManager::UploadUserData(Action, Action) { }

void CloudLoginManager::Update() { }
