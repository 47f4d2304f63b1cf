#include "app/api/GameModeMessages.h"
#include "app/level/campaign_game.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "hud/api/HudMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "support/heard.h"
#include "support/log_recorder.h"

static SerializedRewardData currency(const char* type, const char* amount) {
    return {"DirectCurrency", {{"CurrencyType", type}, {"Amount", amount}}};
}

TEST(OwedRewards, AreGivenOnceAndBadOnesAreDropped) {
    CampaignGame game;
    game.start();
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.campaign().CurrentLevelState->MissingRewardsFromMiniGame = {
        currency("Gem", "5"),     {"Unheard", {}},     currency("Gem", "many"), {"DirectCurrency", {}},
        currency("Pebbles", "1"), {"Leaderboard", {}}, currency("Gem", "20")};
    for (const bool isFirst : {true, false}) {
        game.close();
        const LogRecorder log;
        game.launch();
        std::vector<size_t> stillOwed;  // how many rewards are still listed as owed each time one is granted
        auto hear = [&](const GrantCurrencyEvent& grant) {
            if (grant.Type != CurrencyTypes::Gem) return;
            EXPECT_FALSE(grant.ShowFlyout);
            stillOwed.push_back(game.campaign().CurrentLevelState->MissingRewardsFromMiniGame.size());
        };
        const MessageListener<GrantCurrencyEvent, decltype(hear)> listening(hear);
        game.wait(3);
        EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 25);
        EXPECT_EQ(stillOwed, (isFirst ? std::vector<size_t>{6, 0} : std::vector<size_t>{}));
        for (const char* problem :
             {"Dropped the owed reward 'Unheard'", "'many' is no number", "it has no CurrencyType",
              "'Pebbles' is none of", "'Leaderboard': this kind cannot be given"})
            EXPECT_EQ(log.has(problem), isFirst) << problem;
        EXPECT_EQ(game.shows(TollmarkPanelIds::POPUP_MULTIREWARDS), isFirst);
        game.backToLevel();
    }
    game.expectError("Dropped the owed reward");
}

TEST(Rewards, ThatAreHeldAreOwnedAtOnceAndFlyWhenReleased) {
    CampaignGame game;
    game.start();
    auto& rewards = game.service<IRewardGrantingService>();
    const double gems = game.wallet(CurrencyTypes::Gem);
    const Heard<UICurrencySpawnedEvent> flights;
    const Heard<ReleaseReserveHudCurrencyEvent> releases;
    const auto results = rewards.GetRewardResults(rewards.CreateRewardInstance(currency("Gem", "5")),
                                                  {.pos = {300, 400, 0}, .allowScaling = true});
    rewards.PublishReward(*results.at(0), {.holdReward = true, .multiplier = 2.5});
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 12) << "halves go to the even number";
    EXPECT_TRUE(flights.all.empty());

    rewards.ReleaseRewardResults(*results[0]);
    EXPECT_EQ(flights.all.size(), 1u);
    EXPECT_EQ(releases.all.at(0).Amount, 12);
    EXPECT_FALSE(releases.all[0].UseWorldSpace);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 12);
}

TEST(Gifts, AreShownWithTheNextLevelStartOnly) {
    CampaignGame game;
    const auto& popups = game.record<UIShowGiftingPopupEvent>();
    game.start();
    EXPECT_TRUE(popups.empty());
    game.service<TollmarkPlayfabService>().GiftedRewardData.emplace();
    for (int start = 0; start < 2; ++start) {
        publish(LoadMiningGameEvent());
        game.wait(4);
        EXPECT_EQ(popups.size(), 1u);
    }
}
