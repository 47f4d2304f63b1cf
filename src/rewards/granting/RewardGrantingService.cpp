#include "rewards/granting/RewardGrantingService.h"

#include "ads/api/AdMessages.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/PetOutfitMessages.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "core/util/Numbers.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "events/api/BattlePassMessages.h"
#include "hud/api/HudMessages.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/granting/SerializedRewards.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/TestGroupVariantScalerService.h"

// Results: what a reward comes to.

RewardResultsList RewardGrantingService::GetRewardResults(std::shared_ptr<const RewardData> reward,
                                                          GridVector gridVector, Vec3 pos, bool allowScaling) {
    if (!reward) throw Error("There is no reward to get the results of");
    switch (reward->RewardType()) {
        case RewardTypes::DirectCurrency: {
            const auto results = MakeResults<CurrencyRewardResults>(reward);
            results->Amount = results->GetRewardType<RewardCurrency>()->Amount;
            PlaceFlight(*results, gridVector, pos);
            return {results};
        }
        case RewardTypes::CurrencyRewardWithStageScaling: {
            const auto results = MakeResults<CurrencyRewardWithStageScalingResults>(reward);
            results->CurrencyEarned =
                results->GetRewardType<RewardCurrencyWithStageScaling>()->GetMilestoneRewardAmount(
                    _playerDataService->CurrentRewardProgressionLevel());
            PlaceFlight(*results, gridVector, pos);
            return {results};
        }
        case RewardTypes::Chest: {
            const auto& chests = *RewardAs<RewardChest>(reward.get());
            RewardResultsList all;
            for (int i = 0; i < chests.Amount; ++i) {
                const auto results = MakeResults<ChestRewardResults>(reward);
                results->ChestType = chests.ChestType;
                all.push_back(results);
            }
            return all;
        }
        case RewardTypes::PetOutfit: {
            const auto results = MakeResults<PetOutfitRewardResults>(reward);
            results->PetOutfitID = results->GetRewardType<RewardPetOutfit>()->PetOutfitID;
            return {results};
        }
        case RewardTypes::Consumable: return {GetConsumableRewardResults(reward, allowScaling)};
        case RewardTypes::RemoveAds: return {MakeResults<AdFreeRewardResults>(reward)};
        case RewardTypes::Card: return {MakeResults<CardRewardResults>(reward)};
        case RewardTypes::SpecificCard: return {MakeResults<SpecificCardRewardResults>(reward)};
        case RewardTypes::SpecificMetaWumble: return {MakeResults<SpecificMetaWumbleRewardResults>(reward)};
        case RewardTypes::PremiumBattlePass: return {MakeResults<RewardPremiumBattlePassResults>(reward)};
        case RewardTypes::DareDiriReduction: return {MakeResults<RewardResults>(reward)};
        default: throw Error("RewardType {} has no results", enumName(reward->RewardType()));
    }
}

RewardResultsList RewardGrantingService::GetRewardResults(const SerializedRewardData& serializedReward) {
    const std::shared_ptr<RewardData> reward = CreateRewardInstance(serializedReward);
    return reward ? GetRewardResults(reward) : RewardResultsList();
}

std::shared_ptr<RewardData> RewardGrantingService::CreateRewardInstance(const SerializedRewardData& rewardData) const {
    return DeserializeReward(rewardData);
}

void RewardGrantingService::PlaceFlight(FlyingRewardResults& results, GridVector gridVector, Vec3 pos) {
    results.UseScreenSpace = dot(pos, pos) >= 1e-10f;
    results.Pos = results.UseScreenSpace ? pos : gridVector.ToVec3XZ();
}

std::shared_ptr<RewardResults> RewardGrantingService::GetConsumableRewardResults(
    std::shared_ptr<const RewardData> reward, bool allowScaling) const {
    const auto results = MakeResults<ConsumableRewardResults>(std::move(reward));
    const auto& items = *results->GetRewardType<RewardConsumable>();
    VariantSet set(items.VariantId, items.Count);
    if (allowScaling) _variantScaler->TryScale(items.VariantId, items.Count, set);
    set.GetBuffers(results->VariantIds, results->Quantities);
    return results;
}

bool RewardGrantingService::CheckIfResultIsTakingReward(const RewardResults& results) const {
    const RewardData* reward = results.RewardGiven.get();
    if (const auto* currency = dynamic_cast<const RewardCurrency*>(reward)) return currency->Amount < 0;
    if (const auto* card = dynamic_cast<const RewardSpecificCard*>(reward)) return card->CardAmount < 0;
    if (const auto* wumble = dynamic_cast<const RewardSpecificMetaWumble*>(reward)) return wumble->Amount < 0;
    return false;
}

// Granting.

static int multipliedCards(int cards, double multiplier) {
    return Truncate<int>(RoundHalfEven(float(cards * multiplier)));
}

// The screens read the count from the reward, so the results get one of their own: the authored one is shared.
static void publishSpecificCardReward(RewardResults& results, const RewardGrant& grant) {
    const auto& authored = *results.GetRewardType<RewardSpecificCard>();
    const CardCopies copies{authored.CardID, multipliedCards(authored.CardAmount, grant.multiplier)};
    results.RewardGiven = std::make_shared<RewardSpecificCard>(copies.Id, copies.Amount);
    publish(GrantCardsEvent{.AllCardsToGrant = {copies}, .ForceMainGame = grant.forceMainGame});
}

static ChestCollectionMethodTypes chestCollectionMethod(RewardReceivedFrom source) {
    switch (source) {
        case RewardReceivedFrom::FromPurchase: return ChestCollectionMethodTypes::FromPurchase;
        case RewardReceivedFrom::FromLTE: return ChestCollectionMethodTypes::FromLTE;
        case RewardReceivedFrom::FromCoOpetitionRace: return ChestCollectionMethodTypes::FromCoOpetition;
        case RewardReceivedFrom::FromJubbleBoneRewardTrack:
            return ChestCollectionMethodTypes::FromJubbleBoneRewardTrack;
        default: return ChestCollectionMethodTypes::FromGround;
    }
}

void RewardGrantingService::PublishReward(RewardResults& results, const RewardGrant& grant) {
    if (!results.RewardGiven) return logError("Null Ref for publishing rewards");
    const RewardTypes kind = results.RewardGiven->RewardType();
    switch (kind) {
        case RewardTypes::DirectCurrency: {
            auto& currency = dynamic_cast<CurrencyRewardResults&>(results);
            const auto& reward = *results.GetRewardType<RewardCurrency>();
            currency.Amount = RoundHalfEven(reward.Amount * grant.multiplier);
            GrantCurrency(reward.CurrencyType, currency.Amount, currency, grant);
            break;
        }
        case RewardTypes::CurrencyRewardWithStageScaling: {
            const auto& currency = dynamic_cast<CurrencyRewardWithStageScalingResults&>(results);
            const auto& reward = *results.GetRewardType<RewardCurrencyWithStageScaling>();
            GrantCurrency(reward.CurrencyType, currency.CurrencyEarned, currency, grant);
            break;
        }
        case RewardTypes::Chest: PublishChestReward(dynamic_cast<ChestRewardResults&>(results), grant); break;
        case RewardTypes::Card: PublishCardReward(dynamic_cast<CardRewardResults&>(results), grant.multiplier); break;
        case RewardTypes::SpecificCard: publishSpecificCardReward(results, grant); break;
        case RewardTypes::Consumable: PublishConsumableReward(results, grant); break;
        case RewardTypes::RemoveAds:
            publish(UnlockSystemEvent{SystemUnlockingTypes::AdWatch_IncomeBoost});
            publish(SetRemoveAdsStateEvent{.removeAdsState = true});
            break;
        case RewardTypes::PetOutfit: {
            const auto& outfit = *results.GetRewardType<RewardPetOutfit>();
            if (outfit.IsGrant) publish(GrantNewPetOutfitEvent{outfit.PetOutfitID});
            break;
        }
        case RewardTypes::SpecificMetaWumble: {
            const auto& wumble = *results.GetRewardType<RewardSpecificMetaWumble>();
            publish(GrantMetaWumbleEvent{.CampaignID = grant.forceMainGame ? ConfigService::DEFAULT_ID : "",
                                         .AllMetaWumblesToGrant = {{wumble.MetaWumbleID, wumble.Amount}}});
            break;
        }
        case RewardTypes::PremiumBattlePass: publish(GrantPremiumBattlePassEvent()); break;
        case RewardTypes::DareDiriReduction:
            publish(GainDareDiriReductionBattlePassEvent{
                float(results.GetRewardType<RewardDareDiriReduction>()->MinsToReward)});
            break;
        case RewardTypes::MetaWumbleActivationUI:
        case RewardTypes::MetaWumbleUnlock:
            logError("[RewardGrantingService] Received reward with unexpected reward type '{}'", enumName(kind));
            break;
        default: return;  // it needs a level, or is only shown
    }
    RequestSave(kind);
}

void RewardGrantingService::RevokeReward(const RewardData& reward) {
    if (reward.RewardType() == RewardTypes::RemoveAds) publish(SetRemoveAdsStateEvent{.removeAdsState = false});
}

void RewardGrantingService::RequestSave(RewardTypes granted) {
    publish(SaveGameEvent{.EndOfFrame = true, .Source = format("PublishReward {}", enumName(granted))});
}

void RewardGrantingService::GrantCurrency(CurrencyTypes type, double amount, const FlyingRewardResults& from,
                                          const RewardGrant& grant) {
    if (grant.holdReward) publish(SetUICurrencyReserveEvent{type, amount});
    publish(GrantCurrencyEvent{.Type = type,
                               .Amount = amount,
                               .ShowFlyout = !grant.holdReward && !grant.ignoreVisuals,
                               .Pos = from.Pos,
                               .ScreenSpace = from.UseScreenSpace,
                               .CollectionMethod = CollectionMethodTypes::FromCrate,
                               .ForceMainGame = grant.forceMainGame});
}

void RewardGrantingService::PublishChestReward(ChestRewardResults& results, const RewardGrant& grant) {
    static_cast<ChestLoot&>(results) = _chestFactory->GrantChestContents(
        {.chestType = results.GetRewardType<RewardChest>()->ChestType,
         .levelProgression = grant.forceMainGame ? _playerDataService->MainGameRewardProgressionLevel()
                                                 : _playerDataService->CurrentRewardProgressionLevel(),
         .collectionMethod = chestCollectionMethod(grant.rewardReceivedFrom),
         .forceMainGame = grant.forceMainGame});
}

void RewardGrantingService::PublishCardReward(CardRewardResults& results, double multiplier) {
    const auto& reward = *results.GetRewardType<RewardCard>();
    results.CardAmount = multipliedCards(reward.CardAmount, multiplier);
    results.CardID = _cardService->GrantRandomCardReward(reward.CardType, results.CardAmount);
}

void RewardGrantingService::PublishConsumableReward(const RewardResults& results, const RewardGrant& grant) {
    const auto* items = dynamic_cast<const ConsumableRewardResults*>(&results);
    if (!items)
        throw Error(
            "[RewardGrantingService] Didn't receive a valid ConsumableRewardResults data object for processing");
    const VariantSet set(items->VariantIds, items->Quantities);
    if (_inventoryService->GrantItems(set, grant.forceMainGame)) return;
    logError("[RewardGrantingService] Player was awarded {} from {} but was unable to be granted. See above error",
             set.ToString(), enumName(grant.rewardReceivedFrom));
}

// Releasing what was held back from the bar.

void RewardGrantingService::ReleaseRewardResults(const RewardResults& results) {
    if (const auto* plain = dynamic_cast<const CurrencyRewardResults*>(&results)) {
        ReleaseCurrency(results.GetRewardType<RewardCurrency>()->CurrencyType, plain->Amount, *plain);
    } else if (const auto* scaled = dynamic_cast<const CurrencyRewardWithStageScalingResults*>(&results)) {
        ReleaseCurrency(results.GetRewardType<RewardCurrencyWithStageScaling>()->CurrencyType, scaled->CurrencyEarned,
                        *scaled);
    }
}

void RewardGrantingService::ReleaseCurrency(CurrencyTypes type, double amount, const FlyingRewardResults& from) {
    publish(ReleaseReserveHudCurrencyEvent{.CurrencyType = type,
                                           .Amount = amount,
                                           .ShowFlyout = true,
                                           .Pos = from.Pos,
                                           .UseWorldSpace = !from.UseScreenSpace});
}
