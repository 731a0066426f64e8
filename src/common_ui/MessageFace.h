#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Node.h"
#include "engine/text/Text.h"
#include "framework/LocalizationManager.h"

#include <algorithm>
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// What the message boxes have in common: a title, a text and up to three buttons. What a setter gives it stays
// until another setter changes it. An empty text stands for a common one.
template <class Box> class MessageFace {
public:
    Box& SetTitle(std::string_view title)
    {
        textTitle->SetValue(TextOr(title, "UI_Message"));
        return Self();
    }
    Box& SetTips(std::string_view tips)
    {
        textTips->SetValue(tips);
        return Self();
    }
    // A button at a side takes the centre one away, and the centre one both at the sides.
    Box& SetLeftButton(Action onClick, std::string_view text = {})
    {
        center.button->SetActive(false);
        return SetButton(left, std::move(onClick), TextOr(text, "UI_Btn_Cancel"));
    }
    Box& SetRightButton(Action onClick, std::string_view text = {})
    {
        center.button->SetActive(false);
        return SetButton(right, std::move(onClick), TextOr(text, "UI_Btn_OK"));
    }
    Box& SetCenterButton(Action onClick, std::string_view text = {})
    {
        return SetNoButton().SetButton(center, std::move(onClick), TextOr(text, "UI_Btn_OK"));
    }
    Box& SetNoButton()
    {
        for (Choice* choice : Choices())
            choice->button->SetActive(false);
        return Self();
    }
    // Also runs once the centre button has closed the box. The first callback of a key stays.
    Box& AddCallback(std::string_view key, Action callback)
    {
        if (!std::ranges::count(*callbacks, key, &Callbacks::value_type::first))
            callbacks->emplace_back(key, std::move(callback));
        return Self();
    }

protected:
    struct Choice {
        Ref<Node> button;
        Ref<Text> label;
        Action onClick;
    };

    void BindFace(const Node& box)
    {
        textTitle = box.FindDeep("TextTitle")->Get<Text>();
        textTips = box.FindDeep("TextTips")->Get<Text>();
        const char* names[] { "ButtonLeft", "ButtonRight", "ButtonCenter" };
        for (int i = 0; i < 3; ++i) {
            const Ref<Node> button = box.FindDeep(names[i]);
            Choices()[i]->button = button;
            Choices()[i]->label = button->FindDeep("Text")->Get<Text>();
        }
    }
    std::array<Choice*, 3> Choices() { return { &left, &right, &center }; }
    // What its button does once the box has closed. By then, the box may be set up for the next question, and
    // the action may unload it.
    Action Take(Choice& choice)
    {
        return [onClick = std::exchange(choice.onClick, nullptr), isCenter = &choice == &center,
                   all = callbacks] {
            onClick();
            if (isCenter)
                for (const auto& [key, callback] : std::exchange(*all, {}))
                    callback();
        };
    }

private:
    Box& Self() { return static_cast<Box&>(*this); }
    static std::string TextOr(std::string_view text, std::string_view defaultKey)
    {
        return text.empty() ? LocalizationManager::GetLocalizationStr(defaultKey) : std::string { text };
    }
    Box& SetButton(Choice& choice, Action onClick, std::string_view text)
    {
        choice.onClick = std::move(onClick);
        choice.label->SetValue(text);
        choice.button->SetActive(true);
        return Self();
    }

    using Callbacks = std::vector<std::pair<std::string, Action>>;

    Ref<Text> textTitle, textTips;
    Choice left, right, center;
    std::shared_ptr<Callbacks> callbacks = std::make_shared<Callbacks>();
};
