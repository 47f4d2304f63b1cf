#pragma once
#include <map>
#include <optional>

#include "engine/data/fields.h"
#include "outside/LoginKinds.h"

// Backend requests and responses. Integer timestamps are UTC, in ticks of 100 ns since 0001-01-01.

using TextMap = std::map<std::string, std::string>;

ENUM(BackendErrorCodes, InvalidParams = 1000, AccountNotFound = 1001, AccountAlreadyLinked = 1011,
     LinkedAccountAlreadyClaimed = 1012, ServiceUnavailable = 1123)

struct BackendError {
    BackendErrorCodes Code = BackendErrorCodes::InvalidParams;
    std::string Message;

    int HttpCode() const { return Code == BackendErrorCodes::ServiceUnavailable ? 503 : 400; }
    const char* HttpStatus() const { return HttpCode() == 503 ? "ServiceUnavailable" : "BadRequest"; }
    std::string Report() const { return format("{} ({}): {}", enumName(Code), int(Code), Message); }
};

struct Nothing {};

// A response from the backend: a result or an error.
template <class T = Nothing>
struct Answer {
    T Result{};
    std::optional<BackendError> Error;
};

// The client's settings. The backend calls a game a "title".
struct BackendApiSettings {
    std::string TitleId;
    std::string DeveloperSecretKey;  // from an environment variable that only developers set; never store or log it
    bool DisableDeviceInfo = false;
};

// Selects the additional data that a login returns.
struct PlayerInfoOptions {
    std::vector<std::string> UserDataKeys;
    bool GetPlayerProfile = false, GetTitleData = false, GetUserData = false, GetUserInventory = false;
    bool GetPlayerStatistics = false;
};

struct LoginRequest {
    LoginKinds Kind = LoginKinds::CustomID;
    std::string Identity;  // a device ID, or the token of a social account
    std::string DeviceModel, OS;
    bool CreateAccount = false;
    PlayerInfoOptions InfoRequestParameters;
    bool KeepCurrentPlayer = false;
};

// A request to link a device or a social account to the player. A player can have many devices, but only one account
// per provider.
struct LinkRequest {
    LoginKinds Kind = LoginKinds::CustomID;
    std::string Identity;
    // Replaces conflicting links: from this ID to another player, or from this player to another account of this
    // provider.
    bool ForceLink = false;
};

struct AccountInfo {
    std::multimap<LoginKinds, std::string> Links;  // the IDs of linked devices and accounts
    std::string DisplayName, ContactEmail;

    std::string LinkedId(LoginKinds kind) const {  // returns an empty string if there is none
        const auto found = Links.find(kind);
        return found == Links.end() ? "" : found->second;
    }
};

struct PlayerProfile {
    std::string PlayerId;
    std::string DisplayName;  // empty until it is set
};

struct ItemInstance {
    std::string ItemId, ItemClass, ItemInstanceId;
    std::optional<int> RemainingUses, UsesIncrementedBy;
    std::string UnitCurrency;
    int UnitPrice = 0;
    std::string Expiration, PurchaseDate;  // ISO 8601, such as "2030-01-31T12:00:00Z"; empty if there is no date
    TextMap CustomData;
    FIELDS(ItemId, ItemClass, ItemInstanceId, RemainingUses, UsesIncrementedBy, UnitCurrency, UnitPrice, Expiration,
           PurchaseDate, CustomData)
};

struct UserInventory {
    std::vector<ItemInstance> Inventory;
    std::map<std::string, int> VirtualCurrency;
    FIELDS(Inventory, VirtualCurrency)
};

struct PlayerInfo {
    std::optional<PlayerProfile> Profile;
    TextMap UserData, TitleData;  // the values are serialised JSON
    UserInventory Inventory;
    std::map<std::string, int> PlayerStatistics;
};

struct LoginResult {
    std::string PlayFabId;  // the player's master ID
    std::string EntityId;   // the player's ID within this title
    std::optional<int64_t> TokenExpiration;
    bool NewlyCreated = false;
    PlayerInfo InfoResultPayload;
};

struct CatalogUsageLimits {
    std::optional<unsigned> UsageCount, UsagePeriod;  // UsagePeriod is in seconds
    std::string UsagePeriodGroup;
    FIELDS(UsageCount, UsagePeriod, UsagePeriodGroup)
};

struct CatalogBundle {
    std::vector<std::string> BundledItems;
    std::map<std::string, unsigned> BundledVirtualCurrencies;
    FIELDS(BundledItems, BundledVirtualCurrencies)
};

struct CatalogItem {
    std::string ItemId, ItemClass, DisplayName;
    bool IsStackable = false;
    std::optional<CatalogUsageLimits> Consumable;
    std::map<std::string, unsigned> VirtualCurrencyPrices;
    std::optional<CatalogBundle> Bundle;
    Json CustomData;  // a JSON object, or a string that contains one
    FIELDS(ItemId, ItemClass, DisplayName, IsStackable, Consumable, VirtualCurrencyPrices, Bundle, CustomData)
};

// The outcome of a function that ran on the backend: its result or its error.
struct ExecuteFunctionResult {
    struct Failure {
        std::string Message, StackTrace;
    };
    Json FunctionResult;
    std::optional<Failure> Error;
};

struct TelemetryEvent {
    std::string EventNamespace, Name;
    Json Payload;
};
