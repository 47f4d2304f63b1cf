#include "shop/adfree/RemoveAdsPopupScheduler.h"

#include <algorithm>
#include <utility>

#include "ads/api/AdsSettings.h"
#include "ads/api/IAdsService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/time/ITimeService.h"
#include "level/api/LevelMessages.h"
#include "presentation/input/GameStateService.h"
#include "shop/api/OfferMessages.h"
#include "shop/staged/StagedOfferService.h"
#include "ui/NewsScheduler.h"

RemoveAdsPopupScheduler::RemoveAdsPopupScheduler()
    : _stagedOffer(_configService->GetGlobalConfig<StagedOfferSettings>().RemoveAdsOffer) {
    on([this](const LevelLoadedEvent&) { AnnounceOfferOfLevel(); });
    on([this](const SaveDataLoadedEvent&) { TestInitialAdsDisplay(); });
    on(&RemoveAdsPopupScheduler::StagedOfferUpdatedCallback);
}

AccountData& RemoveAdsPopupScheduler::Account() const { return *_playerDataService->Section<AccountData>(); }

std::string RemoveAdsPopupScheduler::NextOfferOfLevel() const {
    if (_adsService->CheckHasRemovedAds() || _activeCampaign->IsEvent()) return "";
    const auto& settings = _configService->GetGlobalConfig<IAPSettings>();
    const auto& seen = Account().AllAdVarientsShown;
    const int level = _campaignProgress->CurrentLevelIndex() + 1;
    for (const AdFreeOffer& offer : settings.AllAdFreeIAPToShow) {
        if (offer.ProductType != settings.PurchasableRemoveAdsType || !std::ranges::count(offer.LevelsToShow, level))
            continue;
        const auto levels = seen.find(std::string(offer.OfferData.name()));
        if (levels == seen.end() || !std::ranges::count(levels->second, level))
            return std::string(offer.OfferData.name());
    }
    return "";
}

void RemoveAdsPopupScheduler::AnnounceOfferOfLevel() {
    _newsScheduler->Bring("AdFreeOffer", callback(&RemoveAdsPopupScheduler::ShowOfferOfLevel), NextTime());
}

void RemoveAdsPopupScheduler::ShowOfferOfLevel() {
    if (_timeService->Now() < NextTime()) return AnnounceOfferOfLevel();  // still on cooldown: schedule it again
    const std::string offer = NextOfferOfLevel();
    if (!offer.empty()) publish(UIShowRemoveAdsPopupEvent{.OfferId = offer});
}

void RemoveAdsPopupScheduler::NoteSeen(const std::string& offerId) {
    _owesStage = false;
    Account().AdsData->LastForcedPopupTime = _timeService->Now();
    if (!offerId.empty()) Account().AllAdVarientsShown[offerId].push_back(_campaignProgress->CurrentLevelIndex() + 1);
    publish(SaveGameEvent{.Source = "RemoveAdsOfferSeen"});
    AnnounceOfferOfLevel();
}

DateTime RemoveAdsPopupScheduler::NextTime() const {
    return DateTime(Account().AdsData->LastForcedPopupTime) +
           TimeSpan::FromSeconds(_configService->GetGlobalConfig<AdsSettings>().StagedOfferPopupCooldown);
}

bool RemoveAdsPopupScheduler::CanOfferStage() const {
    return _stagedOffer && !_adsService->CheckHasRemovedAds() &&
           _stagedOfferService->TryGetActiveStageProduct(*_stagedOffer);
}

void RemoveAdsPopupScheduler::TestInitialAdsDisplay() {
    if (CanOfferStage() && _timeService->Now() >= NextTime()) AnnounceStage();
}

void RemoveAdsPopupScheduler::StagedOfferUpdatedCallback(const StagedOfferUpdatedEvent& update) {
    if (!update.StageChanged || _gameStateService->CurrentGameState() == GameStateTypes::RemoveAdsPopup) return;
    if (CanOfferStage() && update.OfferId == _stagedOffer->Id) AnnounceStage();
}

void RemoveAdsPopupScheduler::AnnounceStage() {
    _owesStage = true;
    _newsScheduler->Bring("AdFreeStage", callback(&RemoveAdsPopupScheduler::ShowStage));
}

void RemoveAdsPopupScheduler::ShowStage() {
    // The offer may have ended or been bought since, or a level's offer may have opened the same popup.
    if (_owesStage && CanOfferStage()) publish(UIShowRemoveAdsPopupEvent());
}
