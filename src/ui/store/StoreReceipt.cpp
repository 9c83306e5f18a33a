/*
 * Unwraps a store's receipt, which is JSON with further JSON inside it as text, into the fields
 * the server is told of. Text that doesn't parse becomes an empty Json, so damage leads to empty
 * fields here.
 */
#include "ui/store/StoreReceipt.h"

#include "core/io/Json.h"
#include "services/local/LocalStore.h"

namespace {
Json Parsed(const std::string& text) {
    Json json;
    return Json::TryParse(text, json) ? json : Json();
}
}  // namespace

StoreReceipt StoreReceipt::Read(const std::string& receipt) {
    const Json envelope = Parsed(receipt);
    const std::string &store = envelope["Store"].AsText(), &payload = envelope["Payload"].AsText(),
                      &transactionID = envelope["TransactionID"].AsText();
    if (store == "AppleAppStore")
        return {Json::Object({{"rawreceipt", payload}}).Text(), transactionID};
    if (store == "GooglePlay") {
        std::string json = Parsed(payload)["json"].AsText();
        // Without a purchaseState in the JSON the state is -1, which doesn't count as a pending
        // payment.
        return {json, transactionID, GetFieldInt(Parsed(json), "purchaseState", -1)};
    }
    if (store == LocalStore::storeName)
        return {payload, transactionID};
    return {};
}
