#include "common_ui/develop/UIDevelop.h"

#include "cloud/MergeSyncAdapter.h"
#include "common_ui/UIGameTips.h"
#include "engine/Engine.h"
#include "engine/device/ClipboardHelper.h"
#include "engine/text/Text.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Toggle.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "framework/app/AppKeys.h"
#include "sdk/ABTestManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shop/purchases/PurchaseManager.h"

#include <fmt/format.h>

namespace {
constexpr std::string_view HighANRKey = "TestHighANR";
}

void UIDevelop::BindPlayer()
{
    BindUserTypes();
    userAB.list = ABTestManager::GetUserTestList;
    eventAB.list = ABTestManager::GetEventTestList;
    BindABTest(userAB, "User");
    BindABTest(eventAB, "Event");
    AddClickEvent("ButtonSwitchABUser", [] {
        DB::SetInt(AppKeys::UserAB, 1 - App::ABUser());
        Application::Quit();
    });
    AddClickEvent("ButtonLoadUserData",
        [this] { MergeSyncAdapter::Instance()->SyncDataToClient(Find<InputField>("InputUserId")->Value()); });
    AddClickEvent("ButtonCopyIDFA", [this] { ClipboardHelper::Copy(Find<Text>("TextIDFA")->Value()); });
    BindPurchases();
}

void UIDevelop::BindPurchases()
{
    AddClosingEvent("ButtonOpenDiscount", [] { GlobalVars::isDiscountUser = true; });
    AddClickEvent("ButtonChangePurchase", [this] {
        const std::string& dollars = Find<InputField>("InputPurchaseCount")->Value();
        PurchaseManager::SetTotalPurchase(AppExtensions::ToSingle(dollars));
    });
}

void UIDevelop::BindUserTypes()
{
    using enum App::UserType;
    for (const auto& [name, type] :
        { std::pair { "Purchased", Purchased }, { "HighProbabilityPurchase", AdvertisePurchase },
            { "HighValueRoas", AdvertiseHighValueRoas }, { "HighValueAction", AdvertiseHighValueAction },
            { "GoodPlay", GoodPlay }, { "HighValue", HighValue } })
        AddToggleEvent(Find<Toggle>(name),
            [type = type](bool isOn) { isOn ? App::SetUserType(type) : App::ClearUserType(type); });
    AddToggleEvent(Find<Toggle>("ToggleAds"),
        [](bool isOn) { isOn ? QuillvanePlugin::Ads.TagPurchase() : QuillvanePlugin::Ads.UnTagPurchase(); });
    AddToggleEvent(Find<Toggle>("ToggleHighANR"), [](bool isOn) { DB::SetInt(HighANRKey, isOn); });
}

void UIDevelop::RefreshPlayer()
{
    Find<Toggle>("ToggleAds")->SetOnQuietly(QuillvanePlugin::Ads.RemovedPopAds());
    Find<InputField>("InputPurchaseCount")->SetValue(fmt::format("{}", PurchaseManager::TotalPurchase()));
    Find<Toggle>("ToggleHighANR")->SetOnQuietly(DB::GetInt(HighANRKey) == 1);
    Find<Text>("Text", Find<Node>("ButtonSwitchABUser"))
        ->SetValue(App::ABUser() ? "切换为A用户" : "切换为B用户");
    Find<Dropdown>("DropdownBundleServer")->SetValueQuietly(static_cast<int>(App::BundleServerType()));
    for (const ABTest* row : { &userAB, &eventAB }) {
        row->tests->SetOptions(row->list());
        ShowGroup(*row);
    }
    RefreshIDFA();
}

void UIDevelop::RefreshIDFA() const
{
    constexpr std::string_view Key = "IDFAState";
    Find<Text>("TextIDFA")->SetValue(GlobalVars::m_IDFA_ID);
    Find<Text>("TextIDFAState")
        ->SetValue("state:" + (DB::HasKey(Key) ? std::to_string(DB::GetInt(Key)) : "null"));
}

void UIDevelop::BindABTest(ABTest& row, std::string_view ending)
{
    row.tests = Find<Dropdown>(fmt::format("DropdownABTest_{}", ending));
    row.group = Find<InputField>(fmt::format("InputABTest_{}", ending));
    row.tests->valueChanged.Add([&row](int) { ShowGroup(row); });
    AddClickEvent(fmt::format("ButtonABTest_{}", ending), [&row] { SetGroup(row); });
}

void UIDevelop::ShowGroup(const ABTest& row)
{
    if (const auto& tests = row.tests->Options(); !tests.empty())
        row.group->SetValue(std::to_string(ABTestManager::GetABTestGroup(tests[row.tests->Value()])));
}

void UIDevelop::SetGroup(const ABTest& row)
{
    const auto& tests = row.tests->Options();
    if (tests.empty())
        return;
    const std::string& typed = row.group->Value();
    const int number = AppExtensions::ToInt(typed);
    const int group = std::to_string(number) == typed ? number : -1; // which no test has
    if (ABTestManager::SetABTestGroup(tests[row.tests->Value()], group))
        Application::Quit();
    else
        UIGameTips::ShowTextTips("Error Set Group!");
}
