#include "core/save/SavedDates.h"

#include <algorithm>

#include "core/save/SaveWalk.h"
#include "core/save/data/UnixTime.h"
#include "engine/base/log.h"

namespace {
constexpr double Second = 1, Minute = 60, Hour = 3600, Day = 86'400;

// What a saved date is.
struct Kind {
    enum { HasHappened, EndsWithin, EndsAfter, IsNoMatter } kind;
    std::string_view name = "";  // EndsWithin: the setting that holds its length. EndsAfter: where that length begins
    double seconds = 0;          // EndsWithin: the setting's unit, or the length itself
};
constexpr Kind Past{Kind::HasHappened};
// An end, or a beginning that was given ahead. The setting stands in a file of content/settings/; of a list, the
// largest number counts.
constexpr Kind Within(std::string_view setting, double unit) { return {Kind::EndsWithin, setting, unit}; }
constexpr Kind Within(double seconds) { return {Kind::EndsWithin, "", seconds}; }
// It keeps its distance from a date of the same record.
constexpr Kind After(std::string_view beginning) { return {Kind::EndsAfter, beginning}; }
constexpr Kind Any{Kind::IsNoMatter};  // a date that may lie far ahead, or a number that is none

// Every saved date, and every other number that is long enough for one.
constexpr struct {
    std::string_view field;
    Kind kind;
} Dates[] = {
    {"SaveVersion.LastSaved", Past},
    {"SaveVersion.LastBackUpSaved", Past},
    {"CampaignData.LastSavedTime", Past},
    {"CohortingTrackingSaveData.FirstTimeInstallDate", Past},
    {"CohortingTrackingSaveData.LastPurchaseDate", Past},
    {"CohortingTrackingSaveData.LastSeen", Past},
    {"DateOfPurchase.PurcahseDate", Past},
    {"AdWatched.WatchDate", Past},

    {"WorkerData.LastWorkTimeTicks", Past},
    {"DareDiriData.TimeOfSpawnTicks", Past},
    {"ObstacleData.TimeOfAttackStartTicks", Past},
    {"ObstacleData.TimeOfDestroyTicks", After("TimeOfAttackStartTicks")},
    {"IncomeGeneratorData.LastPayoutTicks", Past},
    {"AbilityLevelData.LastActivatedTime", Past},
    {"FreeTimedSpawnerData.LastTimeSpawnedTicks", Past},
    {"SpawnerData.SegmentResetTime", Within("level/Launcher.BonusTimerRewards.PurchaserSegmentDurationHours", Hour)},
    {"SpawnerData.SpawnLimitResetTimeTicks", Within("level/Launcher.BonusTimerRewards.LimitedSpawnCooldown", Second)},
    {"DerizurodoruInstance.StartTime", Past},
    {"DerizurodoruInstance.Duration.Ticks", Any},
    {"DerizurodoruLevelData.SpawnCooldown", Within("level/Derizurodorus.ResetClaimLimitInHours", Hour)},

    {"TimeRange.Start", Past},
    {"TimeRange.Duration", Any},
    {"VizeDozidSaveData.KingExpireTime", Within("ads/VizeDozid.MaxedOutInMins", Minute)},
    {"FreeChestSaveData.LastFreeChestTimeStamp", Within("rewards/FreeChests.MinutesToRefreshChests", Minute)},
    {"RewardWheelSaveData.LastFreeSpinTimeStamp", Past},
    {"RewardWheelSaveData.LastAdSpinTimeStamp", Past},
    {"StoreSaveData.LastFreeGemsTimeStamp", Past},
    {"StoreSaveData.LastFreeAdGemsTimeStamp", Past},

    {"OfferSaveData.OfferStartDate", Past},
    {"CompletedOfferSaveData.OfferEndDate", Within("shop/GlobalOffers.AllScheduledOffers.duration", Hour)},
    {"CampaignOffersSaveData.AllOffersToReset", Within("shop/Offers.StageOffers.HoursUntilReset", Hour)},
    {"CampaignOffersSaveData.GemBridgingCooldown", Within("shop/Offers.GemBridgeOffers.CooldownInHours", Hour)},
    {"StagedOfferProgressionSaveData.StageStartUtc", Past},
    {"StagedOfferProgressionSaveData.LastNotificationUtc", Past},
    {"IAPSaveData.LastSubscriptionPayoutPoint", Past},
    {"IAPSaveData.LastSubscribedPoint", Past},
    {"AdsSaveData.LastForcedPopupTime", Past},

    {"ActiveLTEData.StartDate", Past},
    {"ActiveLTEData.EndDate", After("StartDate")},
    {"ActiveLTEData.LastEnteredDateTime", Past},
    {"ActiveLTEData.LastSpecialNotificationDateTime", Past},
    {"RollingLTEStartData.RollingStartDate", Past},
    {"RollingLTEStartData.RollingEndDate", After("RollingStartDate")},
    {"RollingLTEStartData.HardStartDate", After("RollingStartDate")},
    {"UISaveData._eventStart", Any},                     // which event it was
    {"LTEReminderSaveData.LTEReminderActiveFrom", Any},  // never, perhaps
    {"LTEReminderSaveData.LastSpecialPopupDateTime", Past},
    {"JubbleBonesSaveData.RaceStartDateTime", Past},
    {"JubbleBonesSaveData.RaceExpireDateTime", Within("events/bonerace/BoneRace.TownTimers.EventDuration", Hour)},
    {"PetClock.PetExpireDateTime", Within("events/bonerace/BoneRace.TownTimers.EventDuration", Hour)},
    {"CoOpRaceSaveData.RaceStartedDate", Past},

    {"BattlePassSeasonData.BattlePassScheduleStartTimeStamp", Any},  // which season it was
    {"BattlePassSeasonData.BattlePassEndDateTimestamp", Any},        // BattlePassService asks the calendar
    {"BattlePassSeasonData.BattlePassRealStartTimeStamp", Past},
    {"BattlePassSaveData.LastAutoShowTimestamp", Past},
    {"BattlePassSeasonData.PremiumOfferEndTimeStamp",
     Within("events/battlepass/Seasons.BattlePassOfferDurationSeconds", Second)},
    {"BattlePassSaveData.DareDiriLastSpawnTimestamp", Past},
    {"BattlePassSaveData.DareDiriReductionEndTimeStamp", Within(30 * Day)},  // rewards add to it without a limit

    {"FTUESoftReminderSaveData.TooltipShowTimes", Past},
    {"FTUESoftReminderSaveData.LastCardUpgradeTime", Past},
    {"FTUESoftReminderSaveData.LastFactoryAutomationTime", Past},
    {"FTUESoftReminderSaveData.LastBuildingLevelUpTime", Past},
    {"FTUESoftReminderSaveData.LastClaimedFreeChestTime", Past},
    {"FTUESoftReminderSaveData.LastClaimedFreeGemsTime", Past},
    {"FTUESoftReminderSaveData.LastSpinLuckyWheelTime", Past},
    {"FTUESoftReminderSaveData.LastUsedConsumableTime", Past},
    {"FTUESoftReminderSaveData.LastUsedClearObstacleNowTime", Past},
    {"FTUESaveDataStruct._completedFTUEs", Any},
    {"AbilityMapDataContainer._forcedAbilityTriggers", Any},

    {"RollingStartAnalyticsTrackingStruct.entryDateTime", Past},
    {"LTEAnalyticsTrackingStruct.lastEventDateEntered", Any},  // which event it was
    {"LTEAnalyticsTrackingStruct.lastEventDateSeen", Any},
    {"spawned", Any},
    {"mergeEvents", Any},
    {"used", Any},
};

const Kind* KindOf(const SavedField& field) {
    const auto row = std::ranges::find_if(Dates, [&](const auto& each) { return field.IsCalled(each.field); });
    return row == std::end(Dates) ? nullptr : &row->kind;
}

// A date in any of the forms that records give it.
class SavedDate {
public:
    explicit SavedDate(FieldPlace place) : _place(place) {}
    bool IsOne() const { return Is<DateTime>() || Is<UnixTime>() || Is<int64_t>(); }
    int64_t Ticks() const {
        if (Is<DateTime>()) return As<DateTime>().Ticks();
        return Is<UnixTime>() ? DateTime(As<UnixTime>()).Ticks() : As<int64_t>();
    }
    void PutBack(int64_t ticks) const {
        const int64_t earlier = LimitTicks(__int128(Ticks()) - ticks);
        if (Is<DateTime>())
            As<DateTime>() = DateTime(earlier, As<DateTime>().Kind());
        else if (Is<UnixTime>())
            As<UnixTime>() = DateTime(earlier);
        else
            As<int64_t>() = earlier;
    }

private:
    template <class T>
    bool Is() const {
        return _place.type == &typeOf<T>();
    }
    template <class T>
    T& As() const {
        return *static_cast<T*>(_place.value);
    }
    FieldPlace _place;
};

// The largest number that a path like "StageOffers.HoursUntilReset" leads to.
double LargestAt(FieldPlace place, std::string_view path) {
    if (!place) return 0;
    if (place.isAssetReference()) {
        const std::string address = writeFields(*place.type, place.value, true).asText();
        AssetObject* asset = address.empty() ? nullptr : AssetPlace::of(address)->load();
        return asset ? LargestAt(FieldPlace::of(*asset), path) : 0;
    }
    double largest = 0;
    if (place.type->kind == Type::Kind::List) {
        for (size_t i = 0; const FieldPlace element = place.element(i); ++i)
            largest = std::max(largest, LargestAt(element, path));
        return largest;
    }
    if (path.empty()) return writeFields(*place.type, place.value, true).asReal();
    const std::string_view step = path.substr(0, path.find('.'));
    return LargestAt(place.field(step), path.substr(std::min(step.size() + 1, path.size())));
}

int64_t LengthOf(const Kind& kind) {
    if (kind.name.empty()) return SecondsToTicks(kind.seconds);
    const size_t dot = kind.name.find('.');
    AssetObject* settings = AssetPlace::of(format("settings/{}", kind.name.substr(0, dot)))->load();
    const double length = settings ? LargestAt(FieldPlace::of(*settings), kind.name.substr(dot + 1)) : 0;
    if (length <= 0) logError("There is no length in settings/{}", kind.name);
    return SecondsToTicks(length * kind.seconds);
}

// What ends a whole length after that date ends as much earlier.
void PutEndsBack(const SavedField& beginning, int64_t ticks) {
    for (const Field& other : beginning.record.type->fields) {
        const Kind* kind = KindOf({beginning.record, other});
        if (kind && kind->kind == Kind::EndsAfter && kind->name == beginning.field.name)
            SavedDate(beginning.record.field(other.name)).PutBack(ticks);
    }
}
}  // namespace

void BringDatesBack(SaveData& save, DateTime now) {
    ForEachValue(save, [&](const SavedField& field, FieldPlace value) {
        const SavedDate date(value);
        if (!date.IsOne()) return;
        const Kind* kind = KindOf(field);
        if (!kind)
            return logError("SavedDates.cpp does not say what {}.{} is", field.record.type->name, field.field.name);
        int64_t ahead = date.Ticks() - now.Ticks();
        if (ahead <= 0 || kind->kind == Kind::IsNoMatter || kind->kind == Kind::EndsAfter) return;
        if (kind->kind == Kind::EndsWithin) ahead -= LengthOf(*kind);
        if (ahead <= 0) return;
        logInfo("The save's {} lay {} s too far ahead", field.field.name, int64_t(TicksToSeconds(ahead)));
        date.PutBack(ahead);
        if (kind->kind == Kind::HasHappened) PutEndsBack(field, ahead);
    });
}
