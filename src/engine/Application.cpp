/*
 * Holds the state of the running program: where its files are, which server it talks to, how fast
 * it draws and whether it is paused or ending. Engine::Run reads the flags between frames, so Quit
 * only asks for the end and the current frame still finishes.
 */
#include "engine/Application.h"

#include "engine/Engine.h"
#include "engine/audio/Audio.h"
#include "engine/core/BackgroundWork.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"

namespace Application {
namespace {
std::string dataFolder = ".";
std::string contentFolder = ".";
std::string server;
int targetFrameRate = 60;
bool paused = false;
bool quitting = false;
}

void Quit()
{
    quitting = true;
}
bool IsQuitting()
{
    return quitting;
}
void Start()
{
    quitting = false;
    paused = false;
}

void SetTargetFrameRate(int framesPerSecond)
{
    // The lower bound also matters to Engine::Run, which divides by this number.
    targetFrameRate = std::clamp(framesPerSecond, 1, 240);
}
int TargetFrameRate()
{
    return targetFrameRate;
}

bool IsPaused()
{
    return paused;
}

void SetPaused(bool isPaused)
{
    // A repeated call must not tell the scene twice.
    if (paused == isPaused)
        return;
    paused = isPaused;
    if (paused) {
        Input::CancelFingers();
        Scene::SendPause(true);
        // Saving comes after the scene has heard of the pause, so what it stores in answer is kept
        // too.
        Audio::PauseAll();
        // The phone may end a game that was left without telling it.
        Preferences::Save();
        BackgroundWork::WaitForAll();
    } else {
        Audio::ResumeAll();
        Scene::SendPause(false);
    }
}

const std::string& DataFolder()
{
    return dataFolder;
}
const std::string& ContentFolder()
{
    return contentFolder;
}

void SetFolders(const std::string& data, const std::string& content)
{
    dataFolder = data;
    contentFolder = content;
}

const std::string& Server()
{
    return server;
}
void SetServer(const std::string& url)
{
    server = url;
}
}
