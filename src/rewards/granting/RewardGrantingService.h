#pragma once
#include "engine/base/scope.h"
#include "rewards/granting/IRewardGrantingService.h"

class CardService;
class ChestFactory;
class InventoryService;
class IPlayerDataService;
class TestGroupVariantScalerService;

// Gives the rewards that need no level, by asking whoever keeps them. It owns nothing itself.
class RewardGrantingService : public Living, public IRewardGrantingService {
public:
    RewardResultsList GetRewardResults(std::shared_ptr<const RewardData> reward, GridVector gridVector = {},
                                       Vec3 pos = {}, bool allowScaling = false) override;
    RewardResultsList GetRewardResults(const SerializedRewardData& serializedReward) final;
    void PublishReward(RewardResults& results, const RewardGrant& grant = {}) override;
    void ReleaseRewardResults(const RewardResults& results) override;
    bool CheckIfResultIsTakingReward(const RewardResults& results) const final;
    void RevokeReward(const RewardData& reward) final;
    std::shared_ptr<RewardData> CreateRewardInstance(const SerializedRewardData& rewardData) const final;

protected:
    static void PlaceFlight(FlyingRewardResults& results, GridVector gridVector, Vec3 pos);
    static void GrantCurrency(CurrencyTypes type, double amount, const FlyingRewardResults& from,
                              const RewardGrant& grant);
    static void ReleaseCurrency(CurrencyTypes type, double amount, const FlyingRewardResults& from);
    static void RequestSave(RewardTypes granted);

private:
    std::shared_ptr<RewardResults> GetConsumableRewardResults(std::shared_ptr<const RewardData> reward,
                                                              bool allowScaling) const;
    void PublishChestReward(ChestRewardResults& results, const RewardGrant& grant);
    void PublishCardReward(CardRewardResults& results, double multiplier);
    void PublishConsumableReward(const RewardResults& results, const RewardGrant& grant);

    Inject<IPlayerDataService> _playerDataService;
    Inject<CardService> _cardService;
    Inject<ChestFactory> _chestFactory;
    Inject<InventoryService> _inventoryService;
    Inject<TestGroupVariantScalerService> _variantScaler;
};
