#include "events/ui/lte/LTETabs.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/util/EnumValues.h"
#include "engine/canvas/button.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "events/lte/LTEService.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"
#include "events/ui/lte/leaderboard/LTELeaderboardBracketUI.h"
#include "events/ui/lte/rewards/LTEScrollingRewardsManager.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/api/PopupMessages.h"
#include "ui/lists/PooledItems.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UIScreensSettings.h"

CONTENT(LTETabs, leaderboardTabBtn, rewardsTabBtn, flagTitleText, titleText, bannerImage, rewardsTab, leaderboardTab,
        leaderboardBrackets, ACTION(UI_OpenLeaderboardTab), ACTION(UI_OpenRewardsTab), ACTION(UI_ShowInfoGraph))

void LTETabs::Select(bool isLeaderboard) {
    _isLeaderboardTabSelected = isLeaderboard;
    leaderboardTabBtn->setInteractable(!isLeaderboard);
    rewardsTabBtn->setInteractable(isLeaderboard);
    leaderboardTab->object().setActive(isLeaderboard);
    rewardsTab->object().setActive(!isLeaderboard);

    const std::string id = _lteService->GetActiveLTECalendar().LTEID;
    const auto& looks = _configService->GetDynamicConfigOrEmpty<UIScreensSettings>(id);
    const auto& currencies = _configService->GetDynamicConfigOrEmpty<UICurrencySettings>(id);
    const auto icon = [&](CurrencyTypes currency) { return currencies.GetCurrency(currency).CurrencyTextAtlasName; };
    flagTitleText->Set({LocID("Event_Flags"), {icon(CurrencyTypes::Flag)}});
    if (isLeaderboard) {
        titleText->Set({LocID("Event_PlaceRewards"), {icon(CurrencyTypes::Trophy)}});
        titleText->TextMesh().setMaterial(looks.LeaderboardRewardTextMaterial);
        bannerImage->setColor(looks.LeaderboardRewardBannerColor);
    } else {
        const bool areSomeToCome = _lteService->Flags() > _lteService->GetFlagAlreadyCollected();
        titleText->Set(areSomeToCome ? LocStruct(LocID("Event_WaitsAtHome"))
                                     : LocStruct(LocID("Event_FlagRewards"), {icon(CurrencyTypes::Flag)}));
        titleText->TextMesh().setMaterial(looks.LeaderboardFlagRewardTextMaterial);
        bannerImage->setColor(looks.LeaderboardFlagRewardBannerColor);
    }
}

void LTETabs::UI_OpenRewardsTab() {
    if (!_lteService) return;
    Select(false);
    rewardsTab->UpdateAllRewards();
}

// Opens the leaderboard tab, scrolled to the player's row.
void LTETabs::UI_OpenLeaderboardTab() {
    if (!_lteService) return;
    Select(true);
    const int playersRow = FillBrackets();
    leaderboardTab->content().layOut();
    leaderboardTab->setVelocity({});
    leaderboardTab->setVerticalPosition(1 - float(playersRow) / float(std::max(leaderboardBrackets->Count() - 1, 1)));
}

// Fills the leaderboard. Returns the index of the player's row, or 0 if the player has none.
int LTETabs::FillBrackets() {
    leaderboardBrackets->Clear();
    const LocalLeaderboardSettings* settings = _leaderboardService->Settings();
    if (!settings) return 0;
    std::optional<BracketPlayerPosition> place;
    // Recalculate the place. After the event, it determines the prize.
    if (_lteService->Trophies() > 0) place = _leaderboardService->Refresh();
    int playersRow = 0;
    for (const LeaderboardBracketTypes bracket : enumValues<LeaderboardBracketTypes>()) {
        if (bracket == LeaderboardBracketTypes::CantClassify) continue;
        const bool isPlayer = place && place->bracketType == bracket;
        if (isPlayer) playersRow = leaderboardBrackets->Count();
        leaderboardBrackets->Add<LTELeaderboardBracketUI>().Setup(
            settings->GetBracketPrize(bracket), isPlayer ? &*place : nullptr, _lteService->IsLTEFinished());
    }
    return playersRow;
}

void LTETabs::UI_ShowInfoGraph() {
    publish(UIShowInfoPopupEvent{.ShowFlagInfoGraph = !_isLeaderboardTabSelected,
                                 .ShowTrophyInfoGraph = _isLeaderboardTabSelected});
}
