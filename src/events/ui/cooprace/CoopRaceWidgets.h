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

// Returns the icon and the amount text of a group reward: "+120" for a currency, no text for a single chest.
RewardLook LookOfGroupReward(const RewardData& promised);
RewardLook LookOfGroupReward(const RewardResults& paid);

// A group reward above the progress bar in the race's popup (widget events/cooprace/Goal).
class CoopRaceGroupProgressReward : public Component {
public:
    void Init(const CoOpetitionRaceGroupReward& goal);
    void UpdateData(int groupPoints);  // plays an effect when the points reach the goal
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
    // `rankPlacement` counts from 0. `reward` is a chest, or null. Without `pointsNeededForNextPlacement`, the row does
    // not mention the next place.
    void Init(const RankedRacer& racer, int rankPlacement, std::shared_ptr<const RewardData> reward,
              std::optional<int> pointsNeededForNextPlacement, const std::string& leaderboardIcon);
    void UI_ShowRewardInfo();

protected:
    Ref<UILocLabelTextMesh> scoreLabel, positionLabel, rewardLabel, playerPlacementDescriptionLabel;
    Ref<SceneObject> rewardGroup, placementDiscriptionGroup, claimableRewardPFX;
    Ref<AddressableImage> addressableImage, leaderboardImage, faceImage;
    std::vector<Ref<SceneObject>> isPlayerGroup, notPlayerGroup;
    // The backgrounds for other players' rows, by place. The last one is used for all lower places.
    std::vector<Ref<SceneObject>> allLeaderboardPositionSwitches;
    std::vector<std::string> faces;  // the portraits of the computer-controlled players, by roster index

private:
    std::shared_ptr<const RewardData> _reward;
};
