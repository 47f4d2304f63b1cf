#pragma once
#include "backend/inventory/PlayFabInventory.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "rewards/api/RewardResults.h"

class ConfigService;
class DeliveredOrderLedger;
class GameStateService;
class IApplicationService;
class IAPService;
class IPlayerDataService;
class IRewardGrantingService;
class ITimeService;
class IWebShop;
class NewsScheduler;
class SystemUnlockingService;
struct GlobalXsollaSettings;
struct IAPData;

// The game's side of the web shop. Opens the payment page, finds purchased items in the player's backend inventory, and
// reminds the player of the shop. Lives as long as a level.
class XsollaService : public LivingObject {
public:
    XsollaService();

    bool IsAvailable() const;

    // Opens the payment page for the product, even if the returned task is destroyed. The player claims the product
    // later.
    Task<> BuyOnXsolla(const IAPData& data, std::string source, std::string offerID = "");
    Task<bool> CheckHasRewardToClaim(bool refetch);  // opens the popup if there is a reward
    // Grants one unit of each purchased item, and returns the results for the reward screen.
    RewardResultsList ClaimAnyPendingPurchases();

    void ResetXsollaPopups();  // cancels the pending web shop reminder, if any

private:
    // One unit of a purchased item. Units are granted one at a time.
    struct Unit {
        const IAPData* Product;
        std::string Sku, OrderId, UniqueId;
        std::string DeliveryId;
    };
    Task<> RequestPurchase(const IAPData* data, std::string source, std::string offerID);
    void NoteRequest(const std::string& uniqueID, const std::string& offerID);
    std::optional<std::string> OfferOf(std::string_view uniqueID) const;
    Task<> AwaitRequest();
    Task<> CheckOnReturn();
    Task<> CoverUntilChecked();
    std::optional<Unit> NextUnitOf(const PlayFabInventoryItem& item) const;  // nullopt if none left or data missing
    RewardResultsList Grant(const Unit& unit);
    void TakeUnit(PlayFabInventoryItem& item);
    void ConsumeTakenUnits();
    Task<> ConsumeOnceSaved();

    bool CanCheckPopupConditions() const;
    bool IsReminderDue() const;
    void RemindIn(double seconds);
    void ShowXsollaPopup();

    Inject<ConfigService> _configService;
    Inject<IAPService> _iapService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<DeliveredOrderLedger> _orderLedger;
    Inject<IWebShop> _webShop;
    Inject<IRewardGrantingService> _rewardGrantingService;
    Inject<IApplicationService> _applicationService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<GameStateService> _gameStateService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<ITimeService> _timeService;
    const GlobalXsollaSettings& _settings;

    static inline PerGame<bool> _pendingXsollaPurchase = false;  // a purchase was started since the game's launch
    bool _isPaying = false;  // whether the payment page was opened since the game was last resumed
    Task<> _request, _returnCheck, _consuming;
    std::vector<ItemInventoryQuantity> _takenUnits;  // delivered units to be removed from the backend
    int _unitsTaken = 0;                             // number of units taken since the level started

    DateTime _popupCooldownEnd;
    int _notEnoughGemsDeclinedCount = 0;
};
