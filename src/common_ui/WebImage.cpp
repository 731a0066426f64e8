#include "common_ui/WebImage.h"

#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/draw/LoadedPicture.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Files.h"
#include "engine/net/Http.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/tools/QuillvaneMd5Helper.h"

#include <algorithm>
#include <map>

namespace {
constexpr float EndDelay = 0.5f;

// Pictures under way, by their files: who wants the same one waits for it.
std::map<std::string, std::weak_ptr<HttpRequest>> downloads;

std::string FileFor(const std::string& url)
{
    std::string name = QuillvaneMd5Helper::GetStringMD5(url);
    std::ranges::transform(name, name.begin(), [](unsigned char digit) { return std::toupper(digit); });
    return Application::DataFolder() + "/WebRender/" + name;
}

std::shared_ptr<HttpRequest> RequestFor(const std::string& url, const std::string& file)
{
    std::shared_ptr<HttpRequest> request = downloads[file].lock();
    if (!request) {
        downloads[file] = request = HttpRequest::Make(HttpRequest::Method::Get, url);
        request->Send();
    }
    return request;
}

int PercentOf(const HttpRequest& request)
{
    const std::string length = request.ResponseHeader("Content-Length");
    const std::int64_t size = length.empty() ? 0 : AppExtensions::ToInt64(length);
    return size > 0 ? static_cast<int>(std::min<std::int64_t>(request.BytesReceived() * 100 / size, 100)) : 0;
}
}

WebImage& WebImage::Get()
{
    return *Node::Create("WebRender")->Add<WebImage>();
}

void WebImage::Start()
{
    Run().StopWith(this);
}

Routine WebImage::Run()
{
    error = Mistake();
    Sprite* picture = nullptr;
    if (error.empty()) {
        Log("Start Working.");
        if (loadingPlaceholder)
            show(loadingPlaceholder);
        onStart();
        filePath = FileFor(url);
        if (!Files::Exists(filePath))
            co_await Download().StopWith(this);
    }
    if (error.empty()) {
        onDownloaded();
        SetProgress(100);
        picture = ReadPicture();
        if (!picture)
            error = "Loading image file has been failed.";
    }
    if (!error.empty()) {
        ::Log::Error("[WebRender] Error : {}", error);
        onError(error);
        picture = errorPlaceholder;
    }
    if (picture && target)
        co_await Show(picture).StopWith(this);
    Log("Operation has been finished.");
    if (!cached && !filePath.empty())
        Files::Remove(filePath);
    onEnd();
    co_await Seconds(EndDelay);
    GetNode().Destroy();
}

std::string WebImage::Mistake() const
{
    if (url.empty())
        return "Url has not been set. Use 'load' funtion to set image url.";
    if (!url.starts_with("https://") && !url.starts_with("http://"))
        return "Url is not correct." + url;
    return target ? "" : "Target has not been set. Use 'into' function to set target component.";
}

Routine WebImage::Download()
{
    Log("Download started.");
    const std::shared_ptr<HttpRequest> request = RequestFor(url, filePath);
    while (request->GetResult() == HttpRequest::Result::InProgress) {
        SetProgress(PercentOf(*request));
        co_await NextFrame();
    }
    if (request->GetResult() != HttpRequest::Result::Success)
        error = "Error while downloading the image : " + request->Error();
    else if (!Files::Exists(filePath))
        Files::Write(filePath, request->Body());
}

// A file that is no picture is fetched again the next time.
Sprite* WebImage::ReadPicture() const
{
    Log("Start loading image.");
    Sprite* picture
        = target ? LoadedPicture::On(target->GetNode(), Files::Read(filePath).value_or("")) : nullptr;
    if (!picture && target)
        Files::Remove(filePath);
    return picture;
}

Routine WebImage::Show(Sprite* sprite)
{
    show(sprite);
    const float start = Clock::GameTime(), fullAlpha = target->GetColor().a;
    for (float share = fadeTime > 0 ? 0 : 1; target; share = (Clock::GameTime() - start) / fadeTime) {
        target->SetAlpha(fullAlpha * Clamp01(share));
        if (share >= 1)
            break;
        co_await NextFrame();
    }
    onLoaded();
    Log("Image has been loaded.");
}

void WebImage::SetProgress(int percent)
{
    onDownloadProgressChange(percent);
    Log(fmt::format("Downloading progress : {}%", percent));
}

void WebImage::Log(const std::string& line) const
{
    if (enableLog)
        ::Log::Info("[WebRender] {}", line);
}

// --- Set-up ---

WebImage& WebImage::Load(std::string newUrl)
{
    url = std::move(newUrl);
    return *this;
}

WebImage& WebImage::Into(Image* image)
{
    target = image;
    show = [image = Ref<Image>(image)](Sprite* sprite) {
        if (image)
            image->SetSprite(sprite);
    };
    return *this;
}

WebImage& WebImage::Into(SpriteRenderer* renderer)
{
    target = renderer;
    show = [renderer = Ref<SpriteRenderer>(renderer)](Sprite* sprite) {
        if (renderer)
            renderer->SetSprite(sprite);
    };
    return *this;
}

WebImage& WebImage::SetFadeTime(float seconds)
{
    fadeTime = seconds;
    return *this;
}

WebImage& WebImage::SetCached(bool isKept)
{
    cached = isKept;
    return *this;
}

WebImage& WebImage::SetLoadingPlaceholder(Sprite* sprite)
{
    loadingPlaceholder = sprite;
    return *this;
}

WebImage& WebImage::SetErrorPlaceholder(Sprite* sprite)
{
    errorPlaceholder = sprite;
    return *this;
}

WebImage& WebImage::SetEnableLog(bool isOn)
{
    enableLog = isOn;
    return *this;
}

WebImage& WebImage::WithStartAction(Action action)
{
    onStart = std::move(action);
    return *this;
}

WebImage& WebImage::WithDownloadProgressChangedAction(Callback<int> action)
{
    onDownloadProgressChange = std::move(action);
    return *this;
}

WebImage& WebImage::WithDownloadedAction(Action action)
{
    onDownloaded = std::move(action);
    return *this;
}

WebImage& WebImage::WithLoadedAction(Action action)
{
    onLoaded = std::move(action);
    return *this;
}

WebImage& WebImage::WithErrorAction(Callback<const std::string&> action)
{
    onError = std::move(action);
    return *this;
}

WebImage& WebImage::WithEndAction(Action action)
{
    onEnd = std::move(action);
    return *this;
}
