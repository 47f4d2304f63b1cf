#pragma once
#include <memory>
#include <optional>
#include <string_view>

class ICardInfo;
class MetaWumbleInstance;
class PetOutfitsService;
struct LTESettings;
struct PetOutfitInstance;
struct RewardData;

// What the rewards for flags come to for this player.

// A card of the main campaign raises the currencies and cards that flags pay.
double FlagRewardMultiplier(const RewardData& reward, const ICardInfo& cards);
// The reward as it would be paid now.
std::shared_ptr<const RewardData> ScaledFlagReward(std::shared_ptr<const RewardData> reward, const ICardInfo& cards);

// The outfit that more of a card would bring: the first locked one of its group, else the group's first. May be null.
const PetOutfitInstance* NextOutfitOfCard(std::string_view cardId, PetOutfitsService& outfits);
// The flag at which an event's copies make a Wumble active; none for one that is.
std::optional<int> FlagThatWakes(const MetaWumbleInstance& wumble, const LTESettings& event, int flagsAlreadyCollected);
