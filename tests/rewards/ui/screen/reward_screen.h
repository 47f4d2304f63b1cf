#pragma once
#include "rewards/api/RewardScreenMessages.h"
#include "support/driver.h"

// Taps once to continue: on "Collect" if the screen offers a video, otherwise in the middle of the screen.
void tapRewardScreen(Driver& game);
// Taps as fast as possible until the reward screen has closed.
void tapThroughRewards(Driver& game);

// Taps until the screen offers a video that doubles the chest, and starts the video.
void tapForVideo(Driver& game);

// These functions create results for the reward screen. grantedChest() and grantedCard() also grant the rewards, as the
// game does before it opens the screen.

std::shared_ptr<RewardResults> grantedChest(const ChestLoot& loot, ChestTypes type = ChestTypes::Golden);
std::shared_ptr<RewardResults> grantedCard(const std::string& id, int amount);
std::shared_ptr<RewardResults> chestResult(const ChestLoot& loot, ChestTypes type);
std::shared_ptr<RewardResults> gemsResult(double amount);
std::shared_ptr<RewardResults> workerResult(int levelIndex);
template <class Reward, class Results = RewardResults>
std::shared_ptr<Results> resultOf() {
    return MakeResults<Results>(std::make_shared<Reward>());
}
// This overload also covers reward types whose class is private to a .cpp file.
std::shared_ptr<RewardResults> resultOf(RewardTypes kind);
ChestLoot lootOf(const std::vector<std::pair<CurrencyTypes, double>>& currencies, const std::vector<CardCopies>& cards);
