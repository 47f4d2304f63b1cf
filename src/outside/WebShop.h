#pragma once

class HttpClient;

// The web shop. Purchases from its website appear in the player's inventory on the backend.
class IWebShop {
public:
    // The item ID of web shop purchases in the inventory, and the keys of their custom data.
    static constexpr const char* XsollaPlayfabItemID = "GenericXsollaPurchase";
    static constexpr const char* XsollaPlayfabCustomProductKey = "ProductID";
    static constexpr const char* XsollaPlayfabCustomSKUKey = "SKU";
    static constexpr const char* XsollaPlayfabCustomOrderIDKey = "OrderID";
    static constexpr const char* XsollaPlayfabCustomUniqueIDKey = "UniqueID";

    virtual HttpClient& WebHook() = 0;  // the HTTP client for requests to the shop

protected:
    ~IWebShop() = default;
};
