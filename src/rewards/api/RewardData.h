#pragma once
#include <climits>
#include <memory>

#include "core/config/ElementId.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/EventTypes.h"
#include "core/types/RewardTypes.h"
#include "core/types/StatTypes.h"

// Something that the player can be given: plain data, with a class for each kind. IRewardGrantingService gives it.
//     std::make_shared<RewardCurrency>(CurrencyTypes::Gem, 5)
struct RewardData {
    static constexpr int MAXIMUM_DIFFERENCE = INT_MAX;

    virtual ~RewardData() = default;
    virtual RewardTypes RewardType() const = 0;
    // {"i1": {"id": …}}, or {} for the kinds that are only shown.
    virtual Json GetRewardAnalytics(int /*stageIndex*/) const { return Json::object(); }
    // How far two rewards are apart; 0 for the same.
    int ComputeDifference(const RewardData& other) const;

protected:
    virtual int InternalComputeDifference(const RewardData& /*sameKind*/) const { return 0; }
};

template <RewardTypes Kind>
struct RewardOfKind : RewardData {
    static constexpr RewardTypes KIND = Kind;
    RewardTypes RewardType() const final { return Kind; }
    FIELDS()
};

// A reward as its own class: null for none, an Error for another kind.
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
FIELD_FORM(RewardHolder)

// An amount that grows with the stage: a cubic curve, in steps of `Rounded` and never below `Minimum`.
struct RewardStageScaling {
    float Base = 0, LinearIncrease = 0, Coefficient2 = 0, Coefficient3 = 0;
    float Minimum = 1, Rounded = 1;
    FIELDS(Base, LinearIncrease, Coefficient2, Coefficient3, Minimum, Rounded)

    double GetScaling(int stageIndex) const;
};

// An amount that is drawn between two such curves.
struct RewardStageRange {
    RewardStageScaling MinRewardStageScaling, MaxRewardStageScaling;
    double GetMilestoneRewardAmount(int stageIndex) const;  // whole, and at least 1
};

// Currencies.

struct RewardCurrency : RewardOfKind<RewardTypes::DirectCurrency> {
    explicit RewardCurrency(CurrencyTypes type = {}, double amount = 0) : CurrencyType(type), Amount(amount) {}
    CurrencyTypes CurrencyType;
    double Amount;
    FIELDS(CurrencyType, Amount)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardCurrencyInSeconds : RewardOfKind<RewardTypes::CurrencyInSeconds> {  // of the level's income
    explicit RewardCurrencyInSeconds(double seconds = 0) : SecondsOfIncome(seconds) {}
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double SecondsOfIncome;
    FIELDS(CurrencyType, SecondsOfIncome)
    Json GetRewardAnalytics(int stageIndex) const override;

protected:
    int InternalComputeDifference(const RewardData& sameKind) const override;
};
struct RewardCurrencyWithStageScaling : RewardOfKind<RewardTypes::CurrencyRewardWithStageScaling>, RewardStageRange {
    CurrencyTypes CurrencyType{};
    FIELDS(CurrencyType, MinRewardStageScaling, MaxRewardStageScaling)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardMiniGameScaledCurrency : RewardOfKind<RewardTypes::MiniGameCurrencyScaled> {
    CurrencyTypes CurrencyType{};
    struct RewardStageScaling RewardStageScaling;
    FIELDS(CurrencyType, RewardStageScaling)
    Json GetRewardAnalytics(int stageIndex) const override;
};

// Chests, cards and what else is collected.

struct RewardChest : RewardOfKind<RewardTypes::Chest> {
    explicit RewardChest(ChestTypes type = {}, int amount = 1) : ChestType(type), Amount(amount) {}
    ChestTypes ChestType;
    int Amount;
    FIELDS(ChestType, Amount)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardCard : RewardOfKind<RewardTypes::Card> {  // any one of a rarity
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
struct RewardCardWithStageScaling : RewardOfKind<RewardTypes::CardRewardWithStageScaling>, RewardStageRange {
    enum CardRarityTypes CardRarityTypes {};
    FIELDS(CardRarityTypes, MinRewardStageScaling, MaxRewardStageScaling)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardScaledCard : RewardOfKind<RewardTypes::MiniGameCardScaled> {
    struct RewardStageScaling RewardStageScaling;
    FIELDS(RewardStageScaling)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardSpecificMetaWumble : RewardOfKind<RewardTypes::SpecificMetaWumble> {
    explicit RewardSpecificMetaWumble(ElementId id = {}, int amount = 0) : MetaWumbleID(id), Amount(amount) {}
    ElementId MetaWumbleID;
    int Amount;
    FIELDS(MetaWumbleID, Amount)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardPetOutfit : RewardOfKind<RewardTypes::PetOutfit> {
    std::string PetOutfitID;
    bool IsGrant = false;  // else it is only shown
    FIELDS(PetOutfitID, IsGrant)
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

// What comes into a level.

struct RewardWorker : RewardOfKind<RewardTypes::Worker> {
    explicit RewardWorker(int modifier = -1) : WorkerModifier(modifier) {}
    int WorkerModifier;           // levels above that of bought workers
    bool UseCatchupRule = false;  // may be a partner for a lone worker that has fallen behind
    FIELDS(WorkerModifier, UseCatchupRule)
    Json GetRewardAnalytics(int stageIndex) const override;

protected:
    int InternalComputeDifference(const RewardData& sameKind) const override;
};
struct RewardDareDiri : RewardOfKind<RewardTypes::DareDiri> {
    Json GetRewardAnalytics(int stageIndex) const override;
};

// Privileges and boosts.

struct RewardAdFree : RewardOfKind<RewardTypes::RemoveAds> {
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardVizeDozid : RewardOfKind<RewardTypes::VizeDozid> {
    explicit RewardVizeDozid(int minutes = 0) : MinsToReward(minutes) {}
    int MinsToReward;
    FIELDS(MinsToReward)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardPremiumBattlePass : RewardOfKind<RewardTypes::PremiumBattlePass> {
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardDareDiriReduction : RewardOfKind<RewardTypes::DareDiriReduction> {
    int MinsToReward = 0;
    FIELDS(MinsToReward)
    Json GetRewardAnalytics(int stageIndex) const override;
};

// Steps of the reward screen that give nothing themselves.

struct RewardLeaderboard : RewardOfKind<RewardTypes::Leaderboard> {
    RewardHolder FirstRewardData, SecondRewardData;
    LeaderboardBracketTypes BracketType{};
    FIELDS(FirstRewardData, SecondRewardData, BracketType)
    Json GetRewardAnalytics(int stageIndex) const override;
};
struct RewardCoopRaceGroup : RewardOfKind<RewardTypes::CoopRaceGroup> {};
struct RewardCoopRaceLeaderBoard : RewardOfKind<RewardTypes::CoopRaceLeaderboard> {};
struct RewardCardUnlocking : RewardOfKind<RewardTypes::CardUnlocking> {};
struct RewardPetRaceGateCleared : RewardOfKind<RewardTypes::PetRaceGateCleared> {};
struct RewardPetRaceBoneUncovered : RewardOfKind<RewardTypes::PetRaceBoneUncovered> {};
struct RewardPetRaaceBone : RewardOfKind<RewardTypes::PetRaceBoneRewarded> {};
struct RewardMetaWumbleActivation : RewardOfKind<RewardTypes::MetaWumbleActivationUI> {};
struct RewardMetaWumbleUnlock : RewardOfKind<RewardTypes::MetaWumbleUnlock> {};

// A reward of a kind with its defaults, or with the fields of a JSON object; null for a kind without a class.
std::shared_ptr<RewardData> MakeReward(RewardTypes kind);
std::shared_ptr<RewardData> ReadReward(RewardTypes kind, const Json& fields, FieldReader& reader);
