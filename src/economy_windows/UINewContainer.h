#pragma once

#include "economy_windows/UINewContainerBase.h"

// A producer has reached a new level: the first tap on the button lets its products' chances run from the old
// level's to the new one's, the next closes the window.
class UINewContainer final : public UINewContainerBase {
private:
    void OnPreShow() override;
    void FillSlot(const Slot& slot) override;
    void OnUpButton() override;

    void NameButton(std::string_view key);
    bool CountUp(const Slot& slot);

    bool isClicked = false;
};

// The same for the first level that produces anything: it only shows what there is.
class UINewContainerFirst final : public UINewContainerBase { };
