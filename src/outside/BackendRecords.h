#pragma once
#include <map>
#include <optional>

#include "engine/data/fields.h"

// What the backend is asked and what it answers. Times are ticks of 100 ns since the year 1, in UTC.

using TextMap = std::map<std::string, std::string>;

ENUM(BackendErrorCodes, InvalidParams = 1000, AccountNotFound = 1001, ServiceUnavailable = 1123)

struct BackendError {
    BackendErrorCodes Code = BackendErrorCodes::InvalidParams;
    std::string Message;

    int HttpCode() const { return Code == BackendErrorCodes::ServiceUnavailable ? 503 : 400; }
    const char* HttpStatus() const { return HttpCode() == 503 ? "ServiceUnavailable" : "BadRequest"; }
    std::string Report() const { return format("{} ({}): {}", enumName(Code), int(Code), Message); }
};

struct Nothing {};

// What came back: a result, or the error that the service gives instead.
template <class T = Nothing>
struct Answer {
    T Result{};
    std::optional<BackendError> Error;
};

// The title is the game as the backend knows it.
struct BackendApiSettings {
    std::string TitleId;
    std::string DeveloperSecretKey;  // only its developers have one, in their environment; never kept or logged
};

// By what a player is known: an id that the device made up, or an account elsewhere.
ENUM(LoginKinds, CustomId, GooglePlayGames, AndroidDevice)

// What a login brings along.
struct PlayerInfoRequest {
    std::vector<std::string> UserDataKeys;
    bool GetPlayerProfile = false, GetTitleData = false, GetUserData = false, GetUserInventory = false;
    bool GetPlayerStatistics = false;
};

struct LoginRequest {
    LoginKinds Kind = LoginKinds::CustomId;
    std::string Identity;
    bool CreateAccount = false;
    PlayerInfoRequest InfoRequestParameters;
};

struct PlayerProfile {
    std::string PlayerId;
    std::string DisplayName;  // empty until the player has one
};

struct ItemInstance {
    std::string ItemId, ItemClass, ItemInstanceId;
    int RemainingUses = 1;
    int64_t PurchaseDate = 0;
    FIELDS(ItemId, ItemClass, RemainingUses)
};

struct UserInventory {
    std::vector<ItemInstance> Inventory;
    std::map<std::string, int> VirtualCurrency;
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

struct CatalogConsumable {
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
    std::optional<CatalogConsumable> Consumable;
    std::map<std::string, unsigned> VirtualCurrencyPrices;
    std::optional<CatalogBundle> Bundle;
    std::string CustomData;  // a JSON text
    FIELDS(ItemId, ItemClass, DisplayName, IsStackable, Consumable, VirtualCurrencyPrices, Bundle, CustomData)
};

struct TelemetryEvent {
    std::string EventNamespace, Name;
    Json Payload;
};
