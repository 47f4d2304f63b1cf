#pragma once

class HttpClient;

// The shop on the web. What is paid on its pages appears in the player's inventory on the backend.
class IWebShop {
public:
    // The id of an inventory item that was bought in the web shop, and the keys of its custom data.
    static constexpr const char* XsollaPlayfabItemID = "GenericXsollaPurchase";
    static constexpr const char* XsollaPlayfabCustomProductKey = "ProductID";
    static constexpr const char* XsollaPlayfabCustomSKUKey = "SKU";
    static constexpr const char* XsollaPlayfabCustomOrderIDKey = "OrderID";
    static constexpr const char* XsollaPlayfabCustomUniqueIDKey = "UniqueID";

    virtual HttpClient& WebHook() = 0;  // the client for requests to the shop

protected:
    ~IWebShop() = default;
};
