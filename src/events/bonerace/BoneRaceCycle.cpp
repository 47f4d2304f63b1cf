#include "events/bonerace/BoneRaceCycle.h"

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/CampaignData.h"
#include "core/time/ITimeService.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "events/bonerace/BoneRaceRewardTrack.h"
#include "events/bonerace/JubbleBoneRaceSettings.h"
#include "level/api/LevelLayoutSet.h"
#include "level/gates/GateFactory.h"
#include "shop/offers/TimedOfferHelper.h"

BoneRaceCycle::BoneRaceCycle() : _settings(_configService->GetDynamicConfig<JubbleBoneRaceSettings>()) {
    on([this](const GetSaveDataEvent& sections) {
        _campaign = sections.GetSaveData<CampaignData>();
        if (_campaign->JubbleBonesSaveData) _race = _campaign->JubbleBonesSaveData;
    });
}

TimeSpan BoneRaceCycle::TimeLeft() const { return _race->RaceExpireDateTime - _timeService->Now(); }

bool BoneRaceCycle::Begin() {
    _town = _settings->FindTown(_campaignProgress->CurrentLevelIndex() + 1);
    if (!_town) return false;
    if (!_campaign->JubbleBonesSaveData) {
        _race->RequiredGatesToActivated = 1;
        _campaign->JubbleBonesSaveData = _race;
    }
    _track->Load(_race);
    if (!_race->RaceActive && HasBonesLeft()) Restart();
    return true;
}

// Returns whether there is another gate that can award a bone. The final gate of the last level never opens.
bool BoneRaceCycle::HasBonesLeft() const {
    const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>();
    if (!levels.IsLastLevel(_campaignProgress->CurrentMainLevelId())) return true;
    const GateInstance* next = _gates->NextGate();
    return next && !next->IsFinalGate();
}

void BoneRaceCycle::Stop() {
    const SaveTransaction save("StopBoneRace");
    _race->RaceActive = false;
    WithdrawOffers();
    AnnounceAndSave();
}

// Starts a new cycle now. If one is running, keeps its reward track, because the player may have seen the rewards.
void BoneRaceCycle::Restart() {
    if (!_race->RaceActive) _track->Draw();
    _race->RaceStartDateTime = _timeService->Now();
    Start(_timeService->Now() + _town->CycleLength());
}

void BoneRaceCycle::Start(DateTime end) {
    _race->RaceActive = true;
    _race->RaceExpireDateTime = end;
    _race->JubbleBonesCollected = _race->ExtensionsGrantedCount = 0;
    _race->JubbleBonesSpawned = 1;
    AnnounceAndSave();
}

// Ends the cycle and starts the next one. If the player returns late, the next cycle is shorter, so that the cycles
// stay on schedule.
void BoneRaceCycle::End() {
    const SaveTransaction save("EndBoneRace");
    if (_race->JubbleBonesCollected > 0 && _track->Next()) _track->KeepFinalBones();
    WithdrawOffers();
    _track->Draw();
    const DateTime now = _timeService->Now();
    const TimeSpan length = _town->CycleLength();
    Start(now + length - TimeSpan{(now - _race->RaceExpireDateTime).Ticks % length.Ticks});
}

void BoneRaceCycle::WithdrawOffers() {
    _timedOffers->ResetTimedOffers(_settings->RaceOffers);
    _race->TriggeredOfferIDs.clear();
}

void BoneRaceCycle::Follow() {
    if (!_race->RaceActive) return;
    if (!HasBonesLeft()) return Stop();
    if (TimeLeft() <= TimeSpan()) End();
    _timedOffers->CheckToTriggerTimedOffers(_settings->RaceOffers, float(TimeLeft().TotalSeconds()),
                                            _race->TriggeredOfferIDs);
}

void BoneRaceCycle::AnnounceAndSave() {
    publish(JubbleBoneRaceUpdatedEvent());
    publish(SaveGameEvent());
}
