#pragma once
#include <climits>
#include <memory>

#include "core/config/ElementId.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/EventTypes.h"
#include "core/types/Rarities.h"
#include "core/types/RewardTypes.h"

// Base class of all rewards. Each kind of reward is a subclass that holds plain data; its behaviour is in a RewardKind.
// IRewardGrantingService grants rewards. This file has the common kinds; others are declared with their feature.
//     std::make_shared<RewardCurrency>(CurrencyTypes::Gem, 5)
struct RewardData {
    static constexpr int MAXIMUM_DIFFERENCE = INT_MAX;

    virtual ~RewardData() = default;
    virtual RewardTypes RewardType() const = 0;
    // Returns the reward's analytics parameters: {"i1": {"id": …}}, or {} for a kind that reports nothing.
    virtual Json GetRewardAnalytics(int /*stageIndex*/) const { return Json::object(); }
    // Returns MAXIMUM_DIFFERENCE if the rewards are of different kinds, otherwise how much their values differ. Kinds
    // that do not override InternalComputeDifference return 0.
    int ComputeDifference(const RewardData& other) const;

protected:
    // The difference between two rewards of the same kind with different currencies or item variants.
    static constexpr int OTHER_VARIANT_DIFFERENCE = MAXIMUM_DIFFERENCE / 2;
    static int Distance(double a, double b);
    virtual int InternalComputeDifference(const RewardData& /*sameKind*/) const { return 0; }
};

template <RewardTypes Kind>
struct RewardOfKind : RewardData {
    static constexpr RewardTypes KIND = Kind;
    static constexpr const char* OWN_NAME = nullptr;  // null: the kind is named after its enum value
    RewardTypes RewardType() const final { return Kind; }
    FIELDS()
};

// A new kind of reward needs a value in RewardTypes only if other code refers to that value. Otherwise, just give it a
// name, which identifies it in content and saves:
//     struct RewardBalloons : NamedReward<"Balloons"> { int Count = 1; FIELDS(Count) };
struct RewardName {
    template <size_t N>
    consteval RewardName(const char (&text)[N]) {
        static_assert(N <= sizeof Text);
        for (size_t i = 0; i < N; ++i) Text[i] = text[i];
    }
    consteval RewardTypes Type() const {
        unsigned hash = 2166136261u;
        for (const char* sign = Text; *sign; ++sign) hash = (hash ^ unsigned(*sign)) * 16777619u;
        return RewardTypes(0x40000000 | (hash & 0x3fffffff));  // outside the range of the named enum values
    }
    char Text[40] = {};
};
template <RewardName Name>
struct NamedReward : RewardOfKind<Name.Type()> {
    static constexpr const char* OWN_NAME = Name.Text;
};

// Casts a reward to `T`. Returns null for null, and throws an Error if the reward is not a `T`.
[[noreturn]] void ThrowWrongRewardClass(const RewardData& reward, const char* wanted);
template <class T>
const T* RewardAs(const RewardData* reward) {
    const T* typed = dynamic_cast<const T*>(reward);
    if (reward && !typed) ThrowWrongRewardClass(*reward, typeName<T>());
    return typed;
}

// A reward in a content file. `RewardType` determines which fields `RewardData` has:
//     {"RewardType": "Chest", "RewardData": {"ChestType": "Golden", "Amount": 2}}
struct RewardHolder {
    RewardHolder() = default;
    explicit RewardHolder(std::shared_ptr<const struct RewardData> reward)
        : RewardType(reward->RewardType()), RewardData(std::move(reward)) {}

    RewardTypes RewardType{};
    std::shared_ptr<const struct RewardData> RewardData;  // may be null

    template <class T>
    const T* GetRewardType() const {
        return RewardAs<T>(RewardData.get());
    }
};
JSON_CONVERTER(RewardHolder)

// An amount that scales with the stage: a cubic polynomial, rounded down to a multiple of `Rounded`, but at least
// `Minimum`.
struct RewardStageScaling {
    float Base = 0, LinearIncrease = 0, Coefficient2 = 0, Coefficient3 = 0;
    float Minimum = 1, Rounded = 1;
    FIELDS(Base, LinearIncrease, Coefficient2, Coefficient3, Minimum, Rounded)

    double GetScaling(int stageIndex) const;
};

// A random amount between a minimum and a maximum, which both scale with the stage.
struct RewardAmountRange {
    RewardStageScaling MinRewardStageScaling, MaxRewardStageScaling;
    double GetMilestoneRewardAmount(int stageIndex) const;  // picks a random whole number, at least 1
};

struct RewardCurrency : RewardOfKind<RewardTypes::DirectCurrency> {
    explicit RewardCurrency(CurrencyTypes type = {}, double amount = 0) : CurrencyType(type), Amount(amount) {}
    CurrencyTypes CurrencyType;
    double Amount;
    FIELDS(CurrencyType, Amount)
    Json GetRewardAnalytics(int stageIndex) const override;
};
// Gold worth `SecondsOfIncome` seconds of the level's income.
struct RewardCurrencyInSeconds : RewardOfKind<RewardTypes::CurrencyInSeconds> {
    explicit RewardCurrencyInSeconds(double seconds = 0) : SecondsOfIncome(seconds) {}
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double SecondsOfIncome;
    FIELDS(CurrencyType, SecondsOfIncome)
    Json GetRewardAnalytics(int stageIndex) const override;

protected:
    int InternalComputeDifference(const RewardData& sameKind) const override;
};
struct RewardCurrencyWithStageScaling : RewardOfKind<RewardTypes::CurrencyRewardWithStageScaling>, RewardAmountRange {
    CurrencyTypes CurrencyType{};
    FIELDS(CurrencyType, MinRewardStageScaling, MaxRewardStageScaling)
    Json GetRewardAnalytics(int stageIndex) const override;
};

struct RewardChest : RewardOfKind<RewardTypes::Chest> {
    explicit RewardChest(ChestTypes type = {}, int amount = 1) : ChestType(type), Amount(amount) {}
    ChestTypes ChestType;
    int Amount;
    FIELDS(ChestType, Amount)
    Json GetRewardAnalytics(int stageIndex) const override;
    // Returns the parameters for opening one of these chests at the player's current progress.
    struct ChestParameters ToOpen(bool forceMainGame = false) const;
};
struct RewardCard : RewardOfKind<RewardTypes::Card> {  // copies of one random card of the given rarity
    explicit RewardCard(CardRarityTypes rarity = {}, int amount = 0) : CardType(rarity), CardAmount(amount) {}
    CardRarityTypes CardType;
    int CardAmount;
    FIELDS(CardType, CardAmount)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardSpecificCard : RewardOfKind<RewardTypes::SpecificCard> {
    explicit RewardSpecificCard(std::string id = "", int amount = 0) : CardID(std::move(id)), CardAmount(amount) {}
    std::string CardID;
    int CardAmount;
    FIELDS(CardID, CardAmount)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardCardWithStageScaling : RewardOfKind<RewardTypes::CardRewardWithStageScaling>, RewardAmountRange {
    enum CardRarityTypes CardRarityTypes {};
    FIELDS(CardRarityTypes, MinRewardStageScaling, MaxRewardStageScaling)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardConsumable : RewardOfKind<RewardTypes::Consumable> {
    explicit RewardConsumable(ElementId variantId = {}, int count = 1) : VariantId(variantId), Count(count) {}
    ElementId VariantId;
    int Count;
    FIELDS(VariantId, Count)
    Json GetRewardAnalytics(int stageIndex) const override;

protected:
    int InternalComputeDifference(const RewardData& sameKind) const override;
};
struct RewardTimeSkip : RewardOfKind<RewardTypes::TimeSkip> {  // obsolete item of the old store; cannot be granted
    float TimeToSkipInMin = 0;
    FIELDS(TimeToSkipInMin)
    Json GetRewardAnalytics(int stageIndex) const override;
};

struct RewardWorker : RewardOfKind<RewardTypes::Worker> {
    explicit RewardWorker(int modifier = -1) : WorkerModifier(modifier) {}
    int WorkerModifier;           // level offset from newly bought workers; may be negative
    bool UseCatchupRule = false;  // may match the level of a worker that has fallen behind, so that the two can merge
    FIELDS(WorkerModifier, UseCatchupRule)
    Json GetRewardAnalytics(int stageIndex) const override;

protected:
    int InternalComputeDifference(const RewardData& sameKind) const override;
};

// A step of the reward screen that shows a card being unlocked. It grants nothing.
struct RewardCardUnlocking : RewardOfKind<RewardTypes::CardUnlocking> {};

// Creates a reward of this kind with default values. Returns null if no RewardKind is registered for it.
std::shared_ptr<RewardData> MakeReward(RewardTypes kind);
