#pragma once
#include <memory>
#include <string_view>

class ICardInfo;
class PetOutfitsService;
struct PetOutfitInstance;
struct RewardData;

// These functions tell what the rewards for flags are worth to this player.

// Returns by how much the reward of a flag is multiplied. A card of the main campaign raises currencies and cards.
double FlagRewardMultiplier(const RewardData& reward, const ICardInfo& cards);
// Returns the reward as it would be paid now.
std::shared_ptr<const RewardData> ScaledFlagReward(std::shared_ptr<const RewardData> reward, const ICardInfo& cards);

// Returns an outfit to show for a card that unlocks outfits: the first locked outfit of their group, or the group's
// first if all are unlocked. Returns null for other cards.
const PetOutfitInstance* NextOutfitOfCard(std::string_view cardId, PetOutfitsService& outfits);
