#include "engine/core/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Layout.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "framework/RegisterComponents.h"
#include "shell/RegisterComponents.h"
#include "shell/StartGame.h"
#include "ui/RegisterComponents.h"

#include <cstdio>
#include <filesystem>
#include <fmt/format.h>

namespace fs = std::filesystem;

namespace {
constexpr const char* Help = R"(gallery [--screen WxH] [--content DIR] FOLDER [NAME...]
Opens every window of the content, or those named, and writes a picture of each into the folder.
LANG=ja_JP.UTF-8 before it shows them in Japanese.
)";
constexpr double FrameSeconds = 1 / 60.0;
constexpr double SettleSeconds = 1; // until opening animations are over

struct Options {
    EngineOptions engine = DefaultOptions();
    fs::path folder;
    std::vector<std::string> names;
};

// False when the arguments make no sense.
bool Read(int argc, char** argv, Options& options)
{
    std::vector<std::string> others;
    for (int i = 1; i < argc; ++i) {
        const std::string_view argument = argv[i];
        if (argument == "--content" && i + 1 < argc)
            options.engine.contentFolder = argv[++i];
        else if (argument == "--screen" && i + 1 < argc) {
            int& width = options.engine.screenWidth;
            int& height = options.engine.screenHeight;
            if (std::sscanf(argv[++i], "%dx%d", &width, &height) != 2 || width <= 0 || height <= 0)
                return false;
        } else if (argument.starts_with("--"))
            return false;
        else
            others.emplace_back(argument);
    }
    if (others.empty())
        return false;
    options.folder = others.front();
    options.names.assign(others.begin() + 1, others.end());
    return true;
}

Node* MakeScreen()
{
    auto* camera = Node::Create("UICamera")->Add<Camera>();
    camera->SetSize(12);
    Node* root = Node::CreateRect("Canvas", nullptr);
    root->SetLayer(Layer::UI);
    root->Add<UIRoot>();

    RectLayout everywhere { .anchorMin = { 0, 0 }, .anchorMax = { 1, 1 }, .size = {} };
    auto* backdrop = Node::CreateRect("Backdrop", root, everywhere)->Add<Image>();
    backdrop->SetColor({ 0.55f, 0.72f, 0.80f, 1 });
    return root;
}

bool TakePicture(Engine& engine, const Template& window, Node* screen, const fs::path& file)
{
    Ref<Node> shown = window.Instantiate(screen);
    shown->SetActive(true);
    for (double left = SettleSeconds; left > 0; left -= FrameSeconds)
        engine.SkipFrame(FrameSeconds);
    engine.RunFrame(FrameSeconds);
    const bool isWritten = engine.SaveScreen(file);
    if (shown)
        shown->Destroy();
    return isWritten;
}

// A window is a template that fills the screen.
std::vector<std::string> WindowNames()
{
    std::vector<std::string> names = GameBundleManager::GetPrefabNames();
    std::erase_if(names, [](const std::string& name) {
        const Template* found = GameBundleManager::GetPrefab(name);
        const RectLayout layout = found ? found->Tree().GetRectLayout() : RectLayout {};
        return layout.anchorMin != Vec2 { 0, 0 } || layout.anchorMax != Vec2 { 1, 1 };
    });
    return names;
}

// False when a window is missing or its picture cannot be written.
bool Show(const Options& options)
{
    Clock::UseVirtualTime(DateTime { .year = 2026, .month = 1, .day = 5, .hour = 10 }.ToTicks());
    Engine engine(options.engine);
    RegisterFrameworkComponents();
    RegisterUIComponents();
    RegisterGameComponents();
    GameDebug::CloseLog(true); // it would bury what is wrong with a window
    GameBundleManager::OpenPackedBundles();
    LocalizationManager::Init();
    LocalizationManager::Load();
    Node* screen = MakeScreen();

    bool isGood = true;
    for (const std::string& name : options.names.empty() ? WindowNames() : options.names) {
        const fs::path file = options.folder / (name + ".png");
        const Template* window = GameBundleManager::GetPrefab(name);
        if (!window)
            fmt::print(stderr, "gallery: there is no template {}\n", name);
        else if (!TakePicture(engine, *window, screen, file))
            fmt::print(stderr, "gallery: {} cannot be written\n", file.string());
        else
            continue;
        isGood = false;
    }
    return isGood;
}
}

int main(int argc, char** argv)
{
    Options options;
    if (!Read(argc, argv, options)) {
        fmt::print(stderr, "{}", Help);
        return 2;
    }
    try {
        const fs::path saves = fs::temp_directory_path() / "gallery-saves";
        options.engine.dataFolder = saves;
        options.engine.offscreen = true;
        options.engine.sound = false;
        fs::create_directories(options.folder);
        return Show(options) ? 0 : 1;
    } catch (const std::exception& e) {
        fmt::print(stderr, "gallery: {}\n", e.what());
        return 1;
    }
}
