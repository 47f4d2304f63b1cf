#include "core/save/SavedDates.h"

#include <algorithm>

#include "core/save/SaveWalk.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LaterClock.h"
#include "core/save/data/SaveData.h"
#include "core/save/data/SaveVersion.h"
#include "core/save/data/UnixTime.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"

namespace {
constexpr double Second = 1, Minute = 60, Hour = 3600, Day = 86'400;

constexpr int64_t SlackTicks = ITimeService::SlackTicks;
// A clock that somebody has lived by for so long was right when it went back.
constexpr int64_t TrustedTicks = SecondsToTicks(Day);

// What a saved date is.
struct Kind {
    enum { HasHappened, EndsWithin, EndsAfter, LastsFrom, IsNoMatter } kind;
    // EndsWithin: the setting that says how far ahead it may lie. EndsAfter, LastsFrom: the field where it begins.
    std::string_view name = "";
    double seconds = 0;  // EndsWithin: the setting's unit or, without a setting, how far ahead it may lie
};
constexpr Kind Past{Kind::HasHappened};
// A date ahead, which is never farther away than a setting says. The setting stands in a file of content/settings/; of
// a list, the largest number counts.
constexpr Kind Within(std::string_view setting, double unit) { return {Kind::EndsWithin, setting, unit}; }
constexpr Kind Within(double seconds) { return {Kind::EndsWithin, "", seconds}; }
// An end that keeps its distance from its beginning, a date of the same record.
constexpr Kind After(std::string_view beginning) { return {Kind::EndsAfter, beginning}; }
// No date, but how many ticks something lasts from its beginning.
constexpr Kind Length(std::string_view beginning) { return {Kind::LastsFrom, beginning}; }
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
    {"TimeRange.Duration", Length("Start")},
    {"VizeDozidSaveData.LastGranted", Past},
    {"VizeDozidSaveData.KingExpireTime", After("LastGranted")},
    {"FreeChestSaveData.LastFreeChestTimeStamp", Within("rewards/FreeChests.MinutesToRefreshChests", Minute)},
    {"RewardWheelSaveData.LastFreeSpinTimeStamp", Past},
    {"RewardWheelSaveData.LastAdSpinTimeStamp", Past},
    {"StoreSaveData.LastFreeGemsTimeStamp", Past},
    {"StoreSaveData.LastFreeAdGemsTimeStamp", Past},

    {"OfferSaveData.OfferStartDate", Past},
    {"CompletedOfferSaveData.OfferEndDate", Any},  // which slot of the calendar it was
    {"CampaignOffersSaveData.AllOffersToReset", Within("shop/Offers.StageOffers.HoursUntilReset", Hour)},
    {"CampaignOffersSaveData.GemBridgingCooldown", Within("shop/Offers.GemBridgeOffers.CooldownInHours", Hour)},
    {"StagedOfferProgressionSaveData.StageStartUtc", Past},
    {"StagedOfferProgressionSaveData.LastNotificationUtc", Past},
    {"IAPSaveData.LastSubscriptionPayoutPoint", Within(Hour)},  // when the store books it late
    {"IAPSaveData.LastSubscribedPoint", Past},
    {"AdsSaveData.LastForcedPopupTime", Past},

    {"ActiveLTEData.StartDate", Any},  // see FitEvent
    {"ActiveLTEData.EndDate", After("StartDate")},
    {"ActiveLTEData.LastEnteredDateTime", Past},
    {"ActiveLTEData.LastSpecialNotificationDateTime", Past},
    {"RollingLTEStartData.RollingStartDate", Any},
    {"RollingLTEStartData.RollingEndDate", After("RollingStartDate")},
    {"RollingLTEStartData.HardStartDate", After("RollingStartDate")},
    {"UISaveData._eventStart", Any},  // which event it was
    {"UISaveData.LastNews", Past},
    {"LTEReminderSaveData.LTEReminderActiveFrom", Any},  // never, perhaps
    {"LTEReminderSaveData.LastSpecialPopupDateTime", Past},
    {"JubbleBonesSaveData.RaceStartDateTime", Past},
    {"JubbleBonesSaveData.RaceExpireDateTime", Within("events/bonerace/BoneRace.TownTimers.EventDuration", Hour)},
    {"PetClock.PetExpireDateTime", Within(150 * Day)},  // what all gates of the campaign give, opened in one go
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
    int64_t AsHeld(int64_t ticks) const { return Is<UnixTime>() ? DateTime(UnixTime(DateTime(ticks))).Ticks() : ticks; }
    int64_t Ticks() const {
        if (Is<DateTime>()) return As<DateTime>().Ticks();
        return Is<UnixTime>() ? DateTime(As<UnixTime>()).Ticks() : As<int64_t>();
    }
    void Move(int64_t byTicks) const {
        const int64_t moved = LimitTicks(__int128(Ticks()) + byTicks);
        if (Is<DateTime>())
            As<DateTime>() = DateTime(moved, As<DateTime>().Kind());
        else if (Is<UnixTime>())
            As<UnixTime>() = DateTime(moved);
        else
            As<int64_t>() = moved;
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

// Calls `visit` with each field of the same record that this date is the beginning of.
void ForEachEnd(const SavedField& beginning, FunctionRef<void(const SavedDate& end, const Kind& kind)> visit) {
    for (const Field& other : beginning.record.type->fields) {
        const Kind* kind = KindOf({beginning.record, other});
        const bool isEnd = kind && (kind->kind == Kind::EndsAfter || kind->kind == Kind::LastsFrom);
        if (isEnd && kind->name == beginning.field.name) visit(SavedDate(beginning.record.field(other.name)), *kind);
    }
}

int64_t EndOf(const SavedField& beginning, int64_t ticks) {
    int64_t last = ticks;
    ForEachEnd(beginning, [&](const SavedDate& end, const Kind& kind) {
        last = std::max(last, kind.kind == Kind::LastsFrom ? LimitTicks(__int128(ticks) + end.Ticks()) : end.Ticks());
    });
    return last;
}

// Asks `wanted` where each date that goes by the clock is to lie, and moves it there. An end that keeps its distance
// from the date moves as far.
void MoveDates(SaveData& save,
               FunctionRef<int64_t(const SavedDate& date, const Kind& kind, const SavedField& field)> wanted) {
    ForEachValue(save, [&](const SavedField& field, FieldPlace value) {
        const SavedDate date(value);
        if (!date.IsOne()) return;
        const Kind* kind = KindOf(field);
        if (!kind)
            return logError("SavedDates.cpp does not say what {}.{} is", field.record.type->name, field.field.name);
        if (kind->kind != Kind::HasHappened && kind->kind != Kind::EndsWithin) return;
        const int64_t way = wanted(date, *kind, field) - date.Ticks();
        if (way == 0) return;
        date.Move(way);
        ForEachEnd(field, [&](const SavedDate& end, const Kind& of) {
            if (of.kind == Kind::EndsAfter) end.Move(way);
        });
    });
}

// What a date was by the later clock, or would have been, if it was made by the present one.
int64_t ByLaterClock(const LaterClock& later, int64_t ticks) {
    if (const auto known = later.Dates.find(ticks); known != later.Dates.end()) return known->second;
    return ticks > later.Since.Ticks() ? ticks + later.TicksBehind : ticks;
}

// What lies ahead, or has begun and is not over yet, keeps its distance from the last moment of play, so the player
// still has all that was left. But no date may lie further ahead than it ever can.
void BringDatesBack(SaveData& save, DateTime now, int64_t ticksBehind, LaterClock& later) {
    const LaterClock before = later;
    later.Since = now;
    later.TicksBehind += ticksBehind;
    later.Dates.clear();
    const int64_t lastMoment = now.Ticks() + ticksBehind;
    MoveDates(save, [&](const SavedDate& date, const Kind& kind, const SavedField& field) {
        const int64_t ticks = date.Ticks(), known = ByLaterClock(before, ticks);
        int64_t wanted = ticks;
        if (ticks > now.Ticks() || (ticksBehind > 0 && EndOf(field, ticks) > lastMoment)) {
            const int64_t latest = now.Ticks() + (kind.kind == Kind::EndsWithin ? LengthOf(kind) : 0);
            wanted = date.AsHeld(std::min(ticks - ticksBehind, latest));
        }
        if (wanted != known) later.Dates[wanted] = known;
        return wanted;
    });
}

DateTime LastMomentOfPlay(const AccountData& account) {
    const DateTime main = std::max(account.SaveVersion->LastSaved, account.MainCampaignData->LastSavedTime);
    return account.ActiveLTEData ? std::max(main, account.ActiveLTEData->LTECampaignData->LastSavedTime) : main;
}

// Saves of earlier versions do not tell when Vize Dozid got his time. It was during play, so that is late enough.
void DateVizeDozid(AccountData& account) {
    const DateTime lastMoment = LastMomentOfPlay(account);
    const auto date = [&](VizeDozidSaveData& king) {
        if (king.KingActive && king.LastGranted == DateTime()) king.LastGranted = lastMoment;
    };
    date(*account.MainCampaignData->VizeDozidSaveData);
    if (account.ActiveLTEData) date(*account.ActiveLTEData->LTECampaignData->VizeDozidSaveData);
}

// By this clock, the player's time in an event is yet to come, or goes on though a clock that was ahead has ended it.
bool CanBeEnteredAgain(const RollingLTEStartData& entry, DateTime now) {
    return entry.RollingStartDate > now || (!entry.IsCollected && entry.RollingEndDate > now);
}

// An event that has not begun yet, by this clock, keeps nobody from the one that runs. It comes back when it has.
void FitEvent(AccountData& account, LaterClock& later, DateTime now) {
    Saved<ActiveLTEData>& event = account.ActiveLTEData;
    const bool isOfLater = event && !event->HasBegun(now);
    const bool hasBegun = later.Event && later.Event->StartDate <= now &&
                          (!event || (event->EndDate <= now && later.Event->EndDate > now));
    if (hasBegun || (isOfLater && !later.Event)) {
        std::swap(event, later.Event);
        std::swap(account.RollingStartData, later.EventsEntry);
    } else if (!event && account.RollingStartData && CanBeEnteredAgain(*account.RollingStartData, now)) {
        account.RollingStartData.reset();
    }
}
}  // namespace

void FitToClock(SaveData& save, DateTime now, bool isEventPlayed) {
    AccountData& account = *save.PlayerAccountData;
    const Saved<LaterClock> later = account.LaterClock ? account.LaterClock : Record<LaterClock>();
    account.LaterClock.reset();  // its own dates stay as they are
    DateVizeDozid(account);

    if (later->TicksBehind > 0) {
        const bool hasJumped = (now - LastMomentOfPlay(account)).Ticks >= later->TicksBehind - SlackTicks;
        const bool hasPassed = now.Ticks() >= later->Since.Ticks() + later->TicksBehind;
        if (hasJumped || hasPassed) {
            logInfo("The clock has come forward again by {} s", int64_t(TicksToSeconds(later->TicksBehind)));
            if (!hasJumped) later->TicksBehind = 0;  // it was right all the time, and so is what was made since then
            MoveDates(save, [&](const SavedDate& date, const Kind&, const SavedField&) {
                return ByLaterClock(*later, date.Ticks());
            });
            later->TicksBehind = 0;
            later->Dates.clear();
        }
    }

    const DateTime lastMoment = LastMomentOfPlay(account);
    const int64_t ticksBehind = std::max<int64_t>((lastMoment - now).Ticks, 0);
    if (ticksBehind > SlackTicks && (lastMoment - later->Since).Ticks > TrustedTicks) {
        later->TicksBehind = 0;  // else the clock would have to make up for that one too
        later->Dates.clear();
    }
    const bool isBehind = ticksBehind > (later->TicksBehind > 0 ? 0 : SlackTicks);
    if (isBehind) logInfo("The clock has gone back by {} s", int64_t(TicksToSeconds(ticksBehind)));
    if (!isEventPlayed) FitEvent(account, *later, now);  // one that is put aside keeps the dates of its own clock
    LaterClock forgotten;
    BringDatesBack(save, now, ticksBehind, isBehind ? *later : forgotten);
    if (later->TicksBehind > 0 || later->Event) account.LaterClock = later;
}

void SpareBoosts(SaveData& save, DateTime now) {
    AccountData& account = *save.PlayerAccountData;
    const DateTime lastMoment = LastMomentOfPlay(account);
    const TimeSpan missed = now - lastMoment;
    const auto spare = [&](CampaignData& campaign) {
        for (const auto& boost : campaign.IncomeBoosts) {
            if (boost->Time.End() > lastMoment.Ticks()) boost->Time.Duration += missed.Ticks;
        }
        VizeDozidSaveData& king = *campaign.VizeDozidSaveData;
        if (king.KingActive) king.KingExpireTime = king.KingExpireTime + missed;
    };
    spare(*account.MainCampaignData);
    if (account.ActiveLTEData) spare(*account.ActiveLTEData->LTECampaignData);
}
