// Pictures of players, his own and others', as files.

#include "cloud/CloudLoginManager.h"
#include "cloud/client/CloudFileBucket.h"
#include "cloud/client/CloudInitializing.h"
#include "cloud/client/CloudObjectBody.h"
#include "engine/files/Preferences.h"
#include "framework/GameDebug.h"

namespace {
constexpr const char *HeadUrl = "HeadUrl", *SocialHeadUrl = "SocialHeadUrl";
// 4 << 20 is 4,194,304, that is 4 MiB.
constexpr std::int64_t LargestHead = 4 << 20;
constexpr float LongestSeconds = 60;
}

// The address is taken by value because the routine goes on after its caller has returned.
Routine CloudLoginManager::LoadHead(CloudLoginManager* self, std::string url)
{
    const auto request = HttpRequest::Make(HttpRequest::Method::Get, url);
    request->SetSizeLimit(LargestHead).SetTimeLimit(LongestSeconds);
    request->Send();
    co_await request->Finished();
    // Looked up only after the wait, so no reference into the map is held while other downloads
    // add entries.
    WebImg& loaded = self->downLoadHeadMap[url];
    if (request->GetResult() == WebRequestResult::Success)
        loaded.img = request->Body();
    const std::string img = loaded.img;
    // The picture is copied and the list emptied before anybody is called, since a listener may
    // call DownLoadHead again and change this entry. After a failure they get an empty picture,
    // and such a call starts a new download.
    const Event<const std::string&> waiting = std::exchange(loaded.waiting, {});
    waiting(img);
}

// One that has failed is tried again.
void CloudLoginManager::DownLoadHead(const std::string& url, Callback<const std::string&> onEnd)
{
    WebImg& known = downLoadHeadMap[url];
    if (!known.img.empty())
        return onEnd(known.img);
    // Has to be asked before adding the new listener. Three calls for one address make one
    // request, and its end answers all three.
    const bool isDownloading = known.waiting.Count() > 0;
    known.waiting.Add([onEnd](const std::string& img) { onEnd(img); });
    if (!isDownloading)
        CloudInitializing::StartRoutine(LoadHead(this, url));
}

void CloudLoginManager::SetMyHeadImg(const std::string& picture)
{
    head = picture;
    OnDownloadHead();
}

void CloudLoginManager::TakePlatformHead(const std::string& url)
{
    if (url.empty())
        return;
    // The address is stored without its query part, but the download below uses it in full.
    Preferences::SetString(SocialHeadUrl, url.substr(0, url.find('?')));
    DownLoadHead(url, WhileCurrent(Callback<const std::string&>([this](const std::string& picture) {
        // Empty means that the download failed; the present picture then stays.
        if (!picture.empty())
            SetMyHeadImg(picture);
    })));
}

void CloudLoginManager::ForgetHead()
{
    head.clear();
    Preferences::Delete(HeadUrl);
    Preferences::Delete(SocialHeadUrl);
}

// A record, then its picture, then an address at which everybody sees it.
void CloudLoginManager::UploadHeadImage(const std::string& jpeg, Action onEnd)
{
    CloudObject object { CloudFileBucket("HeadBucket") };
    object.Set("numid", currentUser->NumberId()); // a record without members is none
    // onEnd runs after a failure as after a success, so the caller can't tell them apart; the log
    // names the step that failed.
    const auto onFailed = [onEnd](const char* what) {
        GameDebug::LogError("Cloud", what);
        onEnd();
    };
    // The callbacks are written in reverse, because each captures the one that follows it: saving
    // leads to the upload, the upload to publishing, and that to this one.
    const auto onPublished = [=, this, user = currentUser](const std::string& address) {
        if (address.empty())
            return onFailed(" publish head url error!");
        // The account is held from the start of the upload. If another one is current by now, the
        // address is stored neither on the device nor in either record, but onEnd still runs.
        if (user == currentUser) {
            Preferences::SetString(HeadUrl, address);
            Preferences::Delete(SocialHeadUrl);
            user->SetHeadUrl(address);
            user->Update({});
        }
        onEnd();
    };
    const auto onUploaded = [=](const CloudRequestState& state) {
        if (state.IsSuccess())
            object.Body().Publish(onPublished);
        else
            onFailed(" upload head error!");
    };
    object.Save([=](const CloudRequestState& state) {
        if (state.IsSuccess())
            object.Body().UploadImgBody(jpeg, onUploaded);
        else
            onFailed(" save head obj error!");
    });
}
