#pragma once

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"

#include <functional>
#include <memory>
#include <string>

class Drawable;
class HttpRequest;
class Image;
class Sprite;
class SpriteRenderer;

// Shows a picture from the web, once it is there, and keeps it for the next time:
//     WebImage::Get().Load(url).Into(image).Start();
// Each one loads one picture and then goes away. Nothing uses it yet.
class WebImage final : public Component {
public:
    static WebImage& Get();

    WebImage& Load(std::string newUrl);
    WebImage& Into(Image* image);
    WebImage& Into(SpriteRenderer* renderer);
    WebImage& SetFadeTime(float seconds); // 0 shows it at once
    WebImage& SetCached(bool isKept); // false forgets the file afterwards
    WebImage& SetLoadingPlaceholder(Sprite* sprite);
    WebImage& SetErrorPlaceholder(Sprite* sprite);
    WebImage& SetEnableLog(bool isOn);
    WebImage& WithStartAction(Action action);
    WebImage& WithDownloadProgressChangedAction(Callback<int> action); // per cent
    WebImage& WithDownloadedAction(Action action); // the file is there
    WebImage& WithLoadedAction(Action action); // a picture is shown, which may be the one for errors
    WebImage& WithErrorAction(Callback<const std::string&> action);
    WebImage& WithEndAction(Action action);
    void Start();

private:
    Routine Run();
    Routine Download();
    Routine Show(Sprite* sprite);
    std::string Mistake() const; // in how it was set up; "" for none
    Sprite* ReadPicture() const;
    void SetProgress(int percent);
    void Log(const std::string& line) const;

    std::string url, filePath, error;
    Ref<Drawable> target;
    std::function<void(Sprite*)> show;
    Ref<Sprite> loadingPlaceholder, errorPlaceholder;
    float fadeTime = 1;
    bool cached = true, enableLog = false;
    Action onStart, onDownloaded, onLoaded, onEnd;
    Callback<int> onDownloadProgressChange;
    Callback<const std::string&> onError;
};
