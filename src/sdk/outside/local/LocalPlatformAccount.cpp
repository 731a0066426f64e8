#include "sdk/outside/local/LocalPlatformAccount.h"

#include "cloud/client/CloudInitializing.h"
#include "engine/core/Json.h"
#include "engine/core/ParseJson.h"
#include "engine/files/Preferences.h"
#include "engine/net/Http.h"
#include "framework/GameBundleManager.h"
#include "sdk/outside/local/UIPlatformSignIn.h"
#include "ui/UIWindowManager.h"

namespace {
constexpr const char* Bundle = "ui/ui_platform";
constexpr float LateSeconds = 15;
}

void LocalPlatformAccount::SignIn(OnEnd onEnd)
{
    const std::string known = Preferences::GetString(PlayerKey());
    if (known.empty())
        AskPlayer([this, onEnd](const std::string& answer) { OnAnswer(answer, onEnd); });
    else
        Fetch(platform, known, 0, onEnd);
}

void LocalPlatformAccount::SignOut()
{
    Preferences::Delete(PlayerKey());
}

Routine LocalPlatformAccount::AskPlayer(Callback<const std::string&> onAnswer)
{
    if (!GameBundleManager::HasLoaded(Bundle))
        GameBundleManager::LoadBundle(Bundle, true).Start();
    co_await WaitUntil { [] { return GameBundleManager::HasLoaded(Bundle); } };
    auto& window = UIWindowManager::Instance()->Get<UIPlatformSignIn>();
    window.SetListener(std::move(onAnswer));
    UIWindowManager::Instance()->Show(window);
}

void LocalPlatformAccount::OnAnswer(const std::string& answer, const OnEnd& onEnd) const
{
    if (answer == "Never")
        return;
    if (answer == "Cancel" || answer == "Fail")
        return onEnd(answer == "Fail" ? Outcome::Failed : Outcome::Cancelled, {});
    const bool isLate = answer == "Late";
    const std::string name = isLate ? "Anna" : answer;
    Preferences::SetString(PlayerKey(), name);
    Fetch(platform, name, isLate ? LateSeconds : 0, onEnd);
}

Routine LocalPlatformAccount::Fetch(std::string platform, std::string name, float delay, OnEnd onEnd)
{
    co_await Seconds(delay);
    const auto request = HttpRequest::Make(
        HttpRequest::Method::Post, CloudInitializing::Current().url + "/platforms/" + platform + "/sign-in");
    request->SetBody(Json { { "player", name } }.dump());
    request->Send();
    co_await request->Finished();
    const Json answer = ParseJson(request->Body(), false);
    if (request->GetResult() != HttpRequest::Result::Success || !answer.is_object())
        onEnd(Outcome::Failed, {});
    else
        onEnd(Outcome::Success,
            { platform, answer.value("id", ""), answer.value("name", ""), answer.value("proof", "") });
}
