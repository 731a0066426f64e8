#pragma once

#include "engine/core/Action.h"

#include <memory>

// Knows the size that the game is designed for, the real screen's shape and its notch, and tells listeners
// when they change. Sizes are in pixels, except the design's.
class ScreenAdaption {
public:
    // The screen of a kind of device.
    class PlatformScreen {
    public:
        virtual ~PlatformScreen() = default;
        virtual int GetWidth() const;
        virtual int GetHeight() const;
        virtual float GetFringeSize() const = 0;
    };
    // The notch as the safe area shows it on the side where the design's start lies.
    class DefaultScreen : public PlatformScreen {
    public:
        float GetFringeSize() const override;
    };
    // The notch at the top, whatever the system's bar takes from the bottom; of wide screens, on either side.
    class AndroidScreen : public PlatformScreen {
    public:
        float GetFringeSize() const override;
    };
    // Long screens without a safe area have a notch of usual size.
    class IOSScreen : public PlatformScreen {
    public:
        float GetFringeSize() const override;
    };

    static ScreenAdaption& Instance();

    // Without a screen, the one of this device. Listeners hear of it at the next RefreshScreen, which follows
    // by itself whenever the device's screen changes.
    void Init(float width, float height, std::unique_ptr<PlatformScreen> screen = nullptr);
    void RefreshScreen();
    void AddListener(Action callback) { sizeChanged.Add(std::move(callback)); }
    void RemoveListener(const Action& callback) { sizeChanged.Remove(callback); }

    float GameWidth() const { return gameWidth; }
    float GameHeight() const { return gameHeight; }
    bool IsLandscapeDesign() const { return gameWidth > gameHeight; }
    float DefaultAspect() const { return defaultAspect; } // the design's width / height; 0 before Init
    float Aspect() const { return aspect; } // the screen's
    float FringeSize() const { return fringeSize; }
    PlatformScreen& GameScreen() const { return *gameScreen; }

private:
    ScreenAdaption();
    void UpdateAspect();
    void TakeNewScreen();

    float gameWidth = 1080, gameHeight = 1920;
    float defaultAspect = 0, aspect = 0;
    float fringeSize = 0;
    std::unique_ptr<PlatformScreen> gameScreen;
    Event<> sizeChanged;
};
