#include <utility>

#include "core/application/InjectFromLevel.h"
#include "core/text/DurationText.h"
#include "engine/scene/prefab.h"
#include "events/api/EventsPanelIds.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/api/LeaderboardMessages.h"
#include "events/lte/LTECampaignSwitcher.h"
#include "events/lte/LTEService.h"
#include "events/ui/lte/LTETabs.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/ThemedHeadings.h"

namespace {
// Shows the rewards of the current or next event, for flags and for leaderboard places, and the event's timer.
class LTELeaderboardAndRewardsPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowLTELeaderboardAndRewardsPopupEvent& request) {
        const LTESettings* event = _lteService ? _lteService->CurrentLTESettings() : nullptr;
        if (!event) return;
        titleHeaderUI->Refresh(event->LTEID);
        titleText->Set(event->DisplayName);
        ShowPopup();
        request.ShowLeaderboardOnOpening ? tabs->UI_OpenLeaderboardTab() : tabs->UI_OpenRewardsTab();
    }

protected:
    void Update() override {
        if (!_lteService) return;
        const float seconds = _lteService->GetLTETimeInSeconds();
        if (std::exchange(_shownSeconds, int(seconds)) == int(seconds)) return;
        // Close the popup when the player's event ends, so that they can be taken home or to the prize.
        if (_lteService->Progress().value_or(LTEProgress::Running) != LTEProgress::Running)
            return UI_ClosePopup_Cancel();
        const LTEStates state = _lteService->LTEState();
        // During early entry, a player who joins now gets the full duration.
        if (state == LTEStates::RollingStart)
            return lteStateText->Set(
                {LocID("Event_Duration"), {CountdownText(_lteService->GetLTEDurationInSeconds())}});
        const bool isAhead = state == LTEStates::Preview;
        lteStateText->Set({LocID(isAhead ? "Event_StartsIn" : "Time_EndsIn_pzwrduy"), {CountdownText(seconds)}});
    }

    Ref<UILocLabelTextMesh> lteStateText, titleText;
    Ref<TitleHeaderUI> titleHeaderUI;
    Ref<LTETabs> tabs;

private:
    InjectFromLevel<LTEService> _lteService;
    int _shownSeconds = -1;
};

// Explains early entry, which lets the player start an event before its official start.
class LTEEarlyEntryPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowEarlyEntryLTEPopupEvent&) { ShowPopup(); }
};

// Tells a player inside an event that the event is over. The only button takes the player back to the main campaign.
class LTEForceExitPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowForceExitPopupEvent&) { ShowPopup(); }
    void UI_ExitLTE() {
        if (_campaignSwitcher) _campaignSwitcher->ExitLTE();
        UI_ClosePopup_Cancel();
    }

private:
    InjectFromLevel<LTECampaignSwitcher> _campaignSwitcher;
};
}  // namespace

CONTENT(LTELeaderboardAndRewardsPopup, BASE(UIPanel_Popup), lteStateText, titleText, titleHeaderUI, tabs)
CONTENT(LTEEarlyEntryPopup, BASE(UIPanel_Popup))
CONTENT(LTEForceExitPopup, BASE(UIPanel_Popup), ACTION(UI_ExitLTE))
OPENED_BY(LTELeaderboardAndRewardsPopup, POPUP_LTE_REWARDS, UIShowLTELeaderboardAndRewardsPopupEvent)
OPENED_BY(LTEEarlyEntryPopup, POPUP_LTE_EARLY_ENTRY, UIShowEarlyEntryLTEPopupEvent)
OPENED_BY(LTEForceExitPopup, POPUP_LTE_FORCEEXIT, UIShowForceExitPopupEvent)
