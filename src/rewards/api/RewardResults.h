#pragma once
#include "engine/math/math.h"
#include "rewards/api/ChestRewardContents.h"
#include "rewards/api/RewardData.h"
#include "rewards/api/RewardResultsList.h"

// The outcome of a reward, such as the card that was picked at random. It is used both to grant the reward and to show
// it. Results are held by shared_ptr, because popups keep them and pass them back later.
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

// These results are for currencies, which fly to the currency bar.

struct EarnedCurrency {
    CurrencyTypes Type{};
    double Amount = 0;
};
struct FlyingCurrencyResults : RewardResults {
    bool UseScreenSpace = false;  // if false, Pos is in world space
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

// These results are for chests, cards and items. Chest contents and random cards are only rolled when PublishReward
// grants them.

struct ChestRewardResults : RewardResults, ChestLoot {
    ChestTypes ChestType{};
    // Creates the results that show these contents on the reward screen.
    static std::shared_ptr<ChestRewardResults> Of(const ChestRewardContents& granted);
};
struct CardRewardResults : RewardResults {
    int CardAmount = 0;
    std::string CardID;  // empty until the reward is granted, or if no card was available
};
struct ConsumableRewardResults : RewardResults {
    std::vector<ElementId> VariantIds;
    std::vector<int> Quantities;
};

// Many rewards that are shown together on one board, instead of one by one.
struct RewardHaul : NamedReward<"Haul"> {};
struct HaulResults : RewardResults {
    RewardResultsList All;
    // Merges the results into one haul if there are too many to show one by one.
    static RewardResultsList CombineMany(RewardResultsList results);
};

struct WorkerRewardResults : RewardResults {
    int WorkerID = 0;
    GridVector SpawnPos;
    int WorkerLevelIndex = 0;
    Json GetRewardAnalytics(int stageIndex) const override;
};

// Tells the reward screen which card to show being unlocked.
struct CardUnlockingRewardResults : RewardResults {
    bool ShowLevelUnlocked = false;
    int levelUnlocked = 0;
    std::string CardID;
    FIELDS(ShowLevelUnlocked, levelUnlocked, CardID)
    static std::shared_ptr<CardUnlockingRewardResults> Of(std::string cardID);
};
