#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Component.h"

#include <string>

// Writes the text beside it letter by letter. Markup stays whole all the while, as long as it is not nested.
class TextMeshWriterEffect final : public Component {
public:
    Action onFinished; // called once

    void StartEffect();
    void Finish(); // the whole text at once
    void Reset(); // to an empty text

    void OnUpdate() override;
    void Describe(Fields& field) override;

private:
    std::string Beginning(int letters) const;

    float charsPerSecond = 0.2f; // seconds from one letter to the next, whatever its name says
    float delay = 0;
    std::string fullText;
    int letterCount = 0;
    int shownLetters = 0;
    float timer = 0;
    bool isActive = false;
};
