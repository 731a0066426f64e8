#pragma once

#include "ui/UIPopUp.h"

#include <map>
#include <memory>
#include <vector>

class LoopList;

// Where producers go whose chains have retired. The player puts them in, once for a reward, and takes them
// out again.
class UIContainerStore final : public UIPopUp {
public:
    UIContainerStore();
    ~UIContainerStore() override;

private:
    class UIItemCell;

    void OnCreate() override;
    void OnPreShow() override;
    void OnScrollItemCell(Node& cell, int index);

    Ref<LoopList> itemListView;
    std::vector<int> items; // producer groups
    std::map<const Node*, std::unique_ptr<UIItemCell>> itemCells; // the list shows others in them as it moves
};
