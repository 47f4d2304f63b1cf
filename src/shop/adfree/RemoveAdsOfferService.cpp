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
    on([this](const LevelLoadedEvent&) { GenerateAdOffersToShow(); });
    on([this](const SaveDataLoadedEvent&) { TestInitialAdsDisplay(); });
    on(&RemoveAdsOfferService::StagedOfferUpdatedCallback);
}

AccountData& RemoveAdsOfferService::Account() const { return *_playerDataService->Section<AccountData>(); }

// Offers of a level.

void RemoveAdsOfferService::GenerateAdOffersToShow() {
    _iapOffersToShow.clear();
    if (_adsService->CheckHasRemovedAds() || _activeCampaign->IsEvent()) return;
    const auto& settings = _configService->GetGlobalConfig<IAPSettings>();
    const auto& shown = Account().AllAdVarientsShown;
    const int level = _playerLevels->CurrentLevelIndex() + 1;
    for (const AdFreeOffer& offer : settings.AllAdFreeIAPToShow) {
        if (offer.ProductType != settings.PurchasableRemoveAdsType || !std::ranges::count(offer.LevelsToShow, level))
            continue;
        const std::string name(offer.OfferData.name());
        const auto levels = shown.find(name);
        if (levels == shown.end() || !std::ranges::count(levels->second, level)) _iapOffersToShow.push_back(name);
    }
    AnnounceOfferOfLevel();
}

void RemoveAdsOfferService::AnnounceOfferOfLevel() {
    if (!_iapOffersToShow.empty())
        _doorkeeper->Bring("AdFreeOffer", callback(&RemoveAdsOfferService::ShowOfferOfLevel));
}

void RemoveAdsOfferService::ShowOfferOfLevel() {
    if (_iapOffersToShow.empty() || _adsService->CheckHasRemovedAds()) return;
    const std::string offer = std::move(_iapOffersToShow.front());
    _iapOffersToShow.pop_front();
    publish(UIShowRemoveAdsPopupEvent{.OfferId = offer});
    AnnounceOfferOfLevel();
}

void RemoveAdsOfferService::NoteAnswer(const std::string& offerId) {
    if (offerId.empty()) return;
    Account().AllAdVarientsShown[offerId].push_back(_playerLevels->CurrentLevelIndex() + 1);
    publish(SaveGameEvent{.Source = "RemoveAdsOfferAnswered"});
}

// The staged offer.

bool RemoveAdsOfferService::CanOfferStage() const {
    return _stagedOffer && !_adsService->CheckHasRemovedAds() &&
           _stagedOfferService->TryGetActiveStageProduct(*_stagedOffer);
}

void RemoveAdsOfferService::TestInitialAdsDisplay() {
    if (!CanOfferStage()) return;
    const TimeSpan sinceLast = _timeService->Now() - DateTime(Account().AdsData->LastForcedPopupTime);
    if (sinceLast.TotalSeconds() >= _configService->GetGlobalConfig<AdsSettings>().StagedOfferPopupCooldown)
        AnnounceStage();
}

void RemoveAdsOfferService::StagedOfferUpdatedCallback(const StagedOfferUpdatedEvent& update) {
    if (!update.StageChanged || _gameStateService->CurrentGameState() == GameStateTypes::RemoveAdsPopup) return;
    if (CanOfferStage() && update.OfferId == _stagedOffer->Id) AnnounceStage();
}

void RemoveAdsOfferService::AnnounceStage() {
    _doorkeeper->Bring("AdFreeStage", callback(&RemoveAdsOfferService::ShowStage));
}

void RemoveAdsOfferService::ShowStage() {
    if (!CanOfferStage()) return;  // it has ended, or was bought, before its turn came
    Account().AdsData->LastForcedPopupTime = _timeService->Now();
    publish(UIShowRemoveAdsPopupEvent());
}
