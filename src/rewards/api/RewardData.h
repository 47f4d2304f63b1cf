#pragma once
#include <climits>
#include <memory>

#include "core/config/ElementId.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/EventTypes.h"
#include "core/types/Rarities.h"
#include "core/types/RewardTypes.h"

// Something that the player can be given: plain data, with a class for each kind. IRewardGrantingService gives it; the
// behaviour of a kind is in its RewardKind. This file has the kinds that every module may name.
//     std::make_shared<RewardCurrency>(CurrencyTypes::Gem, 5)
struct RewardData {
    static constexpr int MAXIMUM_DIFFERENCE = INT_MAX;

    virtual ~RewardData() = default;
    virtual RewardTypes RewardType() const = 0;
    // Returns what analytics are told of the reward: {"i1": {"id": …}}, or {} for a kind that reports nothing.
    virtual Json GetRewardAnalytics(int /*stageIndex*/) const { return Json::object(); }
    // Returns how different two rewards are, and 0 for equal rewards.
    int ComputeDifference(const RewardData& other) const;

protected:
    // The difference between two rewards of the same kind with different currencies or variants: half as much as
    // between two kinds.
    static constexpr int OTHER_VARIANT_DIFFERENCE = MAXIMUM_DIFFERENCE / 2;
    static int Distance(double a, double b);
    virtual int InternalComputeDifference(const RewardData& /*sameKind*/) const { return 0; }
};

template <RewardTypes Kind>
struct RewardOfKind : RewardData {
    static constexpr RewardTypes KIND = Kind;
    static constexpr const char* OWN_NAME = nullptr;  // the enumeration has the name
    RewardTypes RewardType() const final { return Kind; }
    FIELDS()
};

// A kind of reward needs a value in the enumeration only if other code asks for that value. Any other kind has just a
// name, by which content and saves know it:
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
        return RewardTypes(0x40000000 | (hash & 0x3fffffff));  // a value beyond those that the enumeration names
    }
    char Text[40] = {};
};
template <RewardName Name>
struct NamedReward : RewardOfKind<Name.Type()> {
    static constexpr const char* OWN_NAME = Name.Text;
};

// Casts a reward to the class `T`. Null stays null; a reward of another kind throws an Error.
[[noreturn]] void ThrowWrongRewardClass(const RewardData& reward, const char* wanted);
template <class T>
const T* RewardAs(const RewardData* reward) {
    const T* typed = dynamic_cast<const T*>(reward);
    if (reward && !typed) ThrowWrongRewardClass(*reward, typeName<T>());
    return typed;
}

// A reward as content files hold it. Its kind says which fields it has:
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

// An amount that grows with the stage: a cubic curve, in steps of `Rounded` and never below `Minimum`.
struct RewardStageScaling {
    float Base = 0, LinearIncrease = 0, Coefficient2 = 0, Coefficient3 = 0;
    float Minimum = 1, Rounded = 1;
    FIELDS(Base, LinearIncrease, Coefficient2, Coefficient3, Minimum, Rounded)

    double GetScaling(int stageIndex) const;
};

// An amount that is drawn at random between the values of two curves.
struct RewardAmountRange {
    RewardStageScaling MinRewardStageScaling, MaxRewardStageScaling;
    double GetMilestoneRewardAmount(int stageIndex) const;  // returns a whole number, at least 1
};

// Currencies.

struct RewardCurrency : RewardOfKind<RewardTypes::DirectCurrency> {
    explicit RewardCurrency(CurrencyTypes type = {}, double amount = 0) : CurrencyType(type), Amount(amount) {}
    CurrencyTypes CurrencyType;
    double Amount;
    FIELDS(CurrencyType, Amount)
    Json GetRewardAnalytics(int stageIndex) const override;
};
// As much currency as the level earns in `SecondsOfIncome`.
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

// Chests, cards and items.

struct RewardChest : RewardOfKind<RewardTypes::Chest> {
    explicit RewardChest(ChestTypes type = {}, int amount = 1) : ChestType(type), Amount(amount) {}
    ChestTypes ChestType;
    int Amount;
    FIELDS(ChestType, Amount)
    Json GetRewardAnalytics(int stageIndex) const override;
    // Returns one of the chests as it would be opened now.
    struct ChestParameters ToOpen(bool forceMainGame = false) const;
};
struct RewardCard : RewardOfKind<RewardTypes::Card> {  // copies of a random card of a rarity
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
struct RewardTimeSkip : RewardOfKind<RewardTypes::TimeSkip> {  // an item of the old store; never granted
    float TimeToSkipInMin = 0;
    FIELDS(TimeToSkipInMin)
    Json GetRewardAnalytics(int stageIndex) const override;
};

// Workers.

struct RewardWorker : RewardOfKind<RewardTypes::Worker> {
    explicit RewardWorker(int modifier = -1) : WorkerModifier(modifier) {}
    int WorkerModifier;           // levels above that of bought workers
    bool UseCatchupRule = false;  // may get the level of a worker that has fallen behind, so that both can merge
    FIELDS(WorkerModifier, UseCatchupRule)
    Json GetRewardAnalytics(int stageIndex) const override;

protected:
    int InternalComputeDifference(const RewardData& sameKind) const override;
};

// The step of the reward screen in which a card's lock breaks. It gives nothing.
struct RewardCardUnlocking : RewardOfKind<RewardTypes::CardUnlocking> {};

// Returns a reward of this kind with default values, or null for a kind without a class.
std::shared_ptr<RewardData> MakeReward(RewardTypes kind);
