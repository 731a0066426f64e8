#pragma once

#include "board/BoardTest.h"
#include "common_ui/RemindDotManager.h"
#include "engine/Application.h"
#include "engine/RegisterComponents.h"
#include "engine/draw/Camera.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "framework/GameBundleManager.h"
#include "framework/LocalizationManager.h"
#include "framework/RegisterComponents.h"
#include "framework/Resources.h"
#include "framework/bundles/BundleStructure.h"
#include "shell/GlobalVars.h"
#include "shell/RegisterComponents.h"
#include "shell/StartGame.h"
#include "ui/RegisterComponents.h"
#include "ui/UIWindowManager.h"

// A window over the test board, from its real template and with its real texts.
template <class Window> class BoardWindowTest : public BoardTest {
protected:
    BoardWindowTest()
    {
        RegisterEngineComponents();
        RegisterFrameworkComponents();
        RegisterUIComponents();
        RegisterGameComponents();
        Application::SetFolders(folder / "data", DefaultOptions().contentFolder);
        Resources::Clear();
        BundleStructure::Reload();
        GameBundleManager::OpenPackedBundles();
        root = Node::CreateRect("Canvas", nullptr);
        Node::CreateRect("Normal", root);
        Node::CreateRect("PopUp", root);
        GlobalVars::cameraGame = GlobalVars::cameraUI = root->Add<Camera>();
        windows.InitLayer(root);
        window = &windows.Get<Window>();
        window->Show(false);
    }
    ~BoardWindowTest() override
    {
        root->Destroy();
        GameBundleManager::Shutdown();
    }

    // By its name, or by that of one above it and the way from there.
    Node* Part(const std::string& path) const
    {
        const std::size_t slash = path.find('/');
        Node* found = window->Transform()->FindDeep(path.substr(0, slash));
        if (found && slash != path.npos)
            found = found->FindPath(path.substr(slash + 1));
        return found;
    }
    bool IsShown(const std::string& name) const
    {
        const Node* node = Part(name);
        while (node != window->Transform() && node->IsActive())
            node = node->Parent();
        return node == window->Transform();
    }
    std::string TextOf(const std::string& name) const { return Part(name)->template Get<Text>()->Value(); }
    // A text begins like the words of that key, as far as they are always the same.
    bool Says(const std::string& name, const std::string& key) const
    {
        const std::string words = LocalizationManager::GetLocalizationStr(key);
        return words != key && TextOf(name).starts_with(words.substr(0, words.find('{')));
    }
    void Click(const std::string& name)
    {
        Clock::BeginFrame(1); // quick clicks are ignored
        Part(name)->template Get<Button>()->Click();
    }

    RemindDotManager dots;
    UIWindowManager windows;
    Node* root = nullptr;
    Window* window = nullptr;
};
