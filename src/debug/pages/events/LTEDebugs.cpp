#include <algorithm>
#include <cmath>

#include "core/config/ActiveCampaign.h"
#include "core/config/CampaignSettings.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/data/UISaveData.h"
#include "core/text/DateText.h"
#include "core/time/ITimeService.h"
#include "debug/DebugService.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/pages/events/LTEPrintouts.h"
#include "engine/base/log.h"
#include "events/api/LTESettings.h"
#include "events/lte/LTEService.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"
#include "level/gates/FogService.h"

// Debug page for time-limited events. It prints their calendar and rewards, can replace the calendar with a test
// calendar, and sets the player's leaderboard position.
class LTEDebugs : public BaseDebugOptions {
public:
    LTEDebugs();

private:
    using Profile = LocalLeaderboardProfileSettings;
    static constexpr int LongestMinutes = 100 * 24 * 60;  // limited so that all cycles end before the year 9999

    void AddCalendarControls();
    void AddLeaderboard();
    void PrintAllLTERewardsToConsole();
    void GenerateToDebugCalendar();
    void SetLeaderboardPosition();
    std::vector<Asset<Profile>> Profiles() const;
    const Profile* AssignedProfile() const { return _leaderboardService->AssignedProfile(); }

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<DebugService> _debugService;
    Inject<FogService> _fogService;
    Inject<LTEService> _lteService;
    Inject<LocalLeaderboardService> _leaderboardService;

    ListCursor<LTECalendarEntry> _calendar{[this] { return _lteService->OrderedCalendar(); },
                                           [](const LTECalendarEntry& entry) {
                                               return format("Event ID: {} Start Date: {}", entry.LTEID,
                                                             ToExactTimeString(entry.Times.HardStart));
                                           }};
    ListCursor<LTESettings*> _events{[this] { return _configService->GetAllDynamicConfig<LTESettings>(); },
                                     [](LTESettings* const& event) { return event->LTEID; }};
    ListCursor<Asset<Profile>> _profiles{[this] { return Profiles(); },
                                         [](const Asset<Profile>& profile) { return profile.name(); }};
    DebugCalendarData _request{.lteDurationInMins = 15, .lteIntervalInMins = 15, .LTECycles = 50};
    int _refreshSeconds = 50, _leaderboardPosition = 1;
};
DEBUG_PAGE(LTEDebugs, Level)

LTEDebugs::LTEDebugs() {
    category("LTE Options");
    browse(_calendar, "CalendarItem", "PreviousCalendarItem", "NextCalendarItem");
    button("ForceHidFog", [this] { _fogService->ForceHideFog(); });
    button("PrintAllLTERewardsToConsole", &LTEDebugs::PrintAllLTERewardsToConsole);
    button("PrintLTECalendarToConsole", [this] {
        for (const LTECalendarEntry& entry : _lteService->OrderedCalendar()) PrintLTECalendarEntry(entry);
    });
    AddCalendarControls();
    AddLeaderboard();
}

void LTEDebugs::AddCalendarControls() {
    category("LTE Calendar Controls");
    browse(_events, "StartingLte", "PreviousStartingLTE", "NextStartingLTE");
    field("InitialStartDelayInMins", _request.initialStartDelayInMins).range(0, LongestMinutes);
    field("RollingStartInMins", _request.RollingEntryInMins).range(0, LongestMinutes);
    field("LTEDurationInMins", _request.lteDurationInMins).range(1, LongestMinutes);
    field("LTEIntervalInMins", _request.lteIntervalInMins).range(0, LongestMinutes);
    field("LTECycles", _request.LTECycles).range(0, DebugCalendarData::MostCycles);
    button("GenerateToDebugCalendar", &LTEDebugs::GenerateToDebugCalendar);
}

void LTEDebugs::AddLeaderboard() {
    category("LTE Leaderboard");
    value("ActiveLeaderboardProfileName",
          [this] { return AssignedProfile() ? AssignedProfile()->name() : "LTE Not Found"; });
    button("PreviousItem", [this] { _profiles.Step(-1); });
    value("SelectedItem", [this] { return Profiles().empty() ? "" : _profiles.Numbered(); });
    button("NextItem", [this] { _profiles.Step(1); });
    button("AssignProfile", [this] {
        if (Profiles().empty()) return;
        _leaderboardService->ForceAssignLeaderboardProfile(_profiles.Index());
        _leaderboardService->Refresh();
    });
    value("CurrentLeaderboardRefreshRateInSeconds", [this] { return _leaderboardService->RefreshRateInSeconds(); });
    field("OverrideLeaderboardRefreshRateInSeconds", _refreshSeconds);
    button("OverrideLeaderboardRefreshRate",
           [this] { _leaderboardService->OverrideRefreshRate(std::max(_refreshSeconds, 1)); });
    field("LeaderboardPosition", _leaderboardPosition);
    button("SetLeaderboardPosition", &LTEDebugs::SetLeaderboardPosition);
    button("PrintCurrentProfileValuesToConsole", [this] {
        if (AssignedProfile()) PrintLeaderboardProfile(*AssignedProfile());
    });
}

std::vector<Asset<LTEDebugs::Profile>> LTEDebugs::Profiles() const {
    const LocalLeaderboardSettings* settings = _leaderboardService->Settings();
    return settings ? settings->LeaderboardProfiles : std::vector<Asset<Profile>>();
}

void LTEDebugs::PrintAllLTERewardsToConsole() {
    for (const LTESettings* event : _events.All()) {
        PrintLTERewardsToConsole(*event);
        if (const CampaignSettings* campaign = FindCampaignSettingsForLTE(event->LTEID))
            PrintLTELeaderboardToConsole(event->LTEID, campaign->LocalLeaderboardSettings.get());
    }
}

void LTEDebugs::GenerateToDebugCalendar() {
    _debugService->SetUseLocalTime(true);
    _request.StartDate = _timeService->Now();
    _request.StartingLTE = _events.SelectedName("");
    _debugService->Store(DebugCalendarData::PreferenceKey, _request);
    _lteService->ResetToDebugCalendar(_request);
    _playerDataService->Section<UISaveData>()->Set(UISaveFlags::SeenLTEMagicShowCasePopup, false);
}

// Grants or removes trophies until the player has the score of the chosen position. Works only inside the event.
void LTEDebugs::SetLeaderboardPosition() {
    if (_leaderboardPosition < 1 || _leaderboardPosition > Profile::Places)
        return logError("Invalid Leaderboard Position, muste be 1-750");
    if (!AssignedProfile()) return;
    if (!_activeCampaign->IsEvent()) return logWarning("Enter the event to set a leaderboard position");
    const double target = std::ceil(
        AssignedProfile()->GetScoresAtPosition(_leaderboardPosition, _lteService->CalculateLTENormalisedProgress()));
    const double missing = target - _lteService->Trophies();
    if (missing < 0) {
        _playerCurrencies->Purchase(CurrencyTypes::Trophy, -missing);
    } else {
        publish(GrantCurrencyEvent{.Type = CurrencyTypes::Trophy,
                                   .Amount = missing,
                                   .CollectionMethod = CollectionMethodTypes::FromBuilding_Automated});
    }
    _leaderboardService->Refresh();
}
