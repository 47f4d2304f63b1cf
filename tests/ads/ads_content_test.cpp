// Checks what the code for ads and boosts assumes about the content of every campaign.
#include <gtest/gtest.h>

#include <utility>

#include "ads/api/AdsSettings.h"
#include "ads/api/VizeDozidReward.h"
#include "ads/boosts/IncomeBoostSettings.h"
#include "ads/vizedozid/VizeDozidSettings.h"
#include "ads/watching/package/AdsConfiguration.h"
#include "core/config/ConfigService.h"
#include "level/launcher/SpawnerSettings.h"
#include "shop/purchases/IAPData.h"
#include "support/driver.h"

TEST(AdsContent, KeepsNoButtonLoadingAndNoBonusBoxEmpty) {
    const Driver game;
    auto& config = game.service<ConfigService>();
    const AdsConfiguration& formats = *config.GetGlobalConfig<AdsSettings>().AdsConfiguration;
    EXPECT_NE(formats.MaxSdkSettings.RewardedAdUnitID, "");
    EXPECT_TRUE(formats.RewardedAdsSettings.LoadOnStart && formats.RewardedAdsSettings.ReloadOnClose);

    for (const auto* boost : config.GetAllDynamicConfig<IncomeBoostSettings>()) {
        SCOPED_TRACE(boost->name());
        EXPECT_EQ(boost->IncomeBoostType, IncomeBoostTypes::WatchAd_FactoryIncomeBoost);
        EXPECT_GE(boost->MaxMinutes, boost->MinutesPerBoost);
        EXPECT_NE(boost->IconAddress, "");
    }

    for (const auto* launcher : config.GetAllDynamicConfig<SpawnerSettings>()) {
        const BonusTimerRewards& bonus = launcher->BonusTimerRewards;
        for (const auto* pools : {&bonus.AllBonusBoxRewards, &bonus.AllBonusBoxRewardsOverrides}) {
            for (const BonusBoxRewardType& pool : *pools) {
                for (const BonusTimerReward* entry : pool.GetAllRewards()) {
                    if (entry == &pool.DareDiriOverrideReward) continue;
                    using enum RewardTypes;
                    const RewardTypes kind = entry->RewardType();
                    const bool isFree = pool.BoxRewardType == BonusBoxRewardTypes::Free;
                    EXPECT_TRUE(kind == Worker || kind == CurrencyInSeconds || kind == DirectCurrency ||
                                kind == CurrencyRewardWithStageScaling || (isFree && kind == DareDiri))
                        << launcher->name() << " has " << entry->Reward.name() << ", which the "
                        << (isFree ? "level does not" : "popup cannot") << " show";
                }
            }
        }
    }
}

TEST(AdsContent, SellsVizeDozidForMoneyInRisingLengths) {
    const Driver game;
    for (const auto* king : game.service<ConfigService>().GetAllDynamicConfig<VizeDozidSettings>()) {
        SCOPED_TRACE(king->name());
        EXPECT_LT(size_t(king->StartingIndex), king->VizeDozidIAPs.size());
        int minutes = 0;
        for (const Asset<IAPData>& product : king->VizeDozidIAPs) {
            SCOPED_TRACE(product.name());
            EXPECT_TRUE(product->IAPProduct && product->CurrencyCostAmount == 0)
                << "the store would be asked all the same";
            const auto* time = RewardAs<RewardVizeDozid>(product->AllRewards.at(0).RewardData.get());
            ASSERT_TRUE(time);
            EXPECT_GT(time->MinsToReward, std::exchange(minutes, time->MinsToReward));
        }
        EXPECT_GT(king->MaxedOutInMins, minutes);
    }
}
