#pragma once

#include "shop/purchases/PurchaseOrder.h"

#include <list>

// The orders that something could still be lost of, kept on the device beside the save: those that the store
// has not answered, and those that were paid, until the save and the version before it have them.
class PurchaseJournal {
public:
    struct Entry {
        PurchaseOrder order;
        bool isCounted = false; // in the totals

        // --- Of this run ---
        bool isAsked = false; // the store has not answered
        bool isConfirmed = false;
        int savesBefore = -1; // so many were written when the file first had it
        std::string receipt;

        JSON_FIELDS(Entry, order, isCounted)
    };

    void Load(); // what can't be read is left out
    void OnChange() { hasChanged = true; }
    void Update(); // every frame: what has changed goes to the preferences, which are written at its end

    Entry& Add(PurchaseOrder order); // gives it an id that no other has
    void Remove(const Entry& entry);
    Entry* Find(const std::string& orderId);
    Entry* FindPaid(const std::string& transactionId);
    // The order that a payment belongs to, among those without one. A store that has lost our id means the
    // newest of the product.
    Entry* FindUnpaid(const std::string& purchaseId, const std::string& orderId);

    std::list<Entry>& Entries() { return entries; }

private:
    std::list<Entry> entries; // oldest first
    bool hasChanged = false;
};
