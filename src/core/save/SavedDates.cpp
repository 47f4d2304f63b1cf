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
// If the clock goes back twice, the first step counts as right if the game was still played this long after it.
constexpr int64_t TrustedTicks = SecondsToTicks(Day);

// Says how a saved date relates to the clock.
struct Kind {
    enum { HasHappened, EndsWithin, EndsAfter, LastsFrom, IsNoMatter } kind;
    // EndsWithin: the setting that says how far ahead the date may lie. EndsAfter, LastsFrom: the beginning's field.
    std::string_view name = "";
    double seconds = 0;  // EndsWithin: the setting's unit or, without a setting, how far ahead the date may lie
};
constexpr Kind Past{Kind::HasHappened};
// A date that is never farther ahead than a setting says. The setting stands in a file of content/settings/. If the
// setting is a list, its largest number counts.
constexpr Kind Within(std::string_view setting, double unit) { return {Kind::EndsWithin, setting, unit}; }
constexpr Kind Within(double seconds) { return {Kind::EndsWithin, "", seconds}; }
// An end at a fixed distance from its beginning. Both dates lie in the same record.
constexpr Kind After(std::string_view beginning) { return {Kind::EndsAfter, beginning}; }
// A length in ticks, which counts from the date `beginning`.
constexpr Kind Length(std::string_view beginning) { return {Kind::LastsFrom, beginning}; }
constexpr Kind Any{Kind::IsNoMatter};  // a date that does not move with the clock, or a number that is no date

// Lists all dates in the save, and also all other int64_t, as these could be dates too. A row can also name a list of
// records. It then counts for the dates directly in them, and stands above the rows of these dates.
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

    // The calendar's offers keep their dates, which identify their slots.
    {"ScheduledOfferSaveData.ActiveScheduledOffers", Any},
    {"ScheduledOfferSaveData.ExpiredScheduledOffers", Any},
    {"CompletedOfferSaveData.OfferEndDate", Any},
    {"CompletedOfferSaveData.OfferStartDate", Any},
    {"OfferSaveData.OfferStartDate", Past},
    {"CampaignOffersSaveData.AllOffersToReset", Within("shop/Offers.StageOffers.HoursUntilReset", Hour)},
    {"CampaignOffersSaveData.GemBridgingCooldown", Within("shop/Offers.GemBridgeOffers.CooldownInHours", Hour)},
    {"StagedOfferProgressionSaveData.StageStartUtc", Past},
    {"StagedOfferProgressionSaveData.LastNotificationUtc", Past},
    {"IAPSaveData.LastSubscriptionPayoutPoint", Within(Hour)},  // may lie ahead, as the store may book a payment late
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
    {"LTEReminderSaveData.LTEReminderActiveFrom", Any},  // far ahead while no reminder is due
    {"LTEReminderSaveData.LastSpecialPopupDateTime", Past},
    {"JubbleBonesSaveData.RaceStartDateTime", Past},
    {"JubbleBonesSaveData.RaceExpireDateTime", Within("events/bonerace/BoneRace.TownTimers.EventDuration", Hour)},
    {"PetClock.PetExpireDateTime", Within(150 * Day)},  // about what the whole campaign gives
    {"CoOpRaceSaveData.RaceStartedDate", Past},

    {"BattlePassSeasonData.BattlePassScheduleStartTimeStamp", Any},  // only identifies the season
    {"BattlePassSeasonData.BattlePassEndDateTimestamp", Any},        // BattlePassService corrects it by the calendar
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

// A saved date, of any type that records use for dates.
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

// Returns the largest number that a path like "StageOffers.HoursUntilReset" leads to.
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

// Calls `visit` with each end or length in the same record that counts from this date.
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

// Moves each date that goes by the clock to where `wanted` says. An end with a fixed distance from its beginning moves
// along with it.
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

// Converts a date from the present clock to the later one. A date that was moved back gets its old value again. A date
// that was made by the present clock moves by the distance between both clocks.
int64_t ByLaterClock(const ClockRollbackSaveData& later, int64_t ticks) {
    if (const auto known = later.Dates.find(ticks); known != later.Dates.end()) return known->second;
    return ticks > later.Since.Ticks() ? ticks + later.TicksBehind : ticks;
}

// Moves back the dates that lie in the future, and the beginnings of what still runs. They keep their distance from the
// last moment of play, so the player loses no time. But no date stays further ahead than its kind allows.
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

// Earlier versions did not save when the king last got time. He got it no later than the last moment of play, so that
// date is filled in.
void DateVizeDozid(AccountData& account) {
    const DateTime lastMoment = LastMomentOfPlay(account);
    const auto date = [&](VizeDozidSaveData& king) {
        if (king.KingActive && king.LastGranted == DateTime()) king.LastGranted = lastMoment;
    };
    date(*account.MainCampaignData->VizeDozidSaveData);
    if (account.ActiveLTEData) date(*account.ActiveLTEData->LTECampaignData->VizeDozidSaveData);
}

// Returns whether the player can still enter the event by this clock. A clock that was ahead may have ended the event
// too early.
bool CanBeEnteredAgain(const RollingLTEStartData& entry, DateTime now) {
    return entry.RollingStartDate > now || (!entry.IsCollected && entry.RollingEndDate > now);
}

// Puts the player's event aside if it has not begun yet by this clock, so that the player can enter another event. The
// event that was put aside can come back once it has begun.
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
    account.ClockRollbackSaveData.reset();  // taken out of the save, as its own dates must not move
    DateVizeDozid(account);

    if (later->TicksBehind > 0) {
        const bool hasJumped = (now - LastMomentOfPlay(account)).Ticks >= later->TicksBehind - SlackTicks;
        const bool hasPassed = now.Ticks() >= later->Since.Ticks() + later->TicksBehind;
        if (hasJumped || hasPassed) {
            logInfo("The clock has come forward again by {} s", int64_t(TicksToSeconds(later->TicksBehind)));
            if (!hasJumped) later->TicksBehind = 0;  // the present clock was right, and so are the dates made by it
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
        later->TicksBehind = 0;  // the earlier step back was right, so it is not undone
        later->Dates.clear();
    }
    const bool isBehind = ticksBehind > (later->TicksBehind > 0 ? 0 : SlackTicks);
    if (isBehind) logInfo("The clock has gone back by {} s", int64_t(TicksToSeconds(ticksBehind)));
    if (!isEventPlayed) FitEvent(account, *later, now);  // an event that is put aside keeps its dates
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
