#include "core/save/SavedDates.h"

#include <algorithm>

#include "core/save/SaveWalk.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/ClockRollbackSaveData.h"
#include "core/save/data/SaveData.h"
#include "core/save/data/SaveVersion.h"
#include "core/save/data/UnixTime.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"

namespace {
constexpr double Second = 1, Minute = 60, Hour = 3600, Day = 86'400;

constexpr int64_t SlackTicks = ITimeService::SlackTicks;
// If the game was still being played this long after a clock rollback, that rollback is treated as a correction. This
// is only checked when the clock goes back again.
constexpr int64_t TrustedTicks = SecondsToTicks(Day);

// Describes how a saved date relates to the clock.
struct Kind {
    enum { HasHappened, EndsWithin, EndsAfter, LastsFrom, IsNoMatter } kind;
    // EndsWithin: the setting that limits how far ahead the date may be. EndsAfter, LastsFrom: the field with the start
    // date.
    std::string_view name = "";
    double seconds = 0;  // EndsWithin: the setting's unit or, without a setting, the limit itself
};
constexpr Kind Past{Kind::HasHappened};
// A date that may be in the future, up to a limit from content/settings/. If the setting is a list, its largest number
// applies.
constexpr Kind Within(std::string_view setting, double unit) { return {Kind::EndsWithin, setting, unit}; }
constexpr Kind Within(double seconds) { return {Kind::EndsWithin, "", seconds}; }
// An end date at a fixed interval after its start date. Both are in the same record.
constexpr Kind After(std::string_view beginning) { return {Kind::EndsAfter, beginning}; }
// A duration in ticks, counted from the date `beginning`.
constexpr Kind Length(std::string_view beginning) { return {Kind::LastsFrom, beginning}; }
constexpr Kind Any{Kind::IsNoMatter};  // a date that does not move with the clock, or a number that is not a date

// All dates in the save, and all other int64_t fields, because they might be dates too. A row that names a list of
// records applies to the dates directly in those records. It must come before any rows for the same dates, because the
// first match counts.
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

    // Calendar offers keep their dates, which identify their slots in the calendar.
    {"ScheduledOfferSaveData.ActiveScheduledOffers", Any},
    {"ScheduledOfferSaveData.ExpiredScheduledOffers", Any},
    {"CompletedOfferSaveData.OfferEndDate", Any},
    {"CompletedOfferSaveData.OfferStartDate", Any},
    {"OfferSaveData.OfferStartDate", Past},
    {"CampaignOffersSaveData.AllOffersToReset", Within("shop/Offers.StageOffers.HoursUntilReset", Hour)},
    {"CampaignOffersSaveData.GemBridgingCooldown", Within("shop/Offers.GemBridgeOffers.CooldownInHours", Hour)},
    {"StagedOfferProgressionSaveData.StageStartUtc", Past},
    {"StagedOfferProgressionSaveData.LastNotificationUtc", Past},
    {"IAPSaveData.LastSubscriptionPayoutPoint", Within(Hour)},  // up to an hour ahead after a purchase
    {"IAPSaveData.LastSubscribedPoint", Past},
    {"AdsSaveData.LastForcedPopupTime", Past},

    {"ActiveLTEData.StartDate", Any},  // see FitEvent
    {"ActiveLTEData.EndDate", After("StartDate")},
    {"ActiveLTEData.LastEnteredDateTime", Past},
    {"ActiveLTEData.LastSpecialNotificationDateTime", Past},
    {"RollingLTEStartData.RollingStartDate", Any},
    {"RollingLTEStartData.RollingEndDate", After("RollingStartDate")},
    {"RollingLTEStartData.HardStartDate", After("RollingStartDate")},
    {"UISaveData._eventStart", Any},  // only identifies the event
    {"UISaveData.LastNews", Past},
    {"LTEReminderSaveData.LTEReminderActiveFrom", Any},  // set to a far-future date while no reminder is due
    {"LTEReminderSaveData.LastSpecialPopupDateTime", Past},
    {"JubbleBonesSaveData.RaceStartDateTime", Past},
    {"JubbleBonesSaveData.RaceExpireDateTime", Within("events/bonerace/BoneRace.TownTimers.EventDuration", Hour)},
    {"PetClock.PetExpireDateTime", Within(150 * Day)},  // roughly what the whole campaign grants in total
    {"CoOpRaceSaveData.RaceStartedDate", Past},

    {"BattlePassSeasonData.BattlePassScheduleStartTimeStamp", Any},  // identifies the season in the calendar
    {"BattlePassSeasonData.BattlePassEndDateTimestamp", Any},        // BattlePassService corrects it from the calendar
    {"BattlePassSeasonData.BattlePassRealStartTimeStamp", Past},
    {"BattlePassSaveData.LastAutoShowTimestamp", Past},
    {"BattlePassSeasonData.PremiumOfferEndTimeStamp",
     Within("events/battlepass/Seasons.BattlePassOfferDurationSeconds", Second)},
    {"BattlePassSaveData.DareDiriLastSpawnTimestamp", Past},
    {"BattlePassSaveData.DareDiriReductionEndTimeStamp", Within(30 * Day)},  // rewards extend it without a limit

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
    {"LTEAnalyticsTrackingStruct.lastEventDateEntered", Any},  // only identifies the event
    {"LTEAnalyticsTrackingStruct.lastEventDateSeen", Any},
    {"spawned", Any},
    {"mergeEvents", Any},
    {"used", Any},
};

const Kind* KindOf(const SaveFieldPath& field) {
    const auto row = std::ranges::find_if(Dates, [&](const auto& each) {
        return field.IsCalled(each.field) || (field.holder && field.holder->IsCalled(each.field));
    });
    return row == std::end(Dates) ? nullptr : &row->kind;
}

// A reference to a saved date, which may be a DateTime, a UnixTime or an int64_t.
class SavedDate {
public:
    explicit SavedDate(TypedPointer date) : _date(date) {}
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
        return _date.type == &typeOf<T>();
    }
    template <class T>
    T& As() const {
        return *static_cast<T*>(_date.value);
    }
    TypedPointer _date;
};

// Returns the largest number at a path such as "StageOffers.HoursUntilReset". Lists along the path are searched.
double LargestAt(TypedPointer start, std::string_view path) {
    if (!start) return 0;
    if (start.isAssetReference()) {
        const std::string address = writeFields(*start.type, start.value, true).asText();
        AssetObject* asset = address.empty() ? nullptr : AssetEntry::of(address)->load();
        return asset ? LargestAt(TypedPointer::of(*asset), path) : 0;
    }
    double largest = 0;
    if (start.type->kind == Type::Kind::List) {
        for (size_t i = 0; const TypedPointer element = start.element(i); ++i)
            largest = std::max(largest, LargestAt(element, path));
        return largest;
    }
    if (path.empty()) return writeFields(*start.type, start.value, true).asReal();
    const std::string_view step = path.substr(0, path.find('.'));
    return LargestAt(start.field(step), path.substr(std::min(step.size() + 1, path.size())));
}

int64_t LengthOf(const Kind& kind) {
    if (kind.name.empty()) return SecondsToTicks(kind.seconds);
    const size_t dot = kind.name.find('.');
    AssetObject* settings = AssetEntry::of(format("settings/{}", kind.name.substr(0, dot)))->load();
    const double length = settings ? LargestAt(TypedPointer::of(*settings), kind.name.substr(dot + 1)) : 0;
    if (length <= 0) logError("There is no length in settings/{}", kind.name);
    return SecondsToTicks(length * kind.seconds);
}

// Calls `visit` for each end date or duration in the same record that counts from this start date.
void ForEachEnd(const SaveFieldPath& beginning, FunctionRef<void(const SavedDate& end, const Kind& kind)> visit) {
    for (const Field& other : beginning.record.type->fields) {
        const Kind* kind = KindOf({beginning.record, other});
        const bool isEnd = kind && (kind->kind == Kind::EndsAfter || kind->kind == Kind::LastsFrom);
        if (isEnd && kind->name == beginning.field.name) visit(SavedDate(beginning.record.field(other.name)), *kind);
    }
}

int64_t EndOf(const SaveFieldPath& beginning, int64_t ticks) {
    int64_t last = ticks;
    ForEachEnd(beginning, [&](const SavedDate& end, const Kind& kind) {
        last = std::max(last, kind.kind == Kind::LastsFrom ? LimitTicks(__int128(ticks) + end.Ticks()) : end.Ticks());
    });
    return last;
}

// Moves each date that depends on the clock to the time that `wanted` returns. End dates at a fixed interval move along
// with their start date.
void MoveDates(SaveData& save,
               FunctionRef<int64_t(const SavedDate& date, const Kind& kind, const SaveFieldPath& field)> wanted) {
    ForEachValue(save, [&](const SaveFieldPath& field, TypedPointer value) {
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

// Converts a date from the current clock to the clock from before the rollback. A date that was moved back gets its old
// value again. A date that was set since the rollback moves by the difference between the two clocks.
int64_t ByLaterClock(const ClockRollbackSaveData& later, int64_t ticks) {
    if (const auto known = later.Dates.find(ticks); known != later.Dates.end()) return known->second;
    return ticks > later.Since.Ticks() ? ticks + later.TicksBehind : ticks;
}

// Moves future dates back by `ticksBehind`, and also the start dates of whatever is still running, so that the player
// loses no time. Dates that are still further ahead than their kind allows are clamped.
void BringDatesBack(SaveData& save, DateTime now, int64_t ticksBehind, ClockRollbackSaveData& later) {
    const ClockRollbackSaveData before = later;
    later.Since = now;
    later.TicksBehind += ticksBehind;
    later.Dates.clear();
    const int64_t lastMoment = now.Ticks() + ticksBehind;
    MoveDates(save, [&](const SavedDate& date, const Kind& kind, const SaveFieldPath& field) {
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

// Earlier versions did not save when the king (Vize Dozid) was last granted time. That was no later than the last
// moment of play, so use that date.
void DateVizeDozid(AccountData& account) {
    const DateTime lastMoment = LastMomentOfPlay(account);
    const auto date = [&](VizeDozidSaveData& king) {
        if (king.KingActive && king.LastGranted == DateTime()) king.LastGranted = lastMoment;
    };
    date(*account.MainCampaignData->VizeDozidSaveData);
    if (account.ActiveLTEData) date(*account.ActiveLTEData->LTECampaignData->VizeDozidSaveData);
}

// Returns whether, by the current clock, the player can still enter the event. It may have ended too early while the
// clock was ahead.
bool CanBeEnteredAgain(const RollingLTEStartData& entry, DateTime now) {
    return entry.RollingStartDate > now || (!entry.IsCollected && entry.RollingEndDate > now);
}

// If the clock went back to a day or more before the event's start, shelves the event, so that the player can enter
// another one. A shelved event can be restored once it has started.
void FitEvent(AccountData& account, ClockRollbackSaveData& later, DateTime now) {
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
    const Saved<ClockRollbackSaveData> later =
        account.ClockRollbackSaveData ? account.ClockRollbackSaveData : Record<ClockRollbackSaveData>();
    account.ClockRollbackSaveData.reset();  // removed from the save for now, because its own dates must not move
    DateVizeDozid(account);

    if (later->TicksBehind > 0) {
        const bool hasJumped = (now - LastMomentOfPlay(account)).Ticks >= later->TicksBehind - SlackTicks;
        const bool hasPassed = now.Ticks() >= later->Since.Ticks() + later->TicksBehind;
        if (hasJumped || hasPassed) {
            logInfo("The clock has come forward again by {} s", int64_t(TicksToSeconds(later->TicksBehind)));
            if (!hasJumped) later->TicksBehind = 0;  // the current clock was right, and so are the dates set by it
            MoveDates(save, [&](const SavedDate& date, const Kind&, const SaveFieldPath&) {
                return ByLaterClock(*later, date.Ticks());
            });
            later->TicksBehind = 0;
            later->Dates.clear();
        }
    }

    const DateTime lastMoment = LastMomentOfPlay(account);
    const int64_t ticksBehind = std::max<int64_t>((lastMoment - now).Ticks, 0);
    if (ticksBehind > SlackTicks && (lastMoment - later->Since).Ticks > TrustedTicks) {
        later->TicksBehind = 0;  // the previous rollback was a correction, so keep the dates that it moved
        later->Dates.clear();
    }
    const bool isBehind = ticksBehind > (later->TicksBehind > 0 ? 0 : SlackTicks);
    if (isBehind) logInfo("The clock has gone back by {} s", int64_t(TicksToSeconds(ticksBehind)));
    if (!isEventPlayed) FitEvent(account, *later, now);  // a shelved event keeps its dates
    ClockRollbackSaveData forgotten;
    BringDatesBack(save, now, ticksBehind, isBehind ? *later : forgotten);
    if (later->TicksBehind > 0 || later->Event) account.ClockRollbackSaveData = later;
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
    int64_t& goldenBombsEnd = account.BattlePassSaveData->DareDiriReductionEndTimeStamp;
    if (goldenBombsEnd > lastMoment.Ticks()) goldenBombsEnd += missed.Ticks;
}
