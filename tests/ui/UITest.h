#pragma once

#include "engine/Engine.h"
#include "engine/RegisterComponents.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Layout.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/GameObjectPool.h"
#include "framework/TestContent.h"
#include "support/ContentSet.h"
#include "support/TestFolder.h"
#include "ui/AgileDB.h"
#include "ui/AgileManager.h"
#include "ui/RegisterComponents.h"

#include <gmock/gmock.h>

// The animations of the tests, as the content builder writes them.
inline const std::map<std::string, std::string>& TestAnimations()
{
    static const std::map<std::string, std::string> tables {
        { "TweenerPos", R"([
            { "id": "Move", "duration": 0.5, "posType": 1 },
            { "id": "Hop", "duration": 0.5, "posType": 1, "useCurve": true, "mode": 1, "curveMoves": { "x": -200, "y": 90, "z": 0 } },
            { "id": "SlideOut", "duration": 0.2, "to": [300, 0, 0] } ])" },
        { "TweenerScale", R"([
            { "id": "Grow", "duration": 0.25, "from": [0, 0, 0], "to": [1, 1, 1] },
            { "id": "Twice1", "duration": 0.2, "from": [1, 1, 1], "to": [2, 2, 2] },
            { "id": "Twice2", "duration": 0.3, "from": [1, 1, 1], "to": [2, 2, 2] },
            { "id": "Blink", "duration": 0.2, "to": [0, 0, 0], "from": [1, 1, 1], "curve": { "keys": [{}, { "time": 0.9, "value": 1 }, { "time": 1 }] } },
            { "id": "Breathe", "type": 1, "duration": 1, "from": [1, 1, 1], "to": [1.1, 1.1, 1] } ])" },
        { "TweenerRotate", "[]" },
        { "TweenerAlpha", R"([
            { "id": "FadeIn", "duration": 0.25, "from": 0, "to": 1 },
            { "id": "FadeOut", "duration": 0.15, "from": 1, "to": 0 } ])" },
        { "TweenerColor", "[]" },
        { "Agile", R"([
            { "Name": "Move", "datas": [{ "name": "Move", "usePos": true }] },
            { "Name": "Hop", "datas": [{ "name": "Hop", "usePos": true }] },
            { "Name": "SlideOut", "datas": [{ "name": "SlideOut", "usePos": true }] },
            { "Name": "Grow", "datas": [{ "name": "Grow", "useScale": true }] },
            { "Name": "GrowAnim", "datas": [{ "name": "Grow", "useScale": true }] },
            { "Name": "Twice", "datas": [{ "name": "Twice1", "useScale": true }, { "name": "Twice2", "useScale": true }] },
            { "Name": "Blink", "datas": [{ "name": "Blink", "useScale": true }] },
            { "Name": "Breathe", "datas": [{ "name": "Breathe", "useScale": true }] },
            { "Name": "FadeIn", "datas": [{ "name": "FadeIn", "useAlpha": true }] },
            { "Name": "FadeOut", "datas": [{ "name": "FadeOut", "useAlpha": true }] },
            { "Name": "Empty" } ])" },
        { "WindowSchema", R"([
            { "objectId": "Fading", "Show": "FadeIn", "Hide": "FadeOut", "ShowSubs": [{ "objectId": "Panel", "agile": "Grow" }] },
            { "objectId": "Endless", "Show": "Breathe", "Hide": "Breathe", "Idle": "Breathe" },
            { "objectId": "Broken", "Show": "Empty", "Hide": "Unknown", "HideSubs": [{ "objectId": "Lost", "agile": "Grow" }] },
            { "objectId": "Nothing" } ])" },
    };
    return tables;
}

// The start scene in small, with the cameras of the interface, the board and what flies.
class UITest : public testing::Test {
protected:
    UITest()
    {
        Clock::UseVirtualTime(0);
        GameDebug::CloseLog(true);
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError)
                errors += std::string(line) + "\n";
        });
        static const bool once = (Start(), true);
        (void)once;
        AssetSource::Use(&content);
        Screen::SetSize(1080, 2400);
        MakeScene();
        AgileManager::Init();
        Wait(0.05f);
    }
    ~UITest() override
    {
        Input::CancelFingers();
        Input::RunFrame();
        AgileManager::StopAll();
        Scene::Clear();
        GameObjectPool::Instance().DisposeAll();
        Log::SetSink(nullptr);
    }

    virtual void StepGame() { AgileManager::Update(); }
    void Wait(float seconds)
    {
        for (auto frames = std::lround(seconds * 60); frames-- > 0;) {
            StepGame();
            StepFrame(1 / 60.0);
        }
    }
    Action Note(const std::string& what)
    {
        return [this, what] { notes.push_back(what); };
    }

    TestContent content;
    std::string errors;
    std::vector<std::string> notes;
    Node* ui = nullptr;
    Node* board = nullptr;

private:
    static void Start()
    {
        RegisterEngineComponents();
        RegisterUIComponents();
        const TestFolder folder;
        ContentSet tables({});
        for (const auto& [name, records] : TestAnimations())
            tables.Add(name, R"({ "values": )" + records + " }", {});
        tables.WriteTo(folder / "content");
        Application::SetFolders(folder / "data", folder / "content");
        GameBundleManager::OpenPackedBundles();
        AgileDB::Load();
    }

    void MakeScene()
    {
        content.AddTemplate(
            "TweenAnimationPanel", R"({ "layer": "Agile", "size": [1080, 2400], "UIRoot": {}, "children": [
            { "name": "AgileObject", "active": false, "UIAgileObject": {} },
            { "name": "AgileSprite", "active": false, "UIAgileObject": {}, "SpriteRenderer": {} } ] })");
        content.AddTemplate("Start", R"({ "children": [
            { "name": "MergeCamera", "position": [100000, 100000], "Camera": { "size": 1200, "layers": ["Game"] }, "AgileWorkingCamera": {} },
            { "name": "UICamera", "Camera": { "size": 12, "order": 1, "layers": ["UI"] }, "AgileWorkingCamera": {} },
            { "name": "AgileCamera", "Camera": { "size": 12, "order": 2, "layers": ["Agile"] } },
            { "name": "Agile", "layer": "Agile" },
            { "name": "Merge", "layer": "Game", "position": [100000, 100000] },
            { "name": "UI", "layer": "UI", "size": [1080, 2400], "UIRoot": {}, "children": [
                { "name": "Normal", "anchor": "stretch" }, { "name": "PopUp", "anchor": "stretch" } ] } ] })");
        Scene::Load(*content.FindTemplate("Start"));
        ui = Scene::Find("UI");
        board = Scene::Find("Merge");
    }
};
