#pragma once
#include <map>
#include <optional>

#include "engine/data/fields.h"
#include "outside/LoginKinds.h"

// The requests to the backend, and its answers. Times are ticks of 100 ns since the year 1, in UTC.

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

// An answer of the backend: a result, or the error that it gives instead.
template <class T = Nothing>
struct Answer {
    T Result{};
    std::optional<BackendError> Error;
};

// The settings of the client. The backend knows the game as a "title".
struct BackendApiSettings {
    std::string TitleId;
    std::string DeveloperSecretKey;  // only developers have this key, in their environment; never keep or log it
    bool DisableDeviceInfo = false;
};

// Says which other data a login returns.
struct PlayerInfoOptions {
    std::vector<std::string> UserDataKeys;
    bool GetPlayerProfile = false, GetTitleData = false, GetUserData = false, GetUserInventory = false;
    bool GetPlayerStatistics = false;
};

struct LoginRequest {
    LoginKinds Kind = LoginKinds::CustomID;
    std::string Identity;  // the device's id, or a token of the account
    std::string DeviceModel, OS;
    bool CreateAccount = false;
    PlayerInfoOptions InfoRequestParameters;
    bool KeepCurrentPlayer = false;
};

// A player can have many devices, but only one account of each provider.
struct LinkRequest {
    LoginKinds Kind = LoginKinds::CustomID;
    std::string Identity;
    bool ForceLink = false;  // takes the id from another player, and replaces the player's own account
};

struct AccountInfo {
    std::multimap<LoginKinds, std::string> Links;  // the ids of devices and accounts
    std::string DisplayName, ContactEmail;

    std::string LinkedId(LoginKinds kind) const {  // empty when there is none
        const auto found = Links.find(kind);
        return found == Links.end() ? "" : found->second;
    }
};

struct PlayerProfile {
    std::string PlayerId;
    std::string DisplayName;  // empty until the player has one
};

struct ItemInstance {
    std::string ItemId, ItemClass, ItemInstanceId;
    std::optional<int> RemainingUses, UsesIncrementedBy;
    std::string UnitCurrency;
    int UnitPrice = 0;
    std::string Expiration, PurchaseDate;  // like "2030-01-31T12:00:00Z"; empty if there is no date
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
    TextMap UserData, TitleData;  // JSON texts
    UserInventory Inventory;
    std::map<std::string, int> PlayerStatistics;
};

struct LoginResult {
    std::string PlayFabId;  // the player's master id
    std::string EntityId;   // the same player within this title
    std::optional<int64_t> TokenExpiration;
    bool NewlyCreated = false;
    PlayerInfo InfoResultPayload;
};

struct CatalogUsageLimits {
    std::optional<unsigned> UsageCount, UsagePeriod;  // the period in seconds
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
    Json CustomData;  // a JSON object, or a text that contains one
    FIELDS(ItemId, ItemClass, DisplayName, IsStackable, Consumable, VirtualCurrencyPrices, Bundle, CustomData)
};

// The outcome of a function that ran on the backend: its result, or how it failed.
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
