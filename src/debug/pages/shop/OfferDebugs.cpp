#include <algorithm>
#include <utility>

#include "ads/vizedozid/VizeDozidSettings.h"
#include "backend/cohorting/CohortingService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/text/DateText.h"
#include "core/time/ITimeService.h"
#include "debug/DebugService.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/console/PrintoutBuilder.h"
#include "debug/pages/shop/OfferPrinter.h"
#include "events/api/LTESettings.h"
#include "shop/api/OfferMessages.h"
#include "shop/offers/OfferCalendar.h"
#include "shop/offers/OfferPopups.h"
#include "shop/offers/OffersService.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/ui/offers/OfferUIInfo.h"

// Debug page that starts, resets and prints offers, and can replace the offer calendar with a test calendar.
class OfferDebugs : public BaseDebugOptions {
public:
    OfferDebugs();

private:
    using Names = std::vector<std::string>;
    static constexpr int LongestSlotInMins = 365 * 24 * 60;

    void AddOfferOptions();
    void AddCalendarOptions();

    const OfferSettings& Settings() const { return _configService->GetDynamicConfigOrEmpty<OfferSettings>(); }
    Names StageOfferNames() const;
    Names CalendarItems() const;
    Names WeeklyItems() const;

    int ChainOfferIndex() const;
    void SetChainOfferIndex(int index);
    void ResetMainGameOfferData();
    void RemoveAllGemBridgeOffers();
    std::string SelectedCalendarDisplay();
    void GenerateToDebugCalendar();

    // Prints the offer's products, and repeats the offer's own data before each of them.
    void PrintWithEachSubOffer(const OfferData& offer) const;
    void PrintOnce(const OfferData& offer, bool shortensWhatCostsNoMoney = false) const;
    void PrintAllLTETimedOffersToConsole() const;
    void PrintAllCalendarOfferDataToConsole() const;

    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<DebugService> _debugService;
    Inject<ITimeService> _timeService;
    Inject<OfferCalendar> _calendar;
    Inject<OfferPopups> _popups;
    Inject<OffersService> _offers;
    OfferPrinter _printer;
    ListCursor<std::string> _stageOffers{[this] { return StageOfferNames(); }, std::identity()};
    ListCursor<std::string> _calendarItems{[this] { return CalendarItems(); }, std::identity()};
    ListCursor<std::string> _weeklyItems{[this] { return WeeklyItems(); }, std::identity()};
    ListCursor<OfferCalendarInfo> _slots{[this] { return _calendar->Slots(); },
                                         [](const OfferCalendarInfo& slot) {
                                             return format("Event ID: {} Date: {} DurationInMins: {}", slot.OfferID,
                                                           ToExactTimeString(slot.StartTime), slot.DurationInMins);
                                         }};
    bool _hasSelectedPresentSlot = false;
    int _calendarDurationInMins = 15;
};
DEBUG_PAGE(OfferDebugs, Level)

OfferDebugs::OfferDebugs() {
    AddOfferOptions();
    AddCalendarOptions();
}

void OfferDebugs::AddOfferOptions() {
    category("Offer Options");
    browse(_stageOffers, "OfferItem", "PreviousOfferItem", "NextOfferItem");
    button("TriggerOffer", [this] {
        if (const auto name = _stageOffers.Selected()) publish(ForceOfferTriggerEvent{*name});
    });
    button("PrintOfferDataToConsole", [this] {
        const auto name = _stageOffers.Selected();
        if (const Asset<OfferData> offer = name ? OfferData::Find(*name) : Asset<OfferData>())
            PrintWithEachSubOffer(*offer);
        else if (name)
            PrintoutBuilder().line("No Data found for {}", *name).print();
    });
    button("ForceShowNextOfferPopup", [this] { _popups->ForceShowNextPopup(); });
    button("PrintAllGemBridgingOffersToConsole", [this] {
        for (const auto& bridge : Settings().GemBridgeOffers) _printer.FormatGemBridgeOfferDataToConsole(bridge);
    });
    button("PrintAllStarterPackOffersToConsole", [this] {
        for (const TargetedOffers& targeted : Settings().StartingOffers) {
            for (const Asset<OfferData>& offer : targeted.StageOffers) PrintWithEachSubOffer(*offer);
        }
    });
    button("PrintAllKingsDizurOffersToConsole", [this] {
        for (const auto& product : _configService->GetDynamicConfigOrEmpty<VizeDozidSettings>().VizeDozidIAPs)
            OfferPrinter::FormatAllIAPDataToLog(*product);
    });
    field("ChainOfferIndex", &OfferDebugs::ChainOfferIndex, &OfferDebugs::SetChainOfferIndex);
    field("ShowOfferDataNamesInstead", *OfferUIInfo::ShowOfferNamesInstead);
    button("ResetMainGameOfferData", &OfferDebugs::ResetMainGameOfferData);
    button("RemoveAllGemBridgeOffers", &OfferDebugs::RemoveAllGemBridgeOffers);
    button("ResetGemBridgeOfferCoolDowns",
           [this] { _playerDataService->Section<CampaignOffersSaveData>()->GemBridgingCooldown.clear(); });
    button("PrintRemoveAdsIAPDataToConsole", [this] {
        for (const auto& product : _configService->GetGlobalConfig<IAPSettings>().AllAdFreeIAPs)
            OfferPrinter::FormatAllIAPDataToLog(*product);
    });
    button("ShowNextWeeklyOffer", [this] {
        if (!_activeCampaign->IsEvent()) _offers->ForceShowNextWeeklyOffer();
    });
    button("PrintAllLTETimedOffersToConsole", &OfferDebugs::PrintAllLTETimedOffersToConsole);
}

void OfferDebugs::AddCalendarOptions() {
    category("Offer Calendar Controls");
    value("SelectedCalendarDisplay", &OfferDebugs::SelectedCalendarDisplay);
    button("PreviousCalendarEntry", [this] { _slots.Step(-1); });
    button("NextCalendarEntry", [this] { _slots.Step(1); });
    browse(_calendarItems, "SelectedCalendarItemDisplay", "PreviousCalendarItem", "NextCalendarItem");
    button("PrintOfferCalendarToConsole", [this] {
        for (const OfferCalendarInfo& slot : _calendar->Slots()) OfferPrinter::PrintCalendarEntry(slot);
    });
    browse(_weeklyItems, "SelectedWeeklyCalendarItemDisplay", "PreviousWeeklyCalendarItem", "NextWeeklyCalendarItem");
    field("CalendarDurationInMins", _calendarDurationInMins).range(1, LongestSlotInMins);
    button("PrintAllCalendarOfferDataToConsole", &OfferDebugs::PrintAllCalendarOfferDataToConsole);
    button("PrintAllWeeklyOfferContentsToConsole", [this] {
        for (const std::string& name : WeeklyItems()) {
            if (const Asset<OfferData> offer = OfferData::Find(name)) PrintOnce(*offer);
        }
    });
    button("GenerateToDebugCalendar", &OfferDebugs::GenerateToDebugCalendar);
    button("ClearDebugCalendar", [this] { _debugService->Remove(OffersDebugCalendarData::PreferenceKey); });
}

OfferDebugs::Names OfferDebugs::StageOfferNames() const {
    const OfferCohorts& cohorts = _cohortingService->CurrentCohortProfile;
    Names names;
    for (const OfferList& offers : {Settings().GetAllOffers(cohorts), Settings().GetAllGemBridgeOffers(cohorts)}) {
        for (const Asset<OfferData>& offer : offers) names.push_back(offer.name());
    }
    return names;
}

OfferDebugs::Names OfferDebugs::CalendarItems() const {
    Names names{_configService->GetGlobalConfig<GlobalOfferSettings>().WeeklyCalendarID};
    if (const CohortedScheduleOffers* schedule = _calendar->Variant()) {
        for (const auto& available : schedule->AvailableScheduledOffers) names.push_back(available.Offer.name());
    }
    return names;
}

OfferDebugs::Names OfferDebugs::WeeklyItems() const {
    Names names;
    if (const CohortedScheduleOffers* schedule = _calendar->Variant()) {
        for (const auto& offer : schedule->DefaultWeeklyRotatingOffers) names.push_back(offer.name());
    }
    return names;
}

int OfferDebugs::ChainOfferIndex() const {
    const SharedOffer chain = _offers->AllActiveOffers.Find(OfferTypes::ChainOffer);
    return chain ? chain->GetLatestOfferIndex().value_or(-1) : -1;
}

void OfferDebugs::SetChainOfferIndex(int index) {
    const SharedOffer chain = _offers->AllActiveOffers.Find(OfferTypes::ChainOffer);
    if (!chain) return;
    std::vector<SubOfferSaveData>& counts = chain->SaveData->SubOfferSaveData;
    for (int step = 0; step < std::min(chain->SubOfferCount(), int(counts.size())); ++step)
        counts[size_t(step)].OfferPurchasedCount = step < index ? chain->SubOffer(step).PurchaseLimit : 0;
}

void OfferDebugs::ResetMainGameOfferData() {
    ScheduledOfferSaveData& scheduled = *_playerDataService->Section<ScheduledOfferSaveData>();
    CampaignOffersSaveData& campaign = *_playerDataService->MainSection<CampaignOffersSaveData>();
    for (const auto* records : {&scheduled.ActiveScheduledOffers, &campaign.AllActiveCampaignOffers}) {
        for (const Record<OfferSaveData>& record : *records) {
            record->HasShownOfferPopup = false;
            std::ranges::fill(record->SubOfferSaveData, SubOfferSaveData());
        }
    }
    campaign.AllFinishedCampaignOffers.clear();
    scheduled.WeeklyOfferIndex = 0;
    publish(OffersUpdatedEvent());
    publish(SaveGameEvent{.Source = "ResetMainGameOfferData"});
}

void OfferDebugs::RemoveAllGemBridgeOffers() {
    using enum OfferTypes;
    for (const OfferTypes type :
         {GemBridging_1, GemBridging_1_5, GemBridging_2, GemBridging_3, GemBridging_4, GemBridging_5}) {
        if (const SharedOffer offer = _offers->AllActiveOffers.Find(type)) _offers->RemoveOffer(offer);
    }
}

// Returns the name of the selected slot. Initially, the current slot is selected: the most recent one that has started.
std::string OfferDebugs::SelectedCalendarDisplay() {
    if (!std::exchange(_hasSelectedPresentSlot, true)) {
        const std::vector<OfferCalendarInfo>& slots = _calendar->Slots();
        const auto later =
            std::ranges::find_if(slots, [&](const auto& slot) { return slot.StartTime > _timeService->Now(); });
        _slots.Select(std::max(int(later - slots.begin()) - 1, 0));
    }
    return _slots.SelectedName("");
}

void OfferDebugs::GenerateToDebugCalendar() {
    _debugService->SetUseLocalTime(true);
    const OffersDebugCalendarData calendar{_timeService->Now(), _calendarItems.SelectedName(""),
                                           _weeklyItems.SelectedName(""), _calendarDurationInMins};
    ResetMainGameOfferData();
    _debugService->Store(OffersDebugCalendarData::PreferenceKey, calendar);
    _offers->ResetToDebugCalendar(calendar);
    _hasSelectedPresentSlot = false;
}

void OfferDebugs::PrintWithEachSubOffer(const OfferData& offer) const {
    for (const Asset<IAPData>& product : offer.AllIAPData) {
        _printer.FormatOfferDataForConsoleLog(offer);
        OfferPrinter::FormatAllIAPDataToLog(*product);
    }
}

void OfferDebugs::PrintOnce(const OfferData& offer, bool shortensWhatCostsNoMoney) const {
    using enum OfferPurchaseTypes;
    _printer.FormatOfferDataForConsoleLog(offer);
    for (const Asset<IAPData>& product : offer.AllIAPData) {
        const OfferPurchaseTypes way = product->OfferPurchaseType;
        if (shortensWhatCostsNoMoney && way != IAP && way != Xsolla && way != IAPOrXsolla)
            OfferPrinter::FormatChainOfferIAP(*product);
        else
            OfferPrinter::FormatAllIAPDataToLog(*product);
    }
}

void OfferDebugs::PrintAllLTETimedOffersToConsole() const {
    const LTESettings* event = _printer.EventBeingPlayed();
    if (!event)
        return PrintoutBuilder().line("Player is not inside an LTE. Player must be inside an active LTE!").print();
    for (const TimedOfferData& timed : event->TimedOffers) PrintOnce(*timed.Offer);
    for (const auto& offer : event->PostOffers) PrintOnce(*offer);
}

void OfferDebugs::PrintAllCalendarOfferDataToConsole() const {
    for (const std::string& name : CalendarItems()) {
        const Asset<OfferData> offer = OfferData::Find(name);
        if (offer) offer->OfferType == OfferTypes::ChainOffer ? PrintOnce(*offer, true) : PrintWithEachSubOffer(*offer);
    }
}
