#include "shop/staged/StagedOfferService.h"

#include <algorithm>

#include "backend/api/CohortMessages.h"
#include "backend/cohorting/CohortingService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/save/data/UnixTime.h"
#include "core/time/GameStateMessages.h"
#include "core/time/ITimeService.h"
#include "shop/api/OfferMessages.h"
#include "shop/purchases/IAPService.h"

static const IProductOfferStage* productStageAt(const IAPStagedOffer& offer, int index) {
    if (index < 0 || index >= int(offer.Stages.size())) return nullptr;
    return dynamic_cast<const IProductOfferStage*>(offer.Stages[size_t(index)].get());
}

StagedOfferService::StagedOfferService()
    : _settings(_configService->GetGlobalConfig<StagedOfferSettings>()),
      _iapSettings(_configService->GetGlobalConfig<IAPSettings>()) {
    on(&StagedOfferService::OnGetSaveData);
    on([this](const GameStateUpdatedEvent& message) { _currentState = message.NewGameState; });
    on([this](const AdWatchedUpdatedEvent&) { _adsWatchedUpdated = true; });
}

void StagedOfferService::OnGetSaveData(const GetSaveDataEvent& message) {
    _saveData = &*message.GetSaveData<IAPSaveData>()->StagedOfferData;
    _timeService->RemoveBatchTick(callback(&StagedOfferService::OnTick));
    _timeService->AddBatchTick(callback(&StagedOfferService::OnTick));
    // Iterates over a copy, because listeners query the active stage, which may end an offer.
    for (const auto& [id, progress] : decltype(_saveData->InProgress)(_saveData->InProgress))
        publish(StagedOfferUpdatedEvent{.OfferId = id, .IsActive = true, .StageIndex = progress.StageIndex});
}

void StagedOfferService::OnTick() {
    if (_currentState != GameStateTypes::MainGameplay) return;
    bool hasNotified = false;
    for (const Asset<IAPStagedOffer>& offer : _settings.StagedOffers) {
        if (!offer) continue;
        const Update update = UpdateStagedOffer(*offer, _timeService->Now());
        if (!TryShowNotification(*offer, update)) continue;
        publish(StagedOfferUpdatedEvent{offer->Id, true, true, update.Active->Index});
        hasNotified = true;
    }
    if (hasNotified) publish(SaveGameEvent{.Source = "StagedOfferService.OnTick"});
    _adsWatchedUpdated = false;
}

std::optional<ActiveOfferStage> StagedOfferService::TryGetActiveStage(const IAPStagedOffer& offer) {
    if (!_saveData) return std::nullopt;
    const Update update = UpdateStagedOffer(offer, _timeService->Now());
    if (TryShowNotification(offer, update)) {
        publish(SaveGameEvent{.Source = "StagedOfferService.TryGetActiveStage"});
        publish(StagedOfferUpdatedEvent{offer.Id, true, true, update.Active->Index});
    }
    return update.Active;
}

StagedOfferProgressionSaveData* StagedOfferService::ProgressOf(const IAPStagedOffer& offer) const {
    if (!_saveData || !IsAdTypeSold(offer.Conditions)) return nullptr;
    const auto found = _saveData->InProgress.find(offer.Id);
    return found == _saveData->InProgress.end() ? nullptr : &found->second;
}

StagedOfferService::Update StagedOfferService::UpdateStagedOffer(const IAPStagedOffer& offer, DateTime now) {
    StagedOfferProgressionSaveData* progress = ProgressOf(offer);
    if (IsCompleted(offer)) {
        if (progress) Complete(offer);
        return {};
    }
    const bool begins = !progress;
    if (begins) {
        if (!DoConditionsPass(offer.Conditions)) return {};
        progress = &_saveData->InProgress[offer.Id];
        *progress = {.StageStartUtc = now, .ActiveCohortIds = CurrentCohortIds()};
    }
    const bool hasAdvanced = Advance(offer, *progress, now);
    if (size_t(progress->StageIndex) >= offer.Stages.size()) {
        Complete(offer);
        return {};
    }
    const IOfferStage* stage = offer.Stages[size_t(progress->StageIndex)].get();
    return {ActiveOfferStage{stage, progress->StageStartUtc, progress->StageIndex}, begins || hasAdvanced};
}

// Advances the offer past finished stages, and skips stages whose product is missing. Returns whether the stage has
// changed. Pauses can elapse while the player is away, but a product's stage starts only when the player is there to
// see it.
bool StagedOfferService::Advance(const IAPStagedOffer& offer, StagedOfferProgressionSaveData& progress,
                                 DateTime now) const {
    bool hasAdvanced = false;
    for (int& index = progress.StageIndex; size_t(index) < offer.Stages.size(); ++index) {
        const DateTime end = DateTime(progress.StageStartUtc) + offer.Stages[size_t(index)]->Duration;
        const IProductOfferStage* selling = productStageAt(offer, index);
        const bool isValid = !selling || selling->GetStageProduct(progress.ActiveCohortIds);
        if (isValid && now < end) break;
        hasAdvanced = true;
        progress.ActiveCohortIds = CurrentCohortIds();
        progress.StageStartUtc = productStageAt(offer, index + 1) ? now : std::min(end, now);
    }
    return hasAdvanced;
}

std::vector<ElementId> StagedOfferService::CurrentCohortIds() const {
    std::vector<ElementId> ids;
    for (const Asset<CohortProfile>& cohort : _cohortingService->CurrentCohortProfile) {
        if (cohort) ids.push_back(cohort->Id);  // a cohort from the previous run may no longer load
    }
    return ids;
}

void StagedOfferService::Complete(const IAPStagedOffer& offer) {
    _saveData->InProgress.erase(offer.Id);
    _saveData->CompletedOffers.push_back(offer.Id);
}

bool StagedOfferService::IsCompleted(const IAPStagedOffer& offer) const {
    const auto isOwned = [this](const IAPData* product) { return _iapService->HasPurchasedIAP(*product); };
    return std::ranges::count(_saveData->CompletedOffers, offer.Id) ||
           std::ranges::any_of(offer.PossibleProducts(), isOwned);
}

bool StagedOfferService::IsAdTypeSold(const StageShowConditions& conditions) const {
    return !conditions.CheckPurchasableAdType ||
           conditions.FlaggedRemoveAdsType == _iapSettings.PurchasableRemoveAdsType;
}

bool StagedOfferService::DoConditionsPass(const StageShowConditions& conditions) const {
    if (!IsAdTypeSold(conditions)) return false;
    if (conditions.CheckLTE) {
        if (_activeCampaign->IsEvent() != conditions.IsLTE) return false;
        const auto event = _playerDataService->Section<ActiveLTEData>();
        const bool namesOne = conditions.LTEId.find_first_not_of(" \t\r\n") != std::string::npos;
        if (namesOne && (!event || event->LTEID != conditions.LTEId)) return false;
    }
    const int level = _campaignProgress->CurrentLevelIndex() + 1;
    if (conditions.CheckLevel && !Compare(level, conditions.LevelComparator, conditions.LevelValue)) return false;
    return !conditions.CheckAdsWatched ||
           Compare(_cohortingService->GetTotalAdWatches(), conditions.AdsWatchedComparator, conditions.adsWatchedValue);
}

bool StagedOfferService::TryShowNotification(const IAPStagedOffer& offer, const Update& update) {
    const IProductOfferStage* stage = update.Active ? update.Active->AsProductStage() : nullptr;
    if (!stage) return false;
    UnixTime& last = ProgressOf(offer)->LastNotificationUtc;
    const DateTime now = _timeService->Now();
    const bool isDue = DateTime(last) + stage->NotificationPeriod() <= now;
    const bool notifies =
        (stage->IsNotifiedOnStageChanged && update.HasChanged) ||
        (isDue && (stage->IsNotifiedOnEachFrequency || (stage->IsNotifiedOnAdWatched && _adsWatchedUpdated)));
    if (notifies) last = now;
    return notifies;
}

const IAPData* StagedOfferService::TryGetActiveStageProduct(const IAPStagedOffer& offer) const {
    const StagedOfferProgressionSaveData* progress = ProgressOf(offer);
    const IProductOfferStage* stage = progress ? productStageAt(offer, progress->StageIndex) : nullptr;
    return stage ? stage->GetStageProduct(progress->ActiveCohortIds) : nullptr;
}

const IAPData* StagedOfferService::TryGetActiveStageProduct(ElementId offerId) const {
    for (const Asset<IAPStagedOffer>& offer : _settings.StagedOffers) {
        if (offer && offer->Id == offerId) return TryGetActiveStageProduct(*offer);
    }
    return nullptr;
}

std::optional<DateTime> StagedOfferService::TryGetDiscounted(const IAPStagedOffer& offer,
                                                             const IProductOfferStage& stage) const {
    const StagedOfferProgressionSaveData* progress = ProgressOf(offer);
    if (!progress || stage.GetStageProduct(CurrentCohortIds()) == offer.BaselineProduct.get()) return std::nullopt;
    const DateTime start = progress->LastNotificationUtc;
    if (stage.OfferDiscountCooldown == 0 || start + stage.NotificationFrequency <= _timeService->Now())
        return std::nullopt;
    const int showings = progress->NotificationCooldownDisplayCount;
    return showings == 0 || showings >= stage.OfferDiscountCooldown ? std::optional(start) : std::nullopt;
}

void StagedOfferService::FlagDiscountAsSeen(const IAPStagedOffer& offer) {
    if (StagedOfferProgressionSaveData* progress = ProgressOf(offer)) progress->NotificationCooldownDisplayCount = 1;
}

void StagedOfferService::FlagNonDiscountAsSeen(const IAPStagedOffer& offer) {
    StagedOfferProgressionSaveData* progress = ProgressOf(offer);
    if (progress && progress->NotificationCooldownDisplayCount > 0) ++progress->NotificationCooldownDisplayCount;
}
