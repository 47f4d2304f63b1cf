#pragma once
#include <memory>
#include <string_view>

class ICardInfo;
class PetOutfitsService;
struct PetOutfitInstance;
struct RewardData;

// Returns the multiplier for the reward of a flag. A card of the main campaign can increase currency and card rewards.
double FlagRewardMultiplier(const RewardData& reward, const ICardInfo& cards);
// Returns the reward with the current multiplier applied.
std::shared_ptr<const RewardData> ScaledFlagReward(std::shared_ptr<const RewardData> reward, const ICardInfo& cards);

// Returns the outfit to show for a card that unlocks outfits: the first locked outfit in their group, or the group's
// first outfit if all are unlocked. Returns null for other cards.
const PetOutfitInstance* NextOutfitOfCard(std::string_view cardId, PetOutfitsService& outfits);
