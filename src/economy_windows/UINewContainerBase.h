#pragma once

#include "economy/ProducerShares.h"
#include "ui/UIWindow.h"

#include <array>

class Image;
class Text;

// What the two windows for a new producer level share: the producer, and its products in one or two rows.
class UINewContainerBase : public UIWindow {
public:
    // What the next showing is about.
    void SetData(int groupId, int mergeLevel);

protected:
    // The place of one product.
    struct Slot {
        Ref<Node> object;
        ProducerShare share;
        bool IsNew() const { return share.before == 0; }
    };

    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnPreHide() override;

    virtual void FillSlot(const Slot& slot);
    virtual void OnUpButton();

    std::vector<Slot> slots; // those that are shown

private:
    static constexpr int RowLength = 4;

    int group = 0, level = 0;
    Ref<Image> mainIcon;
    Ref<Text> levelText;
    Ref<Node> idleEffect;
    std::array<Ref<Node>, 2> rows;
};
