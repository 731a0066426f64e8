#pragma once

#include "board/UserMergeData.h"
#include "ui/UIPopUp.h"

#include <memory>
#include <vector>

class Text;

// What is in a basket: the player chooses the producer that it works with, or takes one out.
class UIContainerBag final : public UIPopUp {
public:
    UIContainerBag();
    ~UIContainerBag() override;

    static void PopWindow(const UserMergeData::ContainerBag& bag);

private:
    class ContainerObject;

    void OnCreate() override;
    void OnPreShow() override;

    UserMergeData::ContainerBag* CurBag() const;
    void Refresh();
    void SelectBasketItem(int index);
    void PopOutBasketItem(int index);

    int bagGroupId = -1;
    Ref<Node> defaultObj; // the cells are made of it
    std::vector<std::unique_ptr<ContainerObject>> containerObjects;
};
