#pragma once

#include <string>

// What the server is told of a purchase, read from the store's receipt.
struct StoreReceipt {
    std::string rawreceipt, transactionID;
    int purchaseState = -1;

    // The store reports the purchase again once the money has come.
    bool IsPaymentPending() const { return purchaseState == 4; }

    // Each store has a form of its own. That of an unknown store, or a damaged one, reads as empty.
    static StoreReceipt Read(const std::string& receipt);
};
