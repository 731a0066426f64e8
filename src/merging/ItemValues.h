#pragma once

// Tables of what items are worth. While there are none, each level is worth twice the one before.
class ItemValues {
public:
    ItemValues(const ItemValues&) = delete;

    // Null while there are none.
    static const ItemValues* InForce() { return made && made->IsInForce() ? made : nullptr; }

    virtual int GetBaseDifficultyValue(int mergeId) const = 0; // what an order for it is worth
    virtual int GetTransactionValue(int mergeId) const = 0; // what it sells for

protected:
    ItemValues() { made = this; }
    ~ItemValues() { made = nullptr; }
    virtual bool IsInForce() const = 0;

private:
    static inline const ItemValues* made = nullptr;
};
