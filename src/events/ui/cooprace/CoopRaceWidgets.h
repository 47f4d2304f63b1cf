#pragma once
#include <memory>
#include <optional>

#include "engine/scene/scene.h"

class AddressableImage;
class Button;
class ParticleSystem;
class UILocLabelTextMesh;
struct CoOpetitionRaceGroupReward;
struct RankedRacer;
struct RewardData;
struct RewardLook;
struct RewardResults;

// Returns how the race shows a group reward: "+120" for a currency, and no count below a single chest.
RewardLook LookOfGroupReward(const RewardData& promised);
RewardLook LookOfGroupReward(const RewardResults& paid);

// A group reward above the bar of the race's popup (widget events/cooprace/Goal).
class CoopRaceGroupProgressReward : public Component {
public:
    void Init(const CoOpetitionRaceGroupReward& goal);
    void UpdateData(int groupPoints);  // celebrates when the points reach the goal
    void UI_ShowRewardPopup();

protected:
    Ref<class RewardTile> reward;
    Ref<UILocLabelTextMesh> requiredJubbleAmount;
    Ref<SceneObject> tick, claimablePFX, infoButton;
    Ref<Button> button;

private:
    std::shared_ptr<const RewardData> _reward;
    int _requirement = 0;
    bool _triggeredAvailableEvent = false;
};

// One racer on the leaderboard (widget events/cooprace/Racer).
class CoopRaceLeaderboardBracketUI : public Component {
public:
    // Places count from 0. The reward is a chest, or null. Without `pointsNeededForNextPlacement` the row does not
    // mention the next place.
    void Init(const RankedRacer& racer, int rankPlacement, std::shared_ptr<const RewardData> reward,
              std::optional<int> pointsNeededForNextPlacement, const std::string& leaderboardIcon);
    void UI_ShowRewardInfo();

protected:
    Ref<UILocLabelTextMesh> scoreLabel, positionLabel, rewardLabel, playerPlacementDescriptionLabel;
    Ref<SceneObject> rewardGroup, placementDiscriptionGroup, claimableRewardPFX;
    Ref<AddressableImage> addressableImage, leaderboardImage, faceImage;
    std::vector<Ref<SceneObject>> isPlayerGroup, notPlayerGroup;
    // The backgrounds of rows that are not the player's: one for each place, and the last for all lower places.
    std::vector<Ref<SceneObject>> allLeaderboardPositionSwitches;
    std::vector<std::string> faces;  // the faces of the computed players, in the order of their roster

private:
    std::shared_ptr<const RewardData> _reward;
};
