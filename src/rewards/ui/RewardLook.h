#pragma once
#include "localisation/LocStruct.h"
#include "ui/widgets/tiles/RewardTile.h"

struct RewardData;
struct RewardResults;

// These functions describe a reward for display. Each kind of reward defines its own icon and texts (see RewardKind.h),
// so tiles and screens need no special cases. An empty campaign means the current one.

// Returns the icon and amount of a reward before it is granted. An amount that is only decided when the reward is
// granted may be shown as a range, such as "4-8".
RewardLook LookOf(const RewardData& reward, std::string_view campaign = "");
RewardLook LookOf(const RewardResults& results);  // the reward as it was granted
// Like LookOf, but with the number of items scaled for the player's test group. Use this where the granted items are
// scaled too, such as in offers, races and the battle pass.
RewardLook ScaledLookOf(const RewardData& reward, std::string_view campaign = "");

LocID TitleOf(const RewardData& reward, std::string_view campaign = "");        // "Elixir", "Golden Chest"
LocStruct CaptionOf(const RewardData& reward, std::string_view campaign = "");  // "1,200 Elixir", "Golden Chest"

// The context in which the player asks for an explanation of a reward.
struct RewardExplanationRequest {
    bool IsForMainGame = false;  // the reward goes to the main campaign, even during an event
    std::string Source;          // for analytics
    std::string CampaignId() const;
};
bool CanExplain(const RewardData& reward);  // returns whether there is a popup that explains the reward
void ExplainReward(const RewardData& reward, const RewardExplanationRequest& request = {});
