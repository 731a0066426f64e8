#pragma once

#include <memory>
#include <string>
#include <vector>

struct EngineOptions {
    std::string title = "Merge";
    std::string icon; // a PNG file
    int screenWidth = 1080;
    int screenHeight = 2400;
    bool offscreen = false; // no window; time is virtual
    bool sound = true;
    std::string dataFolder; // where saves and preferences go
    std::string contentFolder; // what is packed with the game, read only
    std::string server; // the address of one that takes the place of all others, such as tools/local_services
};

// Everything that the platform gives the game: made once, in main.
class Engine {
public:
    explicit Engine(const EngineOptions& options);
    ~Engine();

    // Frames at the target rate until the player or the game quits.
    void Run();
    // One frame: input, StepFrame, drawing. False once it is time to quit.
    bool RunFrame(double seconds);
    // The same without drawing, for tools that let hours pass in seconds.
    bool SkipFrame(double seconds);

    // What the last frame showed, as 8-bit RGBA rows from the top.
    std::vector<unsigned char> ReadScreen() const;
    bool SaveScreen(const std::string& pngFile) const;

    struct Stats {
        int drawCalls, drawnItems;
    };
    const Stats& LastFrame() const;

private:
    struct Parts;
    std::unique_ptr<Parts> parts; // made in order, destroyed in reverse
};

namespace Application {
// Ends the program after this frame.
void Quit();
void SetTargetFrameRate(int framesPerSecond);
int TargetFrameRate();
// Pausing stops game time and tells the scene. The phone does it when the game is left; tools do it on command.
void SetPaused(bool isPaused);
bool IsPaused();
const std::string& DataFolder();
const std::string& ContentFolder();
// The engine sets them from its options; tools and tests without an engine do it themselves.
void SetFolders(const std::string& data, const std::string& content);
const std::string& Server(); // to talk to instead of those that the content names; "" for none
void SetServer(const std::string& url);
}
