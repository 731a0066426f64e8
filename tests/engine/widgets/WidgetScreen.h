#pragma once

#include "engine/RegisterComponents.h"
#include "engine/core/Json.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Layout.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

// A phone's screen with a camera and a root for widgets, where one pixel is one unit of their design.
class WidgetScreen : public testing::Test {
protected:
    WidgetScreen()
    {
        static const bool once = (RegisterEngineComponents(), true);
        (void)once;
        Scene::Clear();
        Screen::SetSize(1080, 2400);
        auto* camera = Node::Create("UICamera")->Add<Camera>();
        camera->SetSize(12);
        camera->SetLayers({ Layer::UI, Layer::MapUI });
        root = Node::CreateRect("Root", nullptr);
        root->SetLayer(Layer::UI);
        root->Add<UIRoot>();
    }
    ~WidgetScreen() override
    {
        Input::CancelFingers();
        Input::RunFrame();
        Scene::Clear();
    }

    // A widget from the text of a template; positions count from the middle of the screen.
    Node* Make(const char* json) { return Template("test", Json::parse(json)).Instantiate(root); }

    static Vec2 FromMiddle(Vec2 place) { return place + Vec2 { 540, 1200 }; }
    static void Down(Vec2 place, int finger = 0)
    {
        Input::FingerDown(finger, FromMiddle(place));
        StepFrame(1 / 60.0);
    }
    static void Move(Vec2 place, int finger = 0)
    {
        Input::FingerMove(finger, FromMiddle(place));
        StepFrame(1 / 60.0);
    }
    static void Up(Vec2 place, int finger = 0)
    {
        Input::FingerUp(finger, FromMiddle(place));
        StepFrame(1 / 60.0);
    }
    static void Tap(Vec2 place)
    {
        Wait(0.5); // it is no second tap
        Down(place);
        Up(place);
    }
    static void Drag(Vec2 from, Vec2 to, int steps = 10)
    {
        Down(from);
        for (int i = 1; i <= steps; ++i)
            Move(Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)));
    }
    static void Wait(double seconds)
    {
        for (; seconds > 0; seconds -= 1 / 60.0)
            StepFrame(1 / 60.0);
    }

    Node* root;
};
