#pragma once

#include "board/MergeRewards.h"
#include "engine/core/Object.h"

class Node;

// What a message brings, as a row of pictures. More than four come as one gift box.
class MailRewards {
public:
    MailRewards(Node* newRow, Node* newPicture)
        : row(newRow)
        , picture(newPicture)
    {
    }

    static bool IsBox(const MergeRewards& rewards) { return rewards.mergeRewards.size() > MostPictures; }
    void Show(const MergeRewards& rewards, bool isGrey = false) const;
    const std::vector<std::unique_ptr<Node>>& Pictures() const;

private:
    static constexpr std::size_t MostPictures = 4;
    void Add(const std::string& icon, const std::string& count, bool isGrey) const;

    Ref<Node> row, picture;
};
