/*
 * Holds the switches for sound, music, vibration, develop mode, bundle server and picture quality.
 * Most are kept in a variable and written to DB or Preferences on each change, so reading them
 * costs no lookup; vibration is read from Preferences each time. InitDevelopMode and InitSound
 * have to run before the variables reflect what was stored.
 */
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "framework/App.h"
#include "framework/AppLoader.h"
#include "framework/DB.h"
#include "framework/GameAudioManager.h"
#include "framework/app/AppKeys.h"

static constexpr std::string_view SoundKey = "SoundOpen", MusicKey = "MusicOpen",
                                  VibrationKey = "VibrationOpen", DevelopModeKey = "DevelopMode";

static bool useSFX = true;
static bool useMusic = true;
static bool developMode = false;
static auto bundleServerType = GameBundleManager::RemoteServerType::Release;

void App::InitDevelopMode()
{
    // A develop package is in develop mode whatever was stored.
    developMode = IsDevelopPackage() || Preferences::GetInt(DevelopModeKey) == 1;
    // The loader's server is the default. A stored choice replaces it in develop mode only, so
    // developMode must be settled first.
    bundleServerType = loader->bundleServerType;
    if (developMode)
        bundleServerType = static_cast<GameBundleManager::RemoteServerType>(
            DB::GetInt(AppKeys::BundleServerType, static_cast<int>(bundleServerType)));
}

void App::InitSound()
{
    // The setter writes the value back, so a missing entry is stored as 1, which means on.
    SetOpenSFX(DB::GetInt(SoundKey, 1) == 1);
    const bool hasMusic = DB::GetInt(MusicKey, 1) == 1;
    if (!hasMusic)
        GameAudioManager::CloseMusic(); // of another save's game
    SetOpenMusic(hasMusic);
}

bool App::OpenSFX()
{
    return useSFX;
}
void App::SetOpenSFX(bool isOpen)
{
    useSFX = isOpen;
    DB::SetInt(SoundKey, isOpen);
}

bool App::OpenMusic()
{
    return useMusic;
}
void App::SetOpenMusic(bool isOpen)
{
    useMusic = isOpen;
    DB::SetInt(MusicKey, isOpen);
}

bool App::OpenVibration()
{
    return Preferences::GetInt(VibrationKey, 1) == 1;
}
void App::SetOpenVibration(bool isOpen)
{
    Preferences::SetInt(VibrationKey, isOpen);
    Haptics::SetEnabled(isOpen);
}

bool App::DevelopMode()
{
    return developMode;
}
void App::SetDevelopMode(bool isOn)
{
    // A develop package cannot leave develop mode, so the call changes and stores nothing there.
    if (instance && instance->IsDevelopPackage())
        return;
    developMode = isOn;
    Preferences::SetInt(DevelopModeKey, isOn);
}

GameBundleManager::RemoteServerType App::BundleServerType()
{
    return bundleServerType;
}
void App::SetBundleServerType(GameBundleManager::RemoteServerType type)
{
    bundleServerType = type;
    DB::SetInt(AppKeys::BundleServerType, static_cast<int>(type));
}

void App::SetOpenHighQuality(bool isOpen)
{
    highQuality = isOpen;
    DB::SetInt(AppKeys::OpenHighQuality, isOpen);
}
