/*
 * Signs a player in by name at a server that plays the platform. SignIn takes the name from the
 * preferences or has a window ask for it; OnAnswer turns the window's answer into an outcome or a
 * name, and Fetch posts the name, keeps the proof and reports the player. FindFriends sends that
 * proof, so a sign-in should come before it.
 */
#include "sdk/outside/local/LocalPlatformAccount.h"

#include "cloud/client/CloudInitializing.h"
#include "engine/core/JsonRecords.h"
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
        Fetch(this, known, 0, onEnd).StopWith(this);
}

void LocalPlatformAccount::SignOut()
{
    // Without the stored name the next SignIn asks the player again.
    Preferences::Delete(PlayerKey());
    proof.clear();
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

void LocalPlatformAccount::OnAnswer(const std::string& answer, const OnEnd& onEnd)
{
    // `onEnd` is not called at all here, which plays a platform that never answers.
    if (answer == "Never")
        return;
    if (answer == "Cancel" || answer == "Fail")
        return onEnd(answer == "Fail" ? Outcome::Failed : Outcome::Cancelled, {});
    // "Late" stands for a fixed name that is fetched after 15 seconds; an answer that is none of
    // these words is itself the name, fetched at once.
    const bool isLate = answer == "Late";
    const std::string name = isLate ? "Anna" : answer;
    // Stored before the request, so the next SignIn uses this name without asking, even if the
    // request fails.
    Preferences::SetString(PlayerKey(), name);
    Fetch(this, name, isLate ? LateSeconds : 0, onEnd).StopWith(this);
}

// Null when it fails.
Routine LocalPlatformAccount::Ask(std::string path, Json question, Callback<const Json&> onEnd)
{
    // The parameters are values because the routine goes on after its caller's temporaries are
    // gone.
    const auto request = HttpRequest::Make(
        HttpRequest::Method::Post, CloudInitializing::Current().url + "/platforms/" + path);
    request->SetBody(question.dump());
    request->Send();
    co_await request->Finished();
    const bool isSuccess = request->GetResult() == HttpRequest::Result::Success;
    onEnd(isSuccess ? ParseJson(request->Body(), false) : Json());
}

Routine LocalPlatformAccount::Fetch(LocalPlatformAccount* self, std::string name, float delay, OnEnd onEnd)
{
    if (delay > 0)
        co_await Seconds(delay);
    const auto onAnswer = [self, onEnd](const Json& answer) {
        // Also catches the null that Ask gives for a failed request.
        if (!answer.is_object())
            return onEnd(Outcome::Failed, {});
        self->proof = answer.value("proof", "");
        onEnd(Outcome::Success,
            { self->platform, answer.value("id", ""), answer.value("name", ""), self->proof,
                PictureUrl(answer) });
    };
    co_await Ask(self->platform + "/sign-in", { { "player", name } }, onAnswer).StopWith(self);
}

std::string LocalPlatformAccount::PictureUrl(const Json& player)
{
    return CloudInitializing::Current().url + player.value("picture", "");
}

void LocalPlatformAccount::FindFriends(Callback<const std::vector<Friend>&> onFound)
{
    // Whatever is not a list, such as the null of a failed request, ends as an empty list, so
    // `onFound` can't tell a failure from having no friends.
    Ask(platform + "/friends", { { "proof", proof } }, [onFound](const Json& answer) {
        std::vector<Friend> friends;
        if (answer.is_array())
            for (const Json& each : answer)
                friends.push_back({ each.value("id", ""), each.value("name", ""), PictureUrl(each) });
        onFound(friends);
    });
}
