#include <cctype>

#include "core/application/ServiceUtilities.h"
#include "core/config/GlobalElementRegister.h"
#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "engine/base/format.h"
#include "rewards/api/RewardResults.h"

// How each kind of reward describes itself to analytics. Reports rely on these names, the odd ones too.

static Json entry(std::initializer_list<Json::Member> values) {
    Json inner = Json::object(), outer = Json::object();
    inner.members() = values;
    outer.set("i1", std::move(inner));
    return outer;
}

template <class Enum>
static std::string idWith(const char* prefix, Enum value) {
    return format("{}_{}", prefix, enumName(value));
}

static std::string elementName(ElementId id) {
    const auto* elements = ServiceUtilities::TryGetServiceItem<GlobalElementRegister>();
    return elements ? elements->GetElementName(id) : id.ToString();
}

static Json rangeAt(const RewardStageRange& range, int stage) {
    return toJson(Vec2{float(range.MinRewardStageScaling.GetScaling(stage)),
                       float(range.MaxRewardStageScaling.GetScaling(stage))});
}

Json RewardResults::GetRewardAnalytics(int stageIndex) const {
    return RewardGiven ? RewardGiven->GetRewardAnalytics(stageIndex) : Json::object();
}
Json WorkerRewardResults::GetRewardAnalytics(int) const {
    return entry({{"id", "Worker"}, {"Level", format("{}", WorkerLevelIndex + 1)}});
}

Json RewardCurrency::GetRewardAnalytics(int) const {
    return entry(
        {{"id", idWith("CurrencyReward", CurrencyType)}, {"value", Amount}, {"currency", LowerCaseName(CurrencyType)}});
}
Json RewardCurrencyInSeconds::GetRewardAnalytics(int) const {
    return entry({{"id", idWith("CurrencyRewardInSeconds", CurrencyType)},
                  {"value", ToGeneralString(SecondsOfIncome) + " seconds of income"},
                  {"currency", LowerCaseName(CurrencyType)}});
}
Json RewardCurrencyWithStageScaling::GetRewardAnalytics(int stageIndex) const {
    return entry({{"id", idWith("CurrencyRewardWithStageScaling", CurrencyType)},
                  {"value", rangeAt(*this, stageIndex)},
                  {"currency", LowerCaseName(CurrencyType)}});
}
Json RewardMiniGameScaledCurrency::GetRewardAnalytics(int stageIndex) const {
    return entry({{"id", idWith("MiniGameScaledCurrencyReward", CurrencyType)},
                  {"value", float(RewardStageScaling.GetScaling(stageIndex))},
                  {"currency", LowerCaseName(CurrencyType)}});
}

Json RewardChest::GetRewardAnalytics(int) const {
    return entry({{"id", idWith("ChestReward", ChestType)}, {"value", Amount}});
}
Json RewardCard::GetRewardAnalytics(int) const {
    return entry({{"id", idWith("CardReward", CardType)}, {"value", CardAmount}});
}
Json RewardSpecificCard::GetRewardAnalytics(int) const { return entry({{"id", CardID}, {"value", CardAmount}}); }
Json RewardCardWithStageScaling::GetRewardAnalytics(int stageIndex) const {
    return entry({{"id", idWith("CurrencyRewardWithStageScaling", CardRarityTypes)},
                  {"value", rangeAt(*this, stageIndex)},
                  {"CardRarity", LowerCaseName(CardRarityTypes)}});
}
Json RewardScaledCard::GetRewardAnalytics(int stageIndex) const {
    return entry({{"id", "MiniGameScaledCardReward"}, {"value", float(RewardStageScaling.GetScaling(stageIndex))}});
}
Json RewardSpecificMetaWumble::GetRewardAnalytics(int) const {
    return entry({{"id", elementName(MetaWumbleID)}, {"value", Amount}});
}
Json RewardPetOutfit::GetRewardAnalytics(int) const { return entry({{"id", PetOutfitID}, {"value", 1}}); }
Json RewardConsumable::GetRewardAnalytics(int) const {
    return entry({{"id", elementName(VariantId)}, {"amount", format("{}", Count)}});
}
Json RewardTimeSkip::GetRewardAnalytics(int) const {
    const std::string minutes = format("{:.7g}", TimeToSkipInMin);
    return entry({{"id", format("RewardTimeSkip_{}_Mins", minutes)}, {"value", minutes + " minutes skipped"}});
}

Json RewardWorker::GetRewardAnalytics(int) const { return entry({{"id", "RewardWorker"}}); }
Json RewardDareDiri::GetRewardAnalytics(int) const { return entry({{"id", "DareDiriReward"}}); }

Json RewardAdFree::GetRewardAnalytics(int) const { return entry({{"id", "AdFreeReward"}, {"value", 1}}); }
Json RewardVizeDozid::GetRewardAnalytics(int) const {
    return entry({{"id", "RewardVizeDozid"}, {"Hours", MinsToReward}});
}
Json RewardPremiumBattlePass::GetRewardAnalytics(int) const { return entry({{"id", "RewardPremiumBattlePass"}}); }
Json RewardDareDiriReduction::GetRewardAnalytics(int) const {
    return entry({{"id", "RewardDareDiriReduction"}, {"Hours", MinsToReward}});
}
Json RewardLeaderboard::GetRewardAnalytics(int) const {
    return entry({{"id", "LeaderboardReward"}, {"value", 0}, {"currency", "elixir"}});
}
