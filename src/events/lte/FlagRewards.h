#pragma once
#include <memory>
#include <string_view>

class ICardInfo;
class PetOutfitsService;
struct PetOutfitInstance;
struct RewardData;

// What the rewards for flags come to for this player.

// A card of the main campaign raises the currencies and cards that flags pay.
double FlagRewardMultiplier(const RewardData& reward, const ICardInfo& cards);
// The reward as it would be paid now.
std::shared_ptr<const RewardData> ScaledFlagReward(std::shared_ptr<const RewardData> reward, const ICardInfo& cards);

// The outfit that more of a card would bring: the first locked one of its group, else the group's first. May be null.
const PetOutfitInstance* NextOutfitOfCard(std::string_view cardId, PetOutfitsService& outfits);
