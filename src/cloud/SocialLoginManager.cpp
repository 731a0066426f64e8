#include "cloud/SocialLoginManager.h"

SocialLoginManager::SocialLoginManager()
    : SingleInstance(RefuseSecond { "重复的单例!" })
{
}

void SocialLoginManager::Login(Action, Action onFailed, SocialPlatform)
{
    onFailed();
}

void SocialLoginManager::LogOut() { }

void SocialLoginManager::Update() { }

bool SocialLoginManager::HasLogined() const
{
    return false;
}
