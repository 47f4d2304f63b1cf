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

// The bone race runs in cycles that follow each other without a gap, each with a track of its own, as long as there are
// gates to open. This class begins and ends the cycles, and keeps bones that are left at the end for the final offer.
// It owns the campaign's record of the race.
class BoneRaceCycle : public LivingObject {
public:
    BoneRaceCycle();
    const JubbleBoneRaceSettings* Settings() const { return _settings; }
    JubbleBonesSaveData& Race() const { return *_race; }  // the record is not in the save before the first race
    const TownTimers* Town() const { return _town; }      // null in a level without the race

    TimeSpan TimeLeft() const;

    bool Begin();  // called when a level begins; false when the level has no race
    void Restart();
    void End();
    void Follow();  // called as time passes: begins the next cycle, and offers what is due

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
