#include "account/reminders/NotificationQueue.h"

#include <algorithm>
#include <set>

#include "account/reminders/NotificationSettings.h"
#include "ads/api/IVizeDozidService.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/Random.h"
#include "core/util/SortStably.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "events/api/ILTEService.h"
#include "events/api/LTESettings.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/launcher/SpawnerController.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "localisation/LocManager.h"
#include "rewards/refills/FreeChestSettings.h"
#include "shop/offers/OfferCalendar.h"
#include "shop/offers/OfferSettings.h"
#include "shop/offers/OffersService.h"
#include "shop/purchases/SubscriptionService.h"

namespace {

constexpr TimeSpan Hours(double hours) { return TimeSpan::FromHours(hours); }

class QueueBuilder {
public:
    QueueBuilder(const NotificationSettings& settings, DateTime now) : _settings(settings), _now(now) {}
    std::vector<NotificationInfo> Build();

private:
    NotificationInfo& Add(std::string_view id, DateTime time, const LTESettings* event = nullptr);
    bool AddIfAhead(std::string_view id, DateTime time, const LTESettings* event = nullptr);
    void AddAfter(std::string_view id, double seconds, double leastSeconds, const LTESettings* event = nullptr);

    void BuildSubscriptionReminder();
    void BuildFirstObstacleDestroyed();
    void BuildVizeDozidFactoryUpgradable();
    void BuildFreeChestReminders();
    void BuildMaxWumbleReminders();
    void BuildLTEReminders();
    void BuildCalendarReminders(const std::string& activeId);
    void BuildJubbleBoneRaceReminders();
    void BuildActiveOfferReminders();

    bool HasSystem(SystemUnlockingTypes system) const { return _unlocks->CheckIsUnlockedAtHome(system); }
    const ActiveLTEData* EventInProgress() const {
        return _events->IsLTEInProgress() ? _playerData->Section<ActiveLTEData>().get() : nullptr;
    }

    const NotificationSettings& _settings;
    const DateTime _now;
    std::vector<NotificationInfo> _queue;
    InjectFromLevel<IPlayerDataService> _playerData;
    InjectFromLevel<ActiveCampaign> _activeCampaign;
    InjectFromLevel<ITimeService> _timeService;
    InjectFromLevel<ConfigService> _config;
    InjectFromLevel<SubscriptionService> _subscriptions;
    InjectFromLevel<ObstacleFactory> _obstacles;
    InjectFromLevel<SpawnerController> _spawner;
    InjectFromLevel<IncomeGeneratorFactory> _generators;
    InjectFromLevel<IVizeDozidService> _vizeDozid;
    InjectFromLevel<ILTEService> _events;
    InjectFromLevel<JubbleBoneRaceService> _boneRace;
    InjectFromLevel<OffersService> _offers;
    InjectFromLevel<OfferCalendar> _offerCalendar;
    InjectFromLevel<SystemUnlockingService> _unlocks;
};

std::vector<NotificationInfo> QueueBuilder::Build() {
    try {
        BuildSubscriptionReminder();
    } catch (const std::exception& error) {
        logError("Nolberg Error Push Notifications: {} {}", "BuildSubscriptionReminder", error.what());
    }
    if (!_obstacles || !_spawner || !_events || !_vizeDozid || !_generators) return std::move(_queue);
    try {
        BuildFirstObstacleDestroyed();
        BuildVizeDozidFactoryUpgradable();
        BuildFreeChestReminders();
        BuildMaxWumbleReminders();
        Add("returnOneDay", _now + Hours(23));
        Add("returnThreeDays", _now + TimeSpan::FromDays(3));
        Add("returnSevenDays", _now + TimeSpan::FromDays(7));
        BuildLTEReminders();
        BuildJubbleBoneRaceReminders();
        BuildActiveOfferReminders();
    } catch (const std::exception& error) {
        logError("Nolberg Error Push Notifcation: {} {}", "BuildNotificationQueue", error.what());
    }
    publish(NotificationBuilderRequest{_queue});
    return std::move(_queue);
}

NotificationInfo& QueueBuilder::Add(std::string_view id, DateTime time, const LTESettings* event) {
    const NotificationInfo* known = _settings.Find(id);
    if (!known) throw Error("{} has no '{}'", _settings.address(), id);
    NotificationInfo& reminder = _queue.emplace_back(*known);
    reminder.Time = time;
    std::erase_if(reminder.SelectableContents, [this](const NotificationContent& look) {
        return look.SystemUnlockingType && !HasSystem(*look.SystemUnlockingType);
    });
    if (event) NotificationSettings::DressFor(*event, reminder);
    return reminder;
}

bool QueueBuilder::AddIfAhead(std::string_view id, DateTime time, const LTESettings* event) {
    if (_now < time) Add(id, time, event);
    return _now < time;
}

// Adds a notification that is due in `seconds`. Does nothing if `seconds` is NaN, not above `leastSeconds`, or more
// than 100 days.
void QueueBuilder::AddAfter(std::string_view id, double seconds, double leastSeconds, const LTESettings* event) {
    if (seconds > leastSeconds && seconds <= TimeSpan::FromDays(100).TotalSeconds())
        Add(id, _now + TimeSpan::FromSeconds(seconds), event);
}

void QueueBuilder::BuildSubscriptionReminder() {
    const IAPData* product = _subscriptions ? _subscriptions->HasPurchasedSubscription() : nullptr;
    if (!product) return;
    const SubscriptionInformation subscription = _subscriptions->GetSubscriptionInformation(*product);
    if (subscription.State == SubscriptionState::FreeTrial)
        AddIfAhead("subscriptionTrialEnding1D", subscription.PeriodStart() - Hours(24));
}

void QueueBuilder::BuildFirstObstacleDestroyed() {
    constexpr TimeSpan soon = TimeSpan::FromMinutes(10);
    const auto breaksSoon = [&](const ObstacleInstance* obstacle) {
        return obstacle->TimeTillDestroy().value_or(soon) < soon;
    };
    if (std::ranges::any_of(_obstacles->RemainingObstaclesByList(), breaksSoon)) Add("ftueInactive", _now + soon);
}

void QueueBuilder::BuildVizeDozidFactoryUpgradable() {
    if (!_vizeDozid->VizeDozidActive()) return;
    AddAfter("vizeDozidFactoryUpgradable",
             _generators->MostExpensiveCostToNextMilestone() / _generators->CurrentTotalIncomePerSecond() + 30, 1800);
}

// Adds a notification for when the free chest storage will be full. Uses the event's storage if the player is in the
// event or has entered it in the last 24 hours, otherwise the main campaign's.
void QueueBuilder::BuildFreeChestReminders() {
    const ActiveLTEData* event = EventInProgress();
    if (event && !_activeCampaign->IsEvent() && _timeService->Now() >= event->LastEnteredDateTime + Hours(24))
        event = nullptr;
    const auto* settings =
        _config->GetDynamicConfig<FreeChestSettings>(event ? event->LTEID : ConfigService::DEFAULT_ID);
    const FreeChestSaveData& chests =
        event ? *event->LTECampaignData->FreeChestData : *_playerData->MainSection<FreeChestSaveData>();
    const int missing = settings ? settings->MaxStorableChests - chests.StoredFreeChests : 0;
    if (missing <= 0) return;
    const double seconds = TicksToSeconds(chests.LastFreeChestTimeStamp - _timeService->NowTicks()) +
                           settings->MinutesToRefreshChests * 60.0 * missing;
    AddAfter("chestTimer", seconds, 0, event ? _events->GetLTESettings(event->LTEID) : nullptr);
}

void QueueBuilder::BuildMaxWumbleReminders() {
    const LTESettings* event =
        _activeCampaign->IsEvent() ? _events->GetLTESettings(_events->GetActiveLTEID()) : nullptr;
    AddAfter("maxWumbles", _spawner->GetSecondsTillSpawnAreaCompletelyFull(), 3600, event);
}

void QueueBuilder::BuildLTEReminders() {
    if (!HasSystem(SystemUnlockingTypes::LTE)) return;
    if (const ActiveLTEData* event = EventInProgress()) {
        const LTESettings* settings = _events->GetLTESettings(event->LTEID);
        if (!settings) return;
        const DateTime end = _events->GetActiveLTECalendar().Times.RollingEntryEndTime;
        const std::map<CurrencyTypes, double>& earned = event->LTECampaignData->Currencies;
        if (earned.contains(CurrencyTypes::Flag) && earned.at(CurrencyTypes::Flag) >= 1)
            AddIfAhead("lteeventended", end, settings);
        const DateTime idle = event->LTECampaignData->LastSavedTime + Hours(22);
        if (idle < end - Hours(16)) Add("lteinprogress", idle, settings);
    }
    const auto last = _playerData->Section<ActiveLTEData>();
    BuildCalendarReminders(last ? last->LTEID : "");
}

void QueueBuilder::BuildCalendarReminders(const std::string& activeId) {
    int startingSoon = 0, started = 0, inProgress = 0, endingSoon = 0;
    for (const auto& [id, times] : _events->OrderedCalendar()) {
        const LTESettings* event = _events->GetLTESettings(id);
        if (!event) continue;
        const DateTime begin = times.RollingEntryBeginTime, midway = begin + Hours(22),
                       late = times.RollingEntryEndTime - Hours(12);
        if (startingSoon < 5) startingSoon += AddIfAhead("ltestartingsoon", begin - Hours(24), event);
        if (started < 10) started += AddIfAhead("ltestarted", begin, event);
        if (inProgress < 3 && id != activeId && midway < late - Hours(4))
            inProgress += AddIfAhead("lteinprogress", midway, event);
        if (endingSoon < 5) endingSoon += AddIfAhead("lteendingsoon", late, event);
        const bool isPlayed =
            event->LTEScreenPreview == LTEPreviewScreenType::SpecialLTEPreview && id == activeId && EventInProgress();
        // The calendar can contain the event twice, but one notification is enough.
        const bool isQueued = std::ranges::count(_queue, "lte_special_inactive", &NotificationInfo::NotifId);
        if (isPlayed && !isQueued && midway > _now + Hours(24)) Add("lte_special_inactive", _now + Hours(48), event);
    }
}

void QueueBuilder::BuildJubbleBoneRaceReminders() {
    if (!_boneRace || !_boneRace->PetActive() || !_boneRace->HasBonesToFind()) return;
    if (_boneRace->Race().IsPaused()) return;  // the pet's timer continues in the next level
    const DateTime petEnd = _now + TimeSpan::FromSeconds(_boneRace->GetPetSecondsRemaining());
    AddIfAhead("jubbleBoneRaceEnding12H", petEnd - Hours(12));
    AddIfAhead("jubbleBoneRaceEnding3H", petEnd - Hours(3));
}

// Adds notifications for offers that start or end. Skips those that would be due less than
// PushNotificationBufferTimeInMins after the earliest notification already in the queue.
void QueueBuilder::BuildActiveOfferReminders() {
    if (!_offers) return;
    struct Kind {
        const char* Id;
        size_t Most;
        std::set<OfferTypes> Told;  // the offer types that already have this notification
    } starts{"offerstarted", 10, {}}, ends{"offerendingsoon", 5, {}};
    const TimeSpan buffer =
        TimeSpan::FromMinutes(_config->GetGlobalConfig<GlobalOfferSettings>().PushNotificationBufferTimeInMins);
    for (size_t i = 0, others = _queue.size(); i < others; ++i) {
        const auto tryAdd = [&](Kind& kind, OfferTypes type, DateTime time,
                                const std::vector<PushNotificationDisplayData>& looks) {
            if (time <= _now || time - _queue[i].Time < buffer || kind.Told.size() >= kind.Most || looks.empty())
                return;
            if (!kind.Told.insert(type).second) return;
            const PushNotificationDisplayData& look = looks[size_t(GameRandom->NextInt(int(looks.size())))];
            Add(kind.Id, time).SelectableContents = {{.TitleLoc = look.DisplayName, .BodyLoc = look.DescriptionName}};
        };
        const auto tryEnding = [&](const OfferData& offer, DateTime end) {
            if (offer.TriggerOnOfferEndingPushNotification)
                tryAdd(ends, offer.OfferType, end - TimeSpan::FromMinutes(offer.EndingPushNotificationBufferTimeInMins),
                       offer.OnOfferEndingPushNotificationDisplays);
        };
        for (const SharedOffer& offer : _offers->AllActiveOffers) tryEnding(*offer->OfferData, offer->GetEndDate());
        for (const OfferCalendarInfo& slot : _offerCalendar->Slots()) {
            const OfferData* offer = slot.IsOpen(_now) ? nullptr : _offerCalendar->OfferIn(slot);
            if (!offer) continue;
            if (offer->TriggerOnOfferStartPushNotification)
                tryAdd(starts, offer->OfferType, slot.StartTime, offer->OnOfferStartPushNotificationDisplays);
            tryEnding(*offer, slot.EndTime);
        }
    }
}

}  // namespace

std::vector<NotificationInfo> BuildNotificationQueue(const NotificationSettings& settings, DateTime now) {
    return QueueBuilder(settings, now).Build();
}

std::vector<NotificationInfo> WithinLimits(std::vector<NotificationInfo>& queue, const NotificationSettings& settings,
                                           const std::map<std::string, int>& seenCounts, DateTime now) {
    SortStably(queue, [](const NotificationInfo& each) { return std::pair(each.Priority, each.Time); });
    std::vector<int> counters(settings.NotificationScheduleLimits.size());
    const auto passes = [&](const NotificationInfo& reminder) {
        if (const auto most = settings.NotificationLimits.find(reminder.NotifId);
            most != settings.NotificationLimits.end()) {
            const auto seen = seenCounts.find(reminder.NotifId);
            if ((seen == seenCounts.end() ? 0 : seen->second) >= most->second) return false;
        }
        for (size_t i = 0; i < counters.size(); ++i) {
            const auto& [minutes, most] = settings.NotificationScheduleLimits[i];
            if ((reminder.Time - now).TotalMinutes() < minutes && ++counters[i] > most) return false;
        }
        return true;
    };
    std::vector<NotificationInfo> passed;
    for (const NotificationInfo& reminder : queue) {
        if (reminder.AlwaysAllow || passes(reminder)) passed.push_back(reminder);
    }
    return passed;
}

DateTime GetTimeOfTargetTime(DateTime source, int targetHour, int targetMinutes, int minimalHoursUntil) {
    const auto within = [](int value, int most, const char* name) {
        if (value >= 0 && value <= most) return value;
        logError(
            "PushNotificationService.GetTimeOfTargetTime invoked with Target {} [{}]. Must be in range 0->{}. "
            "Defaulting to 0.",
            name, value, most);
        return 0;
    };
    const int hour = within(targetHour, 23, "Hour"), minutes = within(targetMinutes, 59, "Mins");
    const auto isLateEnough = [&](DateTime time) { return minutes > 0 || time - source >= Hours(minimalHoursUntil); };
    const DateTime today = source - source.TimeOfDay() + TimeSpan::FromMinutes(hour * 60 + minutes),
                   tomorrow = today + Hours(24);
    if (source.Hour() < hour && isLateEnough(today)) return today;
    return isLateEnough(tomorrow) ? tomorrow : tomorrow + Hours(24);
}

LocID TrySelectRandomLocId(std::string_view prefix) {
    const auto idAt = [&](int number) { return LocID(format("{}{}", prefix, number)); };
    int count = 0;
    for (std::string text; count < 100 && LocManager::TryGetTextViaLocHashID(idAt(count), text) == LocStatus::Success;)
        ++count;
    if (count > 0) return idAt(GameRandom->NextInt(count));
    logWarning("Failed to find loc id for prefix: {}", prefix);
    return {};
}
