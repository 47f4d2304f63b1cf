#pragma once
#include "localisation/LocStruct.h"
#include "ui/widgets/tiles/RewardTile.h"

struct RewardData;
struct RewardResults;

// How any reward is shown and explained. The kind of the reward decides (RewardKind.h), so tiles and screens need no
// cases. An empty campaign means the one being played.

// Returns the icon and amount of a reward as it was promised. If the amount is decided only when the reward is given, a
// range such as "4-8" can stand for it.
RewardLook LookOf(const RewardData& reward, std::string_view campaign = "");
RewardLook LookOf(const RewardResults& results);  // the reward as it was given
// Like LookOf, but with as many items as the player's test group will really get from offers, races and the pass.
RewardLook ScaledLookOf(const RewardData& reward, std::string_view campaign = "");

LocID TitleOf(const RewardData& reward, std::string_view campaign = "");        // "Elixir", "Golden Chest"
LocStruct CaptionOf(const RewardData& reward, std::string_view campaign = "");  // "1,200 Elixir", "Golden Chest"

// Says from where the player asks for an explanation of a reward.
struct RewardExplanationRequest {
    bool IsForMainGame = false;  // the main campaign gets the reward, even during an event
    std::string Source;          // for analytics
    std::string CampaignId() const;
};
bool CanExplain(const RewardData& reward);  // whether a popup can explain the reward
void ExplainReward(const RewardData& reward, const RewardExplanationRequest& request = {});
