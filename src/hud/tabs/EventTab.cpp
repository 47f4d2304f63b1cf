#include "hud/tabs/EventTab.h"

#include <utility>

#include "app/api/GameModeMessages.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/text/DurationText.h"
#include "core/time/ITimeService.h"
#include "engine/scene/prefab.h"
#include "events/api/ILTEService.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "hud/tabs/HUDButton.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/NotificationIcon.h"

CONTENT(EventTab, lteHudButton, lteButtonImages, lteButtonTexts, openText, lteButtonShinyState, lteClaimButton,
        lteNotificationIcon, lteEventEndedTimerText)

void EventTab::Awake() {
    on([this](const LTEStateUpdatedEvent&) { UpdateLTEState(); });
    on([this](const LoadMiningGameEvent&) { CheckLTEType(); });
}

void EventTab::UpdateLTEState() {
    if (!_lteService) return;
    CheckLTEType();
    SetLTEIcons();
    _shownTime.reset();
    UpdateLTETimer();
}

void EventTab::CheckLTEType() {
    const std::string id = _lteService ? _lteService->GetActiveLTECalendar().LTEID : "";
    if (id.empty()) return;
    const LTESettings* event = _lteService->GetLTESettings(id);
    lteHudButton->SetSpecialLTE(event && event->LTEScreenPreview == LTEPreviewScreenType::SpecialLTEPreview &&
                                !_activeCampaign->IsEvent());
}

void EventTab::SetLTEIcons() {
    const bool hasEvent = _lteService->LTEState() != LTEStates::NoMoreEvents;
    const std::string id = hasEvent ? _lteService->GetActiveLTECalendar().LTEID : "";
    const auto* looks = _configService->GetDynamicConfig<UIScreensSettings>(id);
    if (!looks) return;
    openText->Set(LocID(_activeCampaign->IsEvent() ? "HUD_LeaveEvent_eflgaba" : "Tab_Event"));
    const bool invites = hasEvent && !_activeCampaign->IsEvent();
    const LTESettings* event = invites ? _lteService->GetLTESettings(id) : nullptr;
    lteButtonShinyState->setActive(event && event->UniqueCardReward.entry());
    for (const Ref<AddressableImage>& image : lteButtonImages)
        image->SetSprite(invites ? looks->outLTE_HUDButtonSpriteId : looks->inLTE_HUDButtonSpriteId);
}

void EventTab::UpdateLTETimer() {
    if (!_lteService) return;
    const float seconds = _lteService->GetLTETimeInSeconds();
    const std::string time = CountdownText(seconds), left = seconds > 0 ? time : "";
    if (std::exchange(_shownTime, left) != left) {
        lteEventEndedTimerText->Set(left.empty() ? LocID("Event_TimeUp")
                                                 : LocStruct{LocID("Time_EndsIn_pzwrduy"), {left}});
        for (const Ref<UILocLabelTextMesh>& text : lteButtonTexts) text->Set(Caption(time));
    }

    const bool isOutside = !_activeCampaign->IsEvent();
    lteClaimButton->setActive(isOutside && _lteService->HasWonSomething());
    if (isOutside && IsReminderDue())
        lteNotificationIcon->ShowNotificationBadgeAsCTA();
    else
        lteNotificationIcon->Hide();
}

LocStruct EventTab::Caption(const std::string& time) const {
    if (_activeCampaign->IsEvent()) return LocID("HUD_LeaveEvent_eflgaba");
    switch (_lteService->LTEState()) {
        case LTEStates::Claim: return LocID(_lteService->HasWonSomething() ? "Claim_9fsbbmi" : "Pass_Over");
        case LTEStates::Preview: return LocID("Event_Preview_u9uhohw");
        case LTEStates::NoMoreEvents: return LocID();
        default: return {LocID("Amount_cub0rco"), {time}};
    }
}

bool EventTab::IsReminderDue() const {
    const LTEReminderSaveData& reminder = *_playerDataService->Section<LTEReminderSaveData>();
    return !reminder.LTEReminderDisabled && reminder.LTEReminderActiveFrom < _timeService->Now();
}
