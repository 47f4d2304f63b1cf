#include "level/derizurodorus/DerizurodoruTriggerListener.h"

#include <algorithm>
#include <utility>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "analytics/api/DerizurodoruAnalyticEvent.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerLevels.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "level/api/ObstacleMessages.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/input/InputService.h"
#include "presentation/input/SalesTurn.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"

using BlossomStage = DerizurodoruAnalyticEvent::FeatureStage;

// While the camera shows a new blossom, touches have no answer: it waits until the player pauses.
static constexpr double SecondsWithoutTouch = 1.5;

DerizurodoruTriggerListener::DerizurodoruTriggerListener()
    : _settings(_configService->NeedDynamicConfig<DerizurodoruSettings>()) {
    on([this](const SaveDataLoadedEvent&) { TriggerExistingBlossomShows(); });
    on([this](const DerizurodoruSpawnedEvent& spawned) {
        _newcomers.push_back(spawned.Location);
        if (_newcomers.size() == 1) run(ShowNewcomers());
        publish(DerizurodoruAnalyticEvent{spawned.Location, BlossomStage::Spawn});
    });
    on([this](const DerizurodoruExpiredEvent& expired) {
        expired.OpenImmediately ? OfferRestart(expired.Location) : run(OfferRestartInTurn(expired.Location));
    });
    on(&DerizurodoruTriggerListener::DerizurodoruRemovedCallback);
    on([this](const ObstacleDestroyedEvent& destroyed) { ReportReveals(destroyed); });
}

// It is made after this one, which thus shows the saved blossoms before a new one can come.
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

Task<> DerizurodoruTriggerListener::ShowNewcomers() {
    for (; !_newcomers.empty(); _newcomers.pop_front()) {
        co_await nextFrame();  // not in the middle of what has caused it
        co_await until([this] { return !_offered && _salesTurn->IsQuietFor(SecondsWithoutTouch); });
        try {
            co_await DisplayAppearEventAsync(_newcomers.front());
        } catch (const std::exception& error) {  // the line goes on
            logException(error, "DerizurodoruTriggerListener");
        }
    }
}

Task<> DerizurodoruTriggerListener::DisplayAppearEventAsync(GridVector cell) {
    const TempBlockInput block;
    publish(MoveCameraToPosEvent{.Pos = cell, .Center = true});
    co_await seconds(1);
    Show(cell, false);
}

bool DerizurodoruTriggerListener::CanOfferRestart() const { return !_offered && !_playerLevels->IsEventOver(); }

// Until then the flower tells of it, and the player may deal with it by a tap.
Task<> DerizurodoruTriggerListener::OfferRestartInTurn(GridVector cell) {
    co_await until([=, this] { return !Blossoms().IsWilted(cell) || (CanOfferRestart() && _salesTurn->Take()); });
    OfferRestart(cell);
}

void DerizurodoruTriggerListener::OfferRestart(GridVector cell) {
    const auto blossom = Blossoms().TryGetBlossomSummary(cell);
    if (!blossom || !blossom->Expired || !CanOfferRestart()) return;
    logInfo("[DerizurodoruTriggerListener] Received the expiration event for '{}'", cell.ToString());
    const auto* level = _settings.ForLevelIndex(_playerLevels->CurrentLevelIndex());
    _offered = cell;
    publish(UIShowDerizurodoruExpiredPopupEvent{cell, blossom->Duration, level ? level->RestartGemCost : 0,
                                                callback(&DerizurodoruTriggerListener::OnOfferAnswered),
                                                callback(&DerizurodoruTriggerListener::OfferAgain)});
}

void DerizurodoruTriggerListener::OfferAgain() {
    if (const auto cell = std::exchange(_offered, {})) run(OfferRestartInTurn(*cell));
}

void DerizurodoruTriggerListener::OnOfferAnswered(bool purchased) {
    const auto cell = std::exchange(_offered, {});
    if (!cell) return;
    const std::string place = cell->ToString();
    if (!purchased) {
        if (Blossoms().TryCompleteBlossom(*cell, true))
            logInfo("[DerizurodoruTriggerListener] Completed blossom at '{}'", place);
        else
            logError("[DerizurodoruTriggerListener] Failed to complete the blossom at '{}'", place);
    } else if (const auto time = Blossoms().TryRestartBlossom(*cell)) {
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
        .ClaimSource = format("DerizUrodoru|{}|{}", _settings.name(), _playerLevels->CurrentMainLevelId()),
        .ClaimSourceParameters = GetAnalyticClaimParameters(removed)};
    int number = 0;
    for (const auto& result : results) {
        _rewardGrantingService->PublishReward(*result);
        claim.Rewards.set(format("r{}", ++number),
                          result->GetRewardAnalytics(_playerLevels->CurrentRewardProgressionLevel()));
    }
    publish(UIShowMultiRewardPopupEvent{.AllResults = results});
    publish(claim);
}

Json DerizurodoruTriggerListener::GetAnalyticClaimParameters(const DerizurodoruRemovedEvent& claimed) const {
    const DateTime now = _timeService->Now(), end = claimed.StartTime + claimed.Duration;
    Json parameters = Json::object();
    parameters.set("featureID", "DerizUrodoru");
    parameters.set("featureStage", "Claim");
    parameters.set("featureMap", _playerLevels->CurrentMainLevelId());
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
    if (destroyed.IsLoad || dynamic_cast<const IncomeGeneratorGridObject*>(destroyed.instance)) return;
    const DerizurodoruService& blossoms = Blossoms();
    for (int i = 0; i < blossoms.Count(); ++i) {
        const auto isBeside = [&](GridVector cell) { return GridVector::AreAdjacentGridPositions(cell, blossoms[i]); };
        if (std::ranges::any_of(destroyed.occupyingPositions, isBeside))
            publish(DerizurodoruAnalyticEvent{blossoms[i], BlossomStage::Reveal});
    }
}
