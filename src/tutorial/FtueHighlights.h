#pragma once

#include "board_view/BagGridView.h"
#include "merging/Position.h"
#include "merging/view/BlockView.h"

#include <string>
#include <vector>

// What a lesson lifts above its mask, and puts back afterwards exactly as it was. What isn't there is logged
// and left out.
class FtueHighlights {
public:
    explicit FtueHighlights(Node* panelAboveMask)
        : panel(panelAboveMask)
    {
    }

    void LiftCells(const std::vector<Position>& cells); // of the board, or else of the open bag
    void LiftObjects(const std::vector<std::string>& paths);
    void PutCellsBack();
    void PutObjectsBack();
    // By the path that it had before it was lifted, or has; null when there is none.
    Node* Find(const std::string& path) const;

private:
    struct Block {
        Ref<BlockView> view;
        BlockView::BlockOrder order;
    };
    struct BagCell {
        Ref<BagGridView> view;
        BagGridView::BagGridOrder order;
    };

    struct Lifted {
        std::string path;
        Ref<Node> object;
        Ref<Node> placeholder; // where it was: those beside it don't move up
    };

    bool LiftBlock(Position cell);
    bool LiftBagCell(Position cell);

    Ref<Node> panel;
    std::vector<Block> blocks;
    std::vector<BagCell> bagCells;
    std::vector<Lifted> objects;
};
