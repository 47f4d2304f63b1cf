#pragma once
#include <memory>

#include "core/types/CurrencyTypes.h"
#include "core/types/EventTypes.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class AddressableImage;
class Button;
class ConfigService;
class Image;
class UILocLabelTextMesh;
struct BracketPlayerPosition;
struct RewardData;
struct RewardLeaderboard;

// The second prize of a leaderboard bracket (widget events/lte/SecondPrize). A tap explains the prize.
class LTELeaderboardPlayerBracketUI : public Component {
public:
    void Setup(const RewardLeaderboard& prize);
    void UI_InfoButtonPressed();

protected:
    Ref<AddressableImage> extraRewardIcon;
    Ref<UILocLabelTextMesh> extraRewardLabel;
    Ref<SceneObject> rewardInfoIcon;
    Ref<Button> infoButton;

private:
    std::shared_ptr<const RewardData> _reward;
};

// A leaderboard bracket (one or more places) with its prizes (widget events/lte/Bracket). The player's own bracket also
// shows their place, and how many trophies they need for the next bracket.
class LTELeaderboardBracketUI : public Component {
public:
    // `player` is null unless the player is in this bracket.
    void Setup(const RewardLeaderboard& prize, const BracketPlayerPosition* player, bool isFinal);
    // Returns the index of the bracket's medal, or -1 if it has none.
    static int GetBracketPosition(LeaderboardBracketTypes bracket);

protected:
    Ref<Image> background;
    Ref<AddressableImage> trophyIconAddressable;
    Ref<UILocLabelTextMesh> bracketLabel, rewardOneInlineLabel, ownedTrophiesLabel, playerCurrentPositionLabel,
        playerPlacementDescriptionLabel;
    Ref<SceneObject> currentPositionGroup;
    Ref<LTELeaderboardPlayerBracketUI> rewardTwo;

private:
    void ShowPlayer(const BracketPlayerPosition& player, bool isFinal);
    std::string WithIcon(CurrencyTypes currency, double amount) const;

    Inject<ConfigService> _configService;
};
