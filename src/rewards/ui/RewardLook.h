#pragma once
#include "localisation/LocStruct.h"
#include "ui/widgets/tiles/RewardTile.h"

struct RewardData;
struct RewardResults;

// How any reward is shown and explained. Its kind decides (RewardKind.h), so tiles and screens need no cases. A
// campaign that is not named is the one being played.

// Its icon and amount. Before it is given, what is not yet certain is shown as it was promised: "10m" of income, "4-8",
// a card of a rarity.
RewardLook LookOf(const RewardData& reward, std::string_view campaign = "");
RewardLook LookOf(const RewardResults& results);  // what it came to
// The same with as many items as the player's test group will really get: offers, races and the pass are paid so.
RewardLook ScaledLookOf(const RewardData& reward, std::string_view campaign = "");

LocID TitleOf(const RewardData& reward, std::string_view campaign = "");        // "Elixir", "Golden Chest"
LocStruct CaptionOf(const RewardData& reward, std::string_view campaign = "");  // "1,200 Elixir", "Golden Chest"

// Where somebody wants to know more of a reward.
struct RewardAsker {
    bool IsForMainGame = false;  // it is paid there, also while an event is played
    std::string Source;          // for analytics
    std::string CampaignId() const;
};
bool CanExplain(const RewardData& reward);  // whether a popup does
void ExplainReward(const RewardData& reward, const RewardAsker& asker = {});
