#include <utility>

#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/text/NumberText.h"
#include "engine/scene/prefab.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/api/LeaderboardMessages.h"
#include "events/lte/LTECampaignSwitcher.h"
#include "events/lte/LTEEnding.h"
#include "events/lte/LTEReminderBadgeService.h"
#include "events/lte/LTERewardPayout.h"
#include "events/lte/LTEService.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"
#include "events/ui/lte/LTEPreview.h"
#include "events/ui/lte/LTETabs.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/input/InputService.h"
#include "ui/HUDTabScreen.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// The screen of the event tab. It shows one of four pages: the upcoming or running event, the event's results, the exit
// for a player who is inside the event, or a note that there are no more events.
class LTEScreen : public HUDTabScreen {
public:
    void OnInit() override;
    void OnLevelStarted() override;
    void OnEnter() override;
    void OnSeen() override;
    void OnExit() override { _isFollowing = false; }

    void UI_PreviewButton() {
        if (_lteService->CanPlay() && AcceptLeaving()) _campaignSwitcher->StartOrEnterLTE();
    }
    void UI_ExitEvent() {
        if (AcceptLeaving()) _campaignSwitcher->ExitLTE();
    }
    void UI_Stay() { publish(UIHUDEvent()); }
    void UI_FinishEvent() {
        if (!_isFollowing || !_lteService->IsLTEFinished()) return;
        _payout->EndEvent();
        OnSeen();  // the page now shows the next event, if there is one
    }
    void UI_MoreRewards() { publish(UIShowLTELeaderboardAndRewardsPopupEvent()); }
    void OpenEarlyEntryPopup() { publish(UIShowEarlyEntryLTEPopupEvent()); }

protected:
    void Update() override {
        if (_isFollowing && _lteService && ltePreview->running()) ltePreview->UpdateTimers();
    }

    Ref<SceneObject> exitLTEGroup, claimRewardsLTEGroup, noEventsAvailableGroup;
    Ref<LTEPreview> ltePreview;
    Ref<LTETabs> claimTabs;
    Ref<UILocLabelTextMesh> titleText, lteFlagRewardsClaimedText;
    Ref<AddressableImage> exitPicture;
    Ref<Panorama> land;
    Ref<Image> backgroundImage, gradientSky, gradientTop, gradientMid, gradientBot, gradientJoiner;

private:
    void UpdateStates();
    const LTESettings* ShownEvent() const;  // null while the player is inside an event, or if no event is available
    const UIScreensSettings& Looks() const;
    void SetLTEColors(const UIScreensSettings& looks);
    bool AcceptLeaving();

    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<LTEEnding> _ending;
    Inject<CampaignProgress> _campaignProgress;
    InjectFromLevel<LTEService> _lteService;
    InjectFromLevel<LTECampaignSwitcher> _campaignSwitcher;
    InjectFromLevel<LTEReminderBadgeService> _reminder;
    InjectFromLevel<LTERewardPayout> _payout;
    InjectFromLevel<LocalLeaderboardService> _leaderboard;
    bool _isFollowing = false;  // whether the screen is open and the game is not changing levels
    bool _enteredAlready = false;
    InputBlockerHolder _buttonBlock;  // released when the next level starts
};
}  // namespace

CONTENT(LTEScreen, BASE(HUDTabScreen), exitLTEGroup, claimRewardsLTEGroup, noEventsAvailableGroup, ltePreview,
        claimTabs, titleText, lteFlagRewardsClaimedText, exitPicture, land, backgroundImage, gradientSky, gradientTop,
        gradientMid, gradientBot, gradientJoiner, ACTION(UI_PreviewButton), ACTION(UI_ExitEvent), ACTION(UI_Stay),
        ACTION(UI_FinishEvent), ACTION(UI_MoreRewards), ACTION(OpenEarlyEntryPopup))

void LTEScreen::OnInit() {
    on([this](const LTEStateUpdatedEvent&) {
        if (!_isFollowing) return;
        // The player is inside an event that is over. Return to its level, where a popup takes them home.
        if (_campaignProgress->IsEventOver()) return UI_Stay();
        UpdateStates();
    });
}

void LTEScreen::OnLevelStarted() {
    if (!_lteService) return;
    land->setSprite(Looks().ScreenBackgroundGradientId);
    land->prefetch();
}

void LTEScreen::OnEnter() {
    _isFollowing = bool(_lteService);
    UpdateStates();
}

const LTESettings* LTEScreen::ShownEvent() const {
    return _activeCampaign->IsEvent() ? nullptr : _lteService->CurrentLTESettings();
}

const UIScreensSettings& LTEScreen::Looks() const {
    const LTESettings* event = ShownEvent();
    return _configService->GetDynamicConfigOrEmpty<UIScreensSettings>(event ? event->LTEID : "");
}

void LTEScreen::OnSeen() {
    if (_reminder) _reminder->NotePageSeen();
}

void LTEScreen::UpdateStates() {
    if (!_lteService) return;
    if (!std::exchange(_enteredAlready, true)) _leaderboard->Refresh();
    const LTESettings* event = _lteService->CurrentLTESettings();
    const bool isInside = _activeCampaign->IsEvent();
    const bool showsEvent = ShownEvent();
    const bool isOver = _lteService->LTEState() == LTEStates::Claim;
    const bool showsResults = showsEvent && isOver && _ending->PrepareResults();
    exitLTEGroup->setActive(isInside);
    noEventsAvailableGroup->setActive(!event && !isInside);
    claimRewardsLTEGroup->setActive(showsResults);
    ltePreview->object().setActive(showsEvent && !isOver);

    const UIScreensSettings& looks = Looks();
    SetLTEColors(looks);
    titleText->Set(event ? event->DisplayName : LocID("Tab_Event"));
    if (isInside) exitPicture->SetSprite(looks.previewSpriteId);
    if (!showsEvent) return;
    if (!isOver) return ltePreview->Show(*event);
    _isFollowing = _isFollowing && showsResults;  // if the results are not ready, the game is already changing levels
    if (!showsResults) return;
    claimTabs->UI_OpenLeaderboardTab();
    lteFlagRewardsClaimedText->Set(
        {LocID("Event_FlagsCollected"),
         {ToNormalSeparatorString(_lteService->Flags()), std::to_string(_lteService->GetTotalFlagInCampaign())}});
}

void LTEScreen::SetLTEColors(const UIScreensSettings& looks) {
    land->setSprite(looks.ScreenBackgroundGradientId);
    backgroundImage->setColor(looks.LTE_BackgroundColor);
    gradientSky->setColor(looks.LTE_GradientColor_Sky);
    gradientTop->setColor(looks.LTE_GradientColor_Top);
    gradientMid->setColor(looks.LTE_GradientColor_Mid);
    gradientBot->setColor(looks.LTE_GradientColor_Bot);
    gradientJoiner->setColor(looks.LTE_GradientColor_Joiner);
}

// Returns whether to act on a tap that leaves the level. Accepts only the first one, and then freezes the page.
bool LTEScreen::AcceptLeaving() {
    if (!_isFollowing || !InputService::CanTap(true)) return false;
    _isFollowing = false;
    _buttonBlock = InputBlockerHolder(*InputService::BlockButtonInputs);
    return true;
}
