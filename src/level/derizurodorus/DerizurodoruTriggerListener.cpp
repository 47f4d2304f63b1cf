#include "level/derizurodorus/DerizurodoruTriggerListener.h"

#include <algorithm>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "analytics/api/DerizurodoruAnalyticEvent.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "level/api/ObstacleMessages.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "ui/NewsScheduler.h"

using BlossomStage = DerizurodoruAnalyticEvent::FeatureStage;

DerizurodoruTriggerListener::DerizurodoruTriggerListener()
    : _settings(_configService->NeedDynamicConfig<DerizurodoruSettings>()) {
    on([this](const SaveDataLoadedEvent&) { TriggerExistingBlossomShows(); });
    on([this](const DerizurodoruSpawnedEvent& spawned) {
        const GridVector cell = spawned.Location;
        _newsScheduler->Bring("Blossom",
                              callback([this, cell](Task<>& showing) { showing = DisplayAppearEventAsync(cell); }));
        publish(DerizurodoruAnalyticEvent{spawned.Location, BlossomStage::Spawn});
    });
    on([this](const DerizurodoruExpiredEvent& expired) {
        expired.OpenImmediately ? OfferRestart(expired.Location) : OfferRestartInTurn(expired.Location);
    });
    on(&DerizurodoruTriggerListener::DerizurodoruRemovedCallback);
    on([this](const ObstacleDestroyedEvent& destroyed) { ReportReveals(destroyed); });
}

// Not injected, because the service is created after this listener; see DerizurodoruInstaller.h.
DerizurodoruService& DerizurodoruTriggerListener::Blossoms() const { return _scope->get<DerizurodoruService>(); }

void DerizurodoruTriggerListener::TriggerExistingBlossomShows() {
    for (int i = 0; i < Blossoms().Count(); ++i) Show(Blossoms()[i], true);
}

void DerizurodoruTriggerListener::Show(GridVector cell, bool isLoad) {
    const auto blossom = Blossoms().TryGetBlossomSummary(cell);
    if (!blossom) return;
    const TimeSpan remaining = std::max(blossom->EndTime() - _timeService->Now(), TimeSpan());
    publish(ShowDerizurodoruEvent{isLoad, cell, blossom->StartTime, blossom->Duration, remaining, {}});
}

Task<> DerizurodoruTriggerListener::DisplayAppearEventAsync(GridVector cell) {
    // Until the blossom has grown, the player counts as busy, so that the pet does not arrive at the same time.
    const auto watching = _gameState->GetInteractionStateHolder();
    {
        const TempBlockInput block;
        publish(MoveCameraToPosEvent{.Pos = cell, .Center = true});
        co_await seconds(1);
    }
    Show(cell, false);
    co_await seconds(2);
}

// Queues the offer to revive a wilted blossom. NewsScheduler decides when to show the offer. Until then, the player can
// tap the blossom to get the offer immediately.
void DerizurodoruTriggerListener::OfferRestartInTurn(GridVector cell) {
    _newsScheduler->Bring("WiltedBlossom", callback([this, cell] { OfferRestart(cell); }));
}

void DerizurodoruTriggerListener::OfferRestart(GridVector cell) {
    const auto blossom = Blossoms().TryGetBlossomSummary(cell);
    if (!blossom || !blossom->Expired || _campaignProgress->IsEventOver()) return;
    // There are no offers near the end of an event. The blossom is removed instead, so that workers can dig at its
    // obstacle.
    if (_salesDeadline.HasPassed()) return OnOfferAnswered(cell, false);
    logInfo("[DerizurodoruTriggerListener] Received the expiration event for '{}'", cell.ToString());
    const auto* level = _settings.ForLevelIndex(_campaignProgress->CurrentLevelIndex());
    publish(UIShowDerizurodoruExpiredPopupEvent{
        cell, blossom->Duration, level ? level->RestartGemCost : 0,
        callback([this, cell](bool purchased) { OnOfferAnswered(cell, purchased); }),
        callback([this, cell] { OfferRestartInTurn(cell); })});
}

void DerizurodoruTriggerListener::OnOfferAnswered(GridVector cell, bool purchased) {
    const std::string place = cell.ToString();
    if (!purchased) {
        if (Blossoms().TryCompleteBlossom(cell, true))
            logInfo("[DerizurodoruTriggerListener] Completed blossom at '{}'", place);
        else
            logError("[DerizurodoruTriggerListener] Failed to complete the blossom at '{}'", place);
    } else if (const auto time = Blossoms().TryRestartBlossom(cell)) {
        logInfo("[DerizurodoruTriggerListener] Regenerated blossom at '{}' for {} s", place, time->TotalSeconds());
    } else {
        logError("[DerizurodoruTriggerListener] Failed to restart the blossom at '{}'", place);
    }
}

void DerizurodoruTriggerListener::DerizurodoruRemovedCallback(const DerizurodoruRemovedEvent& removed) {
    if (removed.Expired) return publish(DerizurodoruAnalyticEvent{removed.Location, BlossomStage::Expire});
    const auto chest = std::make_shared<RewardChest>(ChestTypes::DerizUrodoru);
    const RewardResultsList results = _rewardGrantingService->GetRewardResults(chest, {.allowScaling = true});
    ClaimAnalyticEvent claim{
        .ClaimSource = format("DerizUrodoru|{}|{}", _settings.name(), _campaignProgress->CurrentMainLevelId()),
        .ClaimSourceParameters = GetAnalyticClaimParameters(removed)};
    int number = 0;
    for (const auto& result : results) {
        _rewardGrantingService->PublishReward(*result);
        claim.Rewards.set(format("r{}", ++number),
                          result->GetRewardAnalytics(_campaignProgress->CurrentRewardProgressionLevel()));
    }
    publish(UIShowMultiRewardPopupEvent{.AllResults = results});
    publish(claim);
}

Json DerizurodoruTriggerListener::GetAnalyticClaimParameters(const DerizurodoruRemovedEvent& claimed) const {
    const DateTime now = _timeService->Now(), end = claimed.StartTime + claimed.Duration;
    Json parameters = Json::object();
    parameters.set("featureID", "DerizUrodoru");
    parameters.set("featureStage", "Claim");
    parameters.set("featureMap", _campaignProgress->CurrentMainLevelId());
    parameters.set("featurePos", claimed.Location.ToString());
    parameters.set("featureStr", std::to_string(claimed.StartTime.ToUnixSeconds()));
    parameters.set("featureEnd", std::to_string(end.ToUnixSeconds()));
    parameters.set("featureLps", format("{}", (now - claimed.StartTime).TotalSeconds()));
    parameters.set("featureRem", format("{}", (end - now).TotalSeconds()));
    parameters.set("featurePro", std::string(_settings.name()));
    parameters.set("featureVer", std::to_string(_settings.Version));
    return parameters;
}

void DerizurodoruTriggerListener::ReportReveals(const ObstacleDestroyedEvent& destroyed) const {
    if (destroyed.IsLoad || destroyed.Kind() == ObstacleKinds::IncomeGenerator) return;
    const DerizurodoruService& blossoms = Blossoms();
    for (int i = 0; i < blossoms.Count(); ++i) {
        const auto isBeside = [&](GridVector cell) { return GridVector::AreAdjacentGridPositions(cell, blossoms[i]); };
        if (std::ranges::any_of(destroyed.occupyingPositions, isBeside))
            publish(DerizurodoruAnalyticEvent{blossoms[i], BlossomStage::Reveal});
    }
}
