#include "shop/web/XsollaService.h"

#include <algorithm>
#include <utility>

#include "backend/client/ServerService.h"
#include "core/application/IApplicationService.h"
#include "core/application/ScopedProgressPopup.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/IAPSaveData.h"
#include "core/save/data/InventorySaveData.h"
#include "core/save/data/UISaveData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/OpenURL.h"
#include "engine/base/log.h"
#include "engine/storage/http_task.h"
#include "level/api/LevelMessages.h"
#include "outside/WebShop.h"
#include "presentation/input/GameStateService.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopMessages.h"
#include "shop/purchases/DeliveredOrderLedger.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/PurchasedRewards.h"
#include "shop/web/GlobalXsollaSettings.h"
#include "ui/NewsScheduler.h"

CONTENT(GlobalXsollaSettings, IsActive, ShowBannerInStore, AllowPopup, GemsNeededToShowPopup,
        NotEnoughGemsPopupCounterAmount, PopupCooldownInMins, PopupDelayInSeconds, WebHookAddress)

static constexpr double webHookSeconds = 10;
static constexpr size_t requestsKept = 50;  // includes requests that were never paid for

namespace {
struct XsollaItemContent {
    std::string sku;
    int quantity = 1;
    FIELDS(sku, quantity)
};
struct XsollaCustomData {
    std::string productID, uniqueID, advertisingID;
    FIELDS(productID, uniqueID, advertisingID)
};
struct XsollaWebRequestContent {
    std::string userId;
    std::vector<XsollaItemContent> items;
    XsollaCustomData customData;
    FIELDS(userId, items, customData)
};
}  // namespace

XsollaService::XsollaService() : _settings(_configService->GetGlobalConfig<GlobalXsollaSettings>()) {
    on([this](const UIGemPurchaseEvent& purchase) {
        if (CanCheckPopupConditions() && purchase.AmountSpent >= _settings.GemsNeededToShowPopup)
            RemindIn(_settings.PopupDelayInSeconds);
    });
    on([this](const NotEnoughGemsDeclinedEvent&) {
        if (!CanCheckPopupConditions()) return;
        if (++_notEnoughGemsDeclinedCount < _settings.NotEnoughGemsPopupCounterAmount) return;
        _notEnoughGemsDeclinedCount = 0;
        RemindIn(0);
    });
    on([this](const LevelLoadedEvent&) {
        if (IsReminderDue()) RemindIn(0);
    });
    // If the browser is open next to the game, the game is not paused but only loses the focus.
    on(_applicationService->OnApplicationFocused, [this](bool focused) {
        if (*_pendingXsollaPurchase && focused && !_returnCheck.running()) _returnCheck = CheckOnReturn();
    });
    on(_applicationService->OnApplicationPaused, [this](bool paused, bool) {
        if (!*_pendingXsollaPurchase || paused) return;
        _returnCheck = CheckOnReturn();
        if (std::exchange(_isPaying, false)) run(CoverUntilChecked());
    });
}

bool XsollaService::IsAvailable() const {
    return _settings.IsActive && _systemUnlockingService->CheckIsUnlockedAtHome(SystemUnlockingTypes::XsollaPurchasing);
}

Task<> XsollaService::BuyOnXsolla(const IAPData& data, std::string source, std::string offerID) {
    if (!_request.running() && _settings.IsActive)
        _request = RequestPurchase(&data, std::move(source), std::move(offerID));
    return AwaitRequest();
}

Task<> XsollaService::AwaitRequest() {
    co_await until([this] { return !_request.running(); });
}

Task<> XsollaService::RequestPurchase(const IAPData* data, std::string source, std::string offerID) {
    const ScopedProgressPopup progress;  // covers the game until the payment page opens
    const XsollaWebRequestContent content{
        .userId = ServerService::User().UserData.UserMasterId,
        .items = {{.sku = data->XsollaProductId()}},
        .customData = {.productID = data->name(), .uniqueID = PlayerDataService::GenerateUniqueId(12)}};
    ClaimAnalyticEvent claim{.ClaimSource = source + "|XsollaStore"};
    claim.ClaimSourceParameters.set("sku", content.items[0].sku);
    claim.ClaimSourceParameters.set("name", content.customData.productID);
    claim.ClaimSourceParameters.set("UniqueID", content.customData.uniqueID);
    publish(claim);
    _pendingXsollaPurchase = true;
    NoteRequest(content.customData.uniqueID, offerID);
    HttpRequest request{.url = _settings.WebHookAddress + "/create-purchase",
                        .method = HttpMethod::Post,
                        .headers = {"Content-Type: application/json"},
                        .body = toJson(content).write(),
                        .timeLimit = webHookSeconds};
    HttpResponse response = co_await fetch(_webShop->WebHook(), std::move(request));
    Json answer;
    if (std::string error; response.ok() && (!Json::parse(response.body, answer, error) || !answer["url"].isText()))
        response.error = "The answer names no page";
    if (!response.ok()) co_return logError("Error sending webhook: {}", response.error);
    logInfo("Webhook sent successfully!");
    _isPaying = OpenURL(answer["url"].asText());
}

void XsollaService::NoteRequest(const std::string& uniqueID, const std::string& offerID) {
    std::vector<WebShopRequest>& requests = _playerDataService->Section<IAPSaveData>()->WebShopRequests;
    if (requests.size() >= requestsKept) requests.erase(requests.begin());
    requests.push_back({uniqueID, offerID});
    publish(SaveGameEvent{.ForceSave = true, .Source = "WebShopRequest"});
}

std::optional<std::string> XsollaService::OfferOf(std::string_view uniqueID) const {
    const std::vector<WebShopRequest>& requests = _playerDataService->Section<IAPSaveData>()->WebShopRequests;
    const auto found = std::ranges::find(requests, uniqueID, &WebShopRequest::UniqueID);
    return found == requests.end() ? std::nullopt : std::optional(found->OfferID);
}

// Checks for purchased items, and tries again if there are none, because an item may arrive shortly after the player
// has returned.
Task<> XsollaService::CheckOnReturn() {
    ResetXsollaPopups();
    co_await realSeconds(0.1);
    if (co_await CheckHasRewardToClaim(true)) co_return;
    co_await realSeconds(0.2);
    co_await CheckHasRewardToClaim(true);
}

// Covers the game during the check, for at most `webHookSeconds`, so that a tap right after returning cannot buy
// something by accident.
Task<> XsollaService::CoverUntilChecked() {
    const ScopedProgressPopup progress;
    WaitForSeconds patience = realSeconds(webHookSeconds);
    co_await until([&] { return !_returnCheck.running() || patience.over(); });
}

Task<bool> XsollaService::CheckHasRewardToClaim(bool refetch) {
    if (!ServerService::HasUser()) co_return false;
    try {
        if (refetch || *_pendingXsollaPurchase) {
            // Fetch again if units were taken in the meantime. Otherwise the inventory would still contain them, and
            // they would be consumed twice.
            int taken = 0;
            do {
                if (_consuming.running()) co_await until([this] { return !_consuming.running(); });
                taken = _unitsTaken;
                co_await ServerService::User().FetchInventory(true);
            } while (taken != _unitsTaken);
        }
    } catch (const std::exception& error) {
        logException(error);
        co_return false;
    }
    std::optional<PlayFabInventory>& inventory = ServerService::User().Inventory;
    if (!inventory) {
        logError("Failed to find inventory!");
        co_return false;
    }
    UIShowXsollaPurchasePopupEvent parcel;
    for (PlayFabInventoryItem& item : inventory->Items) {
        std::optional<Unit> unit;
        while ((unit = NextUnitOf(item)) && _orderLedger->IsDelivered(unit->DeliveryId)) TakeUnit(item);
        if (!unit) continue;
        const auto rewards = RewardsIn(unit->Product->GetRewards(OfferPurchaseTypes::Xsolla));
        parcel.Rewards.insert(parcel.Rewards.end(), rewards.begin(), rewards.end());
    }
    ConsumeTakenUnits();
    if (parcel.Rewards.empty() || _gameStateService->CurrentGameState() == GameStateTypes::ChestOpening)
        co_return false;
    publish(parcel);
    co_return true;
}

std::optional<XsollaService::Unit> XsollaService::NextUnitOf(const PlayFabInventoryItem& item) const {
    if (item.ItemId != IWebShop::XsollaPlayfabItemID || item.Count < 1) return std::nullopt;
    const auto read = [&](const char* key, std::string& value, const char* complaint) {
        if (const auto found = item.CustomData.find(key); found != item.CustomData.end()) value = found->second;
        if (value.empty()) logError("{}", complaint);
        return !value.empty();
    };
    Unit unit{};
    std::string productID;
    if (!read(IWebShop::XsollaPlayfabCustomProductKey, productID,
              "No Xsolla Purchase Data was found for a xsolla purchased item!") ||
        !read(IWebShop::XsollaPlayfabCustomSKUKey, unit.Sku, "No Xsolla sku Data was found!") ||
        !read(IWebShop::XsollaPlayfabCustomOrderIDKey, unit.OrderId, "No Xsolla orderID!") ||
        !read(IWebShop::XsollaPlayfabCustomUniqueIDKey, unit.UniqueId, "No Xsolla uniqueID!")) {
        return std::nullopt;
    }
    unit.Product = _iapService->FindIAPData(productID);
    if (!unit.Product || !unit.Product->XsollaProduct) {
        logError("IAP For Xsolla Purchase could not be found with ID: {}", productID);
        return std::nullopt;
    }
    unit.DeliveryId = format("{}/{}", unit.OrderId, item.Count);
    return unit;
}

RewardResultsList XsollaService::ClaimAnyPendingPurchases() {
    RewardResultsList granted;
    if (!ServerService::HasUser() || !ServerService::User().Inventory) return granted;
    for (PlayFabInventoryItem& item : ServerService::User().Inventory->Items) {
        const std::optional<Unit> unit = NextUnitOf(item);
        if (!unit) continue;
        if (const SaveTransaction save = _orderLedger->BeginDelivery({unit->DeliveryId, unit->Product->name(), true},
                                                                     "XsollaPurchase " + unit->Sku)) {
            for (const auto& results : Grant(*unit)) granted.push_back(results);
        }
        TakeUnit(item);
    }
    ConsumeTakenUnits();
    return granted;
}

RewardResultsList XsollaService::Grant(const Unit& unit) {
    const IAPData& product = *unit.Product;
    const RewardResultsList granted = GrantPurchasedRewards(
        *_rewardGrantingService, RewardsIn(product.GetRewards(OfferPurchaseTypes::Xsolla)),
        {.Grant = {
             .rewardReceivedFrom = RewardReceivedFrom::FromPurchase, .ignoreVisuals = true, .forceMainGame = true}});
    publish(IAPPurchasedEvent{product.XsollaProduct->metaData.price});
    publish(PurchaseDeliveredEvent{product.name(), OfferOf(unit.UniqueId)});
    publish(TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromXsolla,
                                     .TransactionID = unit.OrderId,
                                     .TransactionMethod = TransactionMethodTypes::SINK,
                                     .TransactionCategory = TransactionCategoryTypes::HARD,
                                     .ProductDetails = {.ProductRef = StoreProductRef{product.XsollaProductId()},
                                                        .IAPData = &product,
                                                        .ReceiptOrderID = unit.UniqueId,
                                                        .ForcedPurchaseType = OfferPurchaseTypes::Xsolla},
                                     .ProductParameters = ProductParameters{.sku = unit.Sku, .name = product.name()}});
    return granted;
}

void XsollaService::TakeUnit(PlayFabInventoryItem& item) {
    ++_unitsTaken;
    _takenUnits.push_back({1, item});
    --item.Count;
}

void XsollaService::ConsumeTakenUnits() {
    if (!_takenUnits.empty() && !_consuming.running()) _consuming = ConsumeOnceSaved();
}

// Removes delivered units from the backend once the game is saved. If that fails, a unit reappears in the next
// inventory, is recognised as delivered, and its removal is retried.
Task<> XsollaService::ConsumeOnceSaved() {
    while (!_takenUnits.empty()) {
        std::vector<ItemInventoryQuantity> units = std::exchange(_takenUnits, {});
        if (!co_await _orderLedger->EnsureSaved()) continue;
        try {
            co_await ServerService::User().RevokeItemsAsync(std::move(units));
        } catch (const std::exception& error) {
            logException(error);
        }
    }
}

bool XsollaService::IsReminderDue() const {
    return _playerDataService->Section<UISaveData>()->Has(UISaveFlags::OwesWebShopReminder);
}

void XsollaService::ResetXsollaPopups() {
    if (!IsReminderDue()) return;
    _playerDataService->Section<UISaveData>()->Set(UISaveFlags::OwesWebShopReminder, false);
    publish(SaveGameEvent{.Source = "WebShopSeen"});
}

bool XsollaService::CanCheckPopupConditions() const {
    return IsAvailable() && _settings.AllowPopup && !IsReminderDue() && _timeService->Now() >= _popupCooldownEnd;
}

void XsollaService::RemindIn(double seconds) {
    _playerDataService->Section<UISaveData>()->Set(UISaveFlags::OwesWebShopReminder, true);
    const DateTime then = _timeService->Now() + TimeSpan::FromSeconds(seconds);
    _newsScheduler->Bring("WebShop", callback(&XsollaService::ShowXsollaPopup), then);
}

void XsollaService::ShowXsollaPopup() {
    if (!IsReminderDue() || !IsAvailable()) return;
    _popupCooldownEnd = _timeService->Now() + TimeSpan::FromMinutes(_settings.PopupCooldownInMins);
    publish(UIShowXsollaOfferPopupEvent());
}
