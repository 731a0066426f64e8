#pragma once

#include "common_ui/LocalizedComponent.h"

// Languages that are read from the right begin there: what lies in its node changes sides with them.
class ReadingOrder final : public LocalizedComponent {
public:
    void Describe(Fields& field) override;

private:
    void Refresh() override;

    bool turnsPicture = false; // such as an arrow, in place of what lies in it
    bool beginsAtRight = false; // as its node stands now, also in copies of it
};
