#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/save/data/RaceSaveData.h"
#include "engine/base/scope.h"

class BoneRaceRewardTrack;
class CampaignProgress;
class ConfigService;
class GateFactory;
class ITimeService;
class TimedOfferHelper;
struct CampaignData;
struct JubbleBoneRaceSettings;
struct TownTimers;

// Starts and ends the cycles of the bone race. Each cycle has its own reward track, and is followed by the next one as
// long as there are gates to open. Bones that are left at the end of a cycle can go into a final offer. Owns the
// campaign's save record of the race.
class BoneRaceCycle : public LivingObject {
public:
    BoneRaceCycle();
    const JubbleBoneRaceSettings* Settings() const { return _settings; }
    JubbleBonesSaveData& Race() const { return *_race; }  // not part of the save before the first race
    const TownTimers* Town() const { return _town; }      // null if the level has no race

    TimeSpan TimeLeft() const;

    bool Begin();  // called when a level starts; returns false if the level has no race
    void Restart();
    void End();
    void Follow();  // called regularly; starts the next cycle and the timed offers when they are due

    static void AnnounceAndSave();

private:
    void Start(DateTime end);
    bool HasBonesLeft() const;
    void Stop();
    void WithdrawOffers();

    Inject<BoneRaceRewardTrack> _track;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ITimeService> _timeService;
    Inject<TimedOfferHelper> _timedOffers;
    Inject<ConfigService> _configService;
    InjectFromLevel<GateFactory> _gates;
    const JubbleBoneRaceSettings* _settings;
    const TownTimers* _town = nullptr;
    Saved<CampaignData> _campaign;
    Saved<JubbleBonesSaveData> _race = Record<JubbleBonesSaveData>();
};
