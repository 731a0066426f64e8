#include "sdk/QuillvanePlugin.h"

#include "engine/core/JsonRecords.h"
#include "framework/App.h"
#include "framework/CloudFlag.h"
#include "framework/CountDownManager.h"
#include "framework/GameDebug.h"
#include "shop/PurchaseSetting.h"

namespace {
std::unique_ptr<CountDownManager> countDowns;
}

void QuillvanePlugin::Prepare()
{
    PurchaseSetting::Instance = QVSetting::RuntimeLoad<PurchaseSetting>();
    countDowns = std::make_unique<CountDownManager>();
    countDowns->Load();
    if (App::GetInstallState() == App::InstallState::Upgrade)
        CloudFlag::ClearCache();
}

void QuillvanePlugin::Update()
{
    if (countDowns)
        countDowns->Update();
}

void QuillvanePlugin::Shutdown()
{
    if (countDowns)
        countDowns->Save();
    countDowns = nullptr;
}

void QuillvanePlugin::LogMarketEvent(std::string_view name, int platforms)
{
    GameDebug::Log("Market", "{} to {}", name, platforms);
}
