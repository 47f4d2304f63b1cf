#pragma once
#include "engine/math/math.h"
#include "rewards/api/ChestRewardContents.h"
#include "rewards/api/RewardData.h"
#include "rewards/api/RewardResultsList.h"

// Holds what a reward gives, such as the card that was drawn, and what the screens show of it. Results are shared,
// because popups keep them and hand them back.
struct RewardResults {
    virtual ~RewardResults() = default;
    std::shared_ptr<const RewardData> RewardGiven;

    virtual Json GetRewardAnalytics(int stageIndex) const;
    template <class T>
    const T* GetRewardType() const {
        return RewardAs<T>(RewardGiven.get());
    }
};

template <class Results>
std::shared_ptr<Results> MakeResults(std::shared_ptr<const RewardData> reward) {
    auto results = std::make_shared<Results>();
    results->RewardGiven = std::move(reward);
    return results;
}

// Currencies, which fly to the bar.

struct EarnedCurrency {
    CurrencyTypes Type{};
    double Amount = 0;
};
struct FlyingCurrencyResults : RewardResults {
    bool UseScreenSpace = false;  // if false, Pos is in the world
    Vec3 Pos;                     // where the currency flies from
};
struct CurrencyRewardResults : FlyingCurrencyResults {
    double Amount = 0;
};
struct CurrencyRewardInSecondsResults : FlyingCurrencyResults {
    double GoldEarned = 0;
};
struct CurrencyRewardWithStageScalingResults : FlyingCurrencyResults {
    double CurrencyEarned = 0;
};

// Chests, cards and items. The contents of chests and random cards are drawn when the results are published.

struct ChestRewardResults : RewardResults, ChestLoot {
    ChestTypes ChestType{};
    static std::shared_ptr<ChestRewardResults> Of(const ChestRewardContents& granted);  // for the reward screen
};
struct CardRewardResults : RewardResults {
    int CardAmount = 0;
    std::string CardID;  // empty when no card was drawn
};
struct ConsumableRewardResults : RewardResults {
    std::vector<ElementId> VariantIds;
    std::vector<int> Quantities;
};

// Many rewards that are shown together: a single board presents their sum.
struct RewardHaul : NamedReward<"Haul"> {};
struct HaulResults : RewardResults {
    RewardResultsList All;
    static RewardResultsList CombineMany(RewardResultsList results);  // into one haul; returns a few unchanged
};

// Workers.

struct WorkerRewardResults : RewardResults {
    int WorkerID = 0;
    GridVector SpawnPos;
    int WorkerLevelIndex = 0;
    Json GetRewardAnalytics(int stageIndex) const override;
};

// Tells the reward screen which card's lock breaks.
struct CardUnlockingRewardResults : RewardResults {
    bool ShowLevelUnlocked = false;
    int levelUnlocked = 0;
    std::string CardID;
    FIELDS(ShowLevelUnlocked, levelUnlocked, CardID)
    static std::shared_ptr<CardUnlockingRewardResults> Of(std::string cardID);
};
