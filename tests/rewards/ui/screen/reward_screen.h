#pragma once
#include "rewards/api/RewardScreenMessages.h"
#include "support/driver.h"

// One tap of a player who wants to get on: anywhere, or on "Collect" where a video is offered.
void tapRewardScreen(Driver& game);
// Taps until the screen has gone, as fast as a finger can.
void tapThroughRewards(Driver& game);

// Taps until a video is offered for a chest, and asks for it.
void tapForVideo(Driver& game);

// Results for the screen. Chests and cards are granted here, as their sources do before they show them.
std::shared_ptr<RewardResults> grantedChest(const ChestLoot& loot, ChestTypes type = ChestTypes::Golden);
std::shared_ptr<RewardResults> grantedCard(const std::string& id, int amount);
std::shared_ptr<RewardResults> chestResult(const ChestLoot& loot, ChestTypes type);
std::shared_ptr<RewardResults> gemsResult(double amount);
std::shared_ptr<RewardResults> workerResult(int levelIndex);
template <class Reward, class Results = RewardResults>
std::shared_ptr<Results> resultOf() {
    return MakeResults<Results>(std::make_shared<Reward>());
}
std::shared_ptr<RewardResults> resultOf(RewardTypes kind);  // for kinds whose classes nobody else sees
ChestLoot lootOf(const std::vector<std::pair<CurrencyTypes, double>>& currencies, const std::vector<CardCopies>& cards);
