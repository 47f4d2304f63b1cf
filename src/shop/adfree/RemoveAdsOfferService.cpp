#include "shop/adfree/RemoveAdsOfferService.h"

#include <algorithm>
#include <utility>

#include "ads/api/AdsSettings.h"
#include "ads/api/IAdsService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerLevels.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/time/ITimeService.h"
#include "level/api/LevelMessages.h"
#include "presentation/input/GameStateService.h"
#include "shop/api/OfferMessages.h"
#include "shop/staged/StagedOfferService.h"
#include "ui/Doorkeeper.h"

RemoveAdsOfferService::RemoveAdsOfferService()
    : _stagedOffer(_configService->GetGlobalConfig<StagedOfferSettings>().RemoveAdsOffer) {
    on([this](const LevelLoadedEvent&) { AnnounceOfferOfLevel(); });
    on([this](const SaveDataLoadedEvent&) { TestInitialAdsDisplay(); });
    on(&RemoveAdsOfferService::StagedOfferUpdatedCallback);
}

AccountData& RemoveAdsOfferService::Account() const { return *_playerDataService->Section<AccountData>(); }

// Offers of a level.

std::string RemoveAdsOfferService::NextOfferOfLevel() const {
    if (_adsService->CheckHasRemovedAds() || _activeCampaign->IsEvent()) return "";
    const auto& settings = _configService->GetGlobalConfig<IAPSettings>();
    const auto& seen = Account().AllAdVarientsShown;
    const int level = _playerLevels->CurrentLevelIndex() + 1;
    for (const AdFreeOffer& offer : settings.AllAdFreeIAPToShow) {
        if (offer.ProductType != settings.PurchasableRemoveAdsType || !std::ranges::count(offer.LevelsToShow, level))
            continue;
        const auto levels = seen.find(std::string(offer.OfferData.name()));
        if (levels == seen.end() || !std::ranges::count(levels->second, level))
            return std::string(offer.OfferData.name());
    }
    return "";
}

void RemoveAdsOfferService::AnnounceOfferOfLevel() {
    _doorkeeper->Bring("AdFreeOffer", callback(&RemoveAdsOfferService::ShowOfferOfLevel), NextTime());
}

void RemoveAdsOfferService::ShowOfferOfLevel() {
    if (_timeService->Now() < NextTime()) return AnnounceOfferOfLevel();  // a stage has opened the popup meanwhile
    const std::string offer = NextOfferOfLevel();
    if (!offer.empty()) publish(UIShowRemoveAdsPopupEvent{.OfferId = offer});
}

void RemoveAdsOfferService::NoteSeen(const std::string& offerId) {
    _owesStage = false;
    Account().AdsData->LastForcedPopupTime = _timeService->Now();
    if (!offerId.empty()) Account().AllAdVarientsShown[offerId].push_back(_playerLevels->CurrentLevelIndex() + 1);
    publish(SaveGameEvent{.Source = "RemoveAdsOfferSeen"});
    AnnounceOfferOfLevel();
}

DateTime RemoveAdsOfferService::NextTime() const {
    return DateTime(Account().AdsData->LastForcedPopupTime) +
           TimeSpan::FromSeconds(_configService->GetGlobalConfig<AdsSettings>().StagedOfferPopupCooldown);
}

// The staged offer.

bool RemoveAdsOfferService::CanOfferStage() const {
    return _stagedOffer && !_adsService->CheckHasRemovedAds() &&
           _stagedOfferService->TryGetActiveStageProduct(*_stagedOffer);
}

void RemoveAdsOfferService::TestInitialAdsDisplay() {
    if (CanOfferStage() && _timeService->Now() >= NextTime()) AnnounceStage();
}

void RemoveAdsOfferService::StagedOfferUpdatedCallback(const StagedOfferUpdatedEvent& update) {
    if (!update.StageChanged || _gameStateService->CurrentGameState() == GameStateTypes::RemoveAdsPopup) return;
    if (CanOfferStage() && update.OfferId == _stagedOffer->Id) AnnounceStage();
}

void RemoveAdsOfferService::AnnounceStage() {
    _owesStage = true;
    _doorkeeper->Bring("AdFreeStage", callback(&RemoveAdsOfferService::ShowStage));
}

void RemoveAdsOfferService::ShowStage() {
    // Meanwhile the offer may have ended, or been bought, or a level's offer may have opened the same popup.
    if (_owesStage && CanOfferStage()) publish(UIShowRemoveAdsPopupEvent());
}
