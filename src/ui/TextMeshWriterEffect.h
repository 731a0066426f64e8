#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Component.h"

#include <string>
#include <string_view>

class Text;

// Writes the text beside it letter by letter, with its markup, as soon as it is fully there.
class TextMeshWriterEffect final : public Component {
public:
    void StartEffect(Action newOnFinished = nullptr);
    void Finish(); // the rest at once
    void Reset(); // to an empty text

    // As far as a number of letters, with an end for each mark that is open there.
    static std::string Beginning(std::string_view text, int letters);

    void OnUpdate() override;
    void Describe(Fields& field) override;

private:
    float charsPerSecond = 0.2f; // despite its name the seconds from one letter to the next
    float delay = 0;

    Ref<Text> myText;
    std::string fullText;
    int currentPos = 0;
    float timer = 0;
    bool isActive = false;
    Action onFinished;
};
