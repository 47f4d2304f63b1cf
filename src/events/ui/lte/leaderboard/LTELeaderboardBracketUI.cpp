#include "events/ui/lte/leaderboard/LTELeaderboardBracketUI.h"

#include <cmath>

#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/text/TypeLocIds.h"
#include "engine/canvas/button.h"
#include "engine/scene/prefab.h"
#include "events/api/LeaderboardReward.h"
#include "events/lte/leaderboard/LocalLeaderboardSettings.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/ui/RewardLook.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UISettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(LTELeaderboardPlayerBracketUI, extraRewardIcon, extraRewardLabel, rewardInfoIcon, infoButton,
        ACTION(UI_InfoButtonPressed))
CONTENT(LTELeaderboardBracketUI, background, trophyIconAddressable, bracketLabel, rewardOneInlineLabel,
        ownedTrophiesLabel, playerCurrentPositionLabel, playerPlacementDescriptionLabel, currentPositionGroup,
        rewardTwo)

void LTELeaderboardPlayerBracketUI::Setup(const RewardLeaderboard& prize) {
    _reward = prize.SecondRewardData.RewardData;
    extraRewardIcon->SetSprite(LookOf(*_reward).Icon);
    extraRewardLabel->Set(CaptionOf(*_reward, ConfigService::DEFAULT_ID));
    rewardInfoIcon->setActive(CanExplain(*_reward));
    infoButton->setInteractable(CanExplain(*_reward));
}

void LTELeaderboardPlayerBracketUI::UI_InfoButtonPressed() {
    if (_reward) ExplainReward(*_reward, {.IsForMainGame = true, .Source = "Leaderboard"});
}

int LTELeaderboardBracketUI::GetBracketPosition(LeaderboardBracketTypes bracket) {
    return bracket <= LeaderboardBracketTypes::Place11To25 ? int(bracket) - int(LeaderboardBracketTypes::First) : -1;
}

std::string LTELeaderboardBracketUI::WithIcon(CurrencyTypes currency, double amount) const {
    const auto& looks = _configService->GetDynamicConfigOrEmpty<UICurrencySettings>(ConfigService::DEFAULT_ID);
    return SpriteAssetTypes::GetAtlasSprite(looks.GetCurrency(currency).CurrencyTextAtlasName) + " " +
           ToNormalSeparatorString(amount);
}

void LTELeaderboardBracketUI::Setup(const RewardLeaderboard& prize, const BracketPlayerPosition* player, bool isFinal) {
    const auto& looks = _configService->GetGlobalConfig<UISettings>();
    background->setColor(player ? looks.LeaderboardAndRewards_Player_PositionColor
                                : looks.LeaderboardAndRewards_PositionColor);
    const int medal = GetBracketPosition(prize.BracketType);
    trophyIconAddressable->object().setActive(medal >= 0);
    if (medal >= 0) trophyIconAddressable->SetSprite(looks.GetLeaderboardIcon(medal));
    bracketLabel->Set(GetBracketLocID(prize.BracketType));
    rewardOneInlineLabel->SetTextDirectly(
        WithIcon(CurrencyTypes::Elixir, prize.FirstRewardData.GetRewardType<RewardCurrency>()->Amount));
    rewardTwo->Setup(prize);

    currentPositionGroup->setActive(player);
    const bool canRise = player && !isFinal && player->bracketType != LeaderboardBracketTypes::First;
    playerPlacementDescriptionLabel->object().setActive(canRise);
    if (player) ShowPlayer(*player, isFinal);
}

void LTELeaderboardBracketUI::ShowPlayer(const BracketPlayerPosition& player, bool isFinal) {
    ownedTrophiesLabel->SetTextDirectly(WithIcon(CurrencyTypes::Trophy, player.currentPlayerScore));
    playerCurrentPositionLabel->Set(
        {LocID(isFinal ? "Event_FinalPlace" : "Event_CurrentPlace"), {std::to_string(player.position)}});
    const LeaderboardBracketTypes above = LocalLeaderboardProfileSettings::GetBracketAbove(player.bracketType);
    playerPlacementDescriptionLabel->Set(
        {LocID("Event_NextBracket"),
         {ToNormalSeparatorString(std::ceil(player.scoreToNextBracket)), GetBracketLocID(above)}});
}
