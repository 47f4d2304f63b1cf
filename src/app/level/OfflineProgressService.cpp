#include "app/level/OfflineProgressService.h"

#include <utility>

#include "core/application/IApplicationService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/time/TimeMessages.h"
#include "core/time/TimeService.h"
#include "core/time/TimeSpan.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "presentation/input/InputService.h"
#include "ui/NewsScheduler.h"

static constexpr double MinutesToCatchUp = 30;
static constexpr double LeastSecondsAway = 5 * 60;  // shorter absences, such as between two levels, get no greeting

// After a long pause, the level is normally reloaded, and Settle greets the player. But if a purchase is in progress,
// for example, the level just continues. In that case, the greeting is triggered here.
OfflineProgressService::OfflineProgressService() {
    on(_applicationService->OnApplicationPaused, [this](bool isPaused, bool isUnderPage) {
        if (!isPaused && isUnderPage && _timeService->LevelClockRuns())
            _secondsUnderPage = _timeService->SecondsSinceLastFrame();
    });
    on([this](const TriggerTimeSkipEvent&) {
        if (_secondsUnderPage > 0) Tell(std::exchange(_secondsUnderPage, 0));
    });
}

Task<> OfflineProgressService::Settle(bool isFirst) {
    const CampaignData& campaign = *_playerDataService->Section<CampaignData>();
    const int64_t lastSeen = campaign.LastSavedTime.Ticks() ? campaign.LastSavedTime.Ticks()
                                                            : _incomeGeneratorFactory->LastStarterFactoryPayoutTicks();
    const double secondsAway = TicksToSeconds(_timeService->NowTicks() - lastSeen);
    if (!isFirst && campaign.VizeDozidSaveData->KingActive && secondsAway >= MinutesToCatchUp * 60) {
        try {
            co_return co_await CatchUp(DateTime(lastSeen, DateTimeKind::Utc), secondsAway);
        } catch (const std::exception& error) {  // the level catches up without the replay
            logException(error, "OfflineProgressService");
        }
    }
    publish(TriggerTimeSkipEvent());
    Tell(secondsAway);
}

// Queues the popup that shows how much gold was earned while the player was away. The gold has already been paid. If
// the game is closed before the popup opens, the next popup covers this absence too.
void OfflineProgressService::Tell(double secondsAway) {
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::OfflineEarnings)) return;
    AllIncomeGeneratorData& buildings = *_playerDataService->Section<AllIncomeGeneratorData>();
    const double seconds = buildings.UnseenSeconds + secondsAway;
    const double gold = buildings.UnseenGold + _incomeGeneratorFactory->TotalIncomeEarnedLastCycle();
    if (seconds < LeastSecondsAway || gold == 0) return;
    buildings.UnseenSeconds = seconds;
    buildings.UnseenGold = gold;
    publish(SetOfflineEarningsPopupEvent{seconds, gold});
    _newsScheduler->Bring("WelcomeBack", callback([] { publish(UIShowOfflineEarningsPopupEvent()); }));
}

// Shows a replay of the time away. Until it ends, only forced saves are allowed, because the level is halfway between
// its old and its new state.
Task<> OfflineProgressService::CatchUp(DateTime lastSeen, double secondsAway) {
    {
        const SaveLock lock = SaveLock::Take();
        const TempBlockInput inputBlock;
        struct Sequence : LivingObject {  // so that a late call to OnFinished does nothing
            using LivingObject::callback;
            ~Sequence() override { end(); }
            void Finish() { isOver = true; }
            bool isOver = false;
        } sequence;
        publishOrThrow(UIShowVizeDozidCatchupSequenceEvent{.LastKnownTime = lastSeen,
                                                           .CurrentTime = _timeService->Now(),
                                                           .TotalSecondsToSkip = secondsAway,
                                                           .OnFinished = sequence.callback(&Sequence::Finish)});
        co_await until([&] { return sequence.isOver; });
    }
    run(_timeService->CatchUpWithServer());  // resyncs the clock with the server after the replay
    _timeService->Update(_timeService->DeltaTicks(), _timeService->NowTicks(), false);
    publish(SaveGameEvent());
}
