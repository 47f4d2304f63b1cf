#include "rewards/ui/RewardLook.h"

#include <gtest/gtest.h>

#include "engine/canvas/screen.h"
#include "engine/draw/sprites.h"
#include "rewards/api/RewardResults.h"
#include "support/driver.h"

TEST(RewardLooks, NameIconAndAmount) {
    Driver game;
    const auto shown = [](const auto& reward) { return LookOf(reward).Icon + " " + LookOf(reward).Amount; };
    EXPECT_EQ(shown(RewardCurrency(CurrencyTypes::Gold, 1500)), "gold 1.5K");
    EXPECT_EQ(shown(RewardCurrency(CurrencyTypes::Gem, 1500)), "gems_jar 1,500");
    EXPECT_EQ(shown(RewardChest(ChestTypes::Golden, 2)), "chest_golden x2");
    EXPECT_EQ(shown(RewardSpecificCard("FudgeCard", 4)), "art_fudge x4");

    // What was open when it was promised is known once it is given.
    const auto gold = MakeResults<CurrencyRewardInSecondsResults>(std::make_shared<RewardCurrencyInSeconds>(600));
    gold->GoldEarned = 2500;
    EXPECT_EQ(shown(*gold->RewardGiven) + ", " + shown(*gold), "gold 10m, gold 2.5K");
    const auto card = MakeResults<CardRewardResults>(std::make_shared<RewardCard>(CardRarityTypes::Rare, 3));
    card->CardID = "FudgeStandCard";
    card->CardAmount = 3;
    EXPECT_EQ(shown(*card->RewardGiven) + ", " + shown(*card), "card_small_rare x3, art_fudge_stand x3");
}

TEST(RewardLooks, EveryKindHasAPicture) {
    Driver game;
    for (int number = 0; number <= int(RewardTypes::DareDiriReduction); ++number) {
        const auto kind = RewardTypes(number);
        const auto reward =
            kind == RewardTypes::Chest ? std::make_shared<RewardChest>(ChestTypes::Iron) : MakeReward(kind);
        if (reward) EXPECT_NE(Screen::current().sprites().find(LookOf(*reward).Icon).path, "") << enumName(kind);
    }
}
