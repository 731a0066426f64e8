#include "common_ui/develop/UIDevelop.h"

#include "engine/Engine.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/InputField.h"
#include "framework/App.h"
#include "framework/CountrySettingData.h"
#include "framework/DB.h"
#include "framework/app/AppKeys.h"
#include "shell/MergeProjectSetting.h"

#include <algorithm>

// A change of the server takes effect with the next start.
void UIDevelop::BindServer()
{
    Find<Dropdown>("DropdownBundleServer")->valueChanged.Add([](int type) {
        App::SetBundleServerType(static_cast<GameBundleManager::RemoteServerType>(type));
        Application::Quit();
    });
    AddClickEvent("ButtonCDN", [this] { ChangeCountry(Find<InputField>("InputChangeCDN")->Value()); });
    Find<Node>("ButtonCloseDevelopMode")->SetActive(!App::Instance()->IsDevelopPackage());
    AddClickEvent("ButtonCloseDevelopMode", [] {
        App::SetDevelopMode(false);
        DB::DeleteKey(AppKeys::BundleServerType);
        Application::Quit();
    });
}

void UIDevelop::ChangeCountry(std::string_view countryCode)
{
    countryCode.remove_prefix(std::min(countryCode.find_first_not_of(' '), countryCode.size()));
    countryCode = countryCode.substr(0, countryCode.find(' '));
    if (!std::ranges::count(
            CountrySettingData::Instance->countrys, countryCode, &CountrySettingData::Country::country_code))
        return;
    const QVProject::CDNResult servers = MergeProjectSetting::GetCurrent()->GetBestCDN(countryCode);
    App::StartCoroutineWork([servers] {
        return GameBundleManager::Init(App::BundleServerType(), servers.bestCdnUrl, servers.backupCdnUrls);
    });
    Close();
}
