#include "shop/adfree/RemoveAdsOfferService.h"

#include <algorithm>
#include <utility>

#include "ads/api/AdsSettings.h"
#include "ads/api/IAdsService.h"
#include "app/api/GameModeMessages.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerLevels.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/time/ITimeService.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/SalesTurn.h"
#include "shop/api/OfferMessages.h"
#include "shop/staged/StagedOfferService.h"

RemoveAdsOfferService::RemoveAdsOfferService()
    : _stagedOffer(_configService->GetGlobalConfig<StagedOfferSettings>().RemoveAdsOffer) {
    on([this](const LevelLoadedEvent&) { GenerateAdOffersToShow(); });
    on([this](const SaveDataLoadedEvent&) { TestInitialAdsDisplay(); });
    on([this](const LevelStartedEvent&) { _canShowAdOffers = true; });
    on([this](const ActiveScopeDisposedEvent&) { _canShowAdOffers = false; });
    on(&RemoveAdsOfferService::StagedOfferUpdatedCallback);
    on(&RemoveAdsOfferService::NoteAnswer);
    on(_timeService->OnUpdate, &RemoveAdsOfferService::CheckToShowAdFreePopups);
}

AccountData& RemoveAdsOfferService::Account() const { return *_playerDataService->Section<AccountData>(); }

bool RemoveAdsOfferService::TakeTurnToSell() { return _canShowAdOffers && _salesTurn->Take(); }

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
}

void RemoveAdsOfferService::CheckToShowAdFreePopups() {
    if (_iapOffersToShow.empty() || _adsService->CheckHasRemovedAds() || !TakeTurnToSell()) return;
    const std::string offer = std::move(_iapOffersToShow.front());
    _iapOffersToShow.pop_front();
    publish(UIShowRemoveAdsPopupEvent{.OfferId = offer});
}

void RemoveAdsOfferService::NoteAnswer(const RemoveAdsOfferAnsweredEvent& answered) {
    if (answered.OfferId.empty()) return;
    Account().AllAdVarientsShown[answered.OfferId].push_back(_playerLevels->CurrentLevelIndex() + 1);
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
        ShowRemoveAdsPopup();
}

void RemoveAdsOfferService::StagedOfferUpdatedCallback(const StagedOfferUpdatedEvent& update) {
    if (!update.StageChanged || _gameStateService->CurrentGameState() == GameStateTypes::RemoveAdsPopup) return;
    if (CanOfferStage() && update.OfferId == _stagedOffer->Id) ShowRemoveAdsPopup();
}

void RemoveAdsOfferService::ShowRemoveAdsPopup() { _forcedPopup = ShowWhenIdle(); }

Task<> RemoveAdsOfferService::ShowWhenIdle() {
    co_await until([this] { return !CanOfferStage() || TakeTurnToSell(); });
    if (!CanOfferStage()) co_return;  // it has ended, or was bought, before its turn came
    Account().AdsData->LastForcedPopupTime = _timeService->Now();
    publish(UIShowRemoveAdsPopupEvent());
}
