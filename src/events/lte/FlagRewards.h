#pragma once
#include <memory>
#include <string_view>

class ICardInfo;
class PetOutfitsService;
struct PetOutfitInstance;
struct RewardData;

// Works out what the rewards for flags are worth for this player.

// Returns by how much the reward of a flag is multiplied. A card of the main campaign raises currencies and cards.
double FlagRewardMultiplier(const RewardData& reward, const ICardInfo& cards);
// Returns the reward as it would be paid now.
std::shared_ptr<const RewardData> ScaledFlagReward(std::shared_ptr<const RewardData> reward, const ICardInfo& cards);

// Returns an outfit to show for a card that brings one: the first locked outfit of that outfit's group, even if it
// needs another card, or the group's first when all are unlocked. Null for a card that brings no outfits.
const PetOutfitInstance* NextOutfitOfCard(std::string_view cardId, PetOutfitsService& outfits);
