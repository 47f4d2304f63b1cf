#include "rewards/ui/RewardLook.h"

#include <gtest/gtest.h>

#include "engine/canvas/screen.h"
#include "engine/draw/sprites.h"
#include "localisation/LocManager.h"
#include "rewards/api/RewardResults.h"
#include "rewards/kinds/RewardKind.h"
#include "support/driver.h"

TEST(RewardLooks, NameIconAndAmount) {
    Driver game;
    const auto shown = [](const auto& reward) { return LookOf(reward).Icon + " " + LookOf(reward).Amount; };
    EXPECT_EQ(shown(RewardCurrency(CurrencyTypes::Gold, 1500)), "gold 1.5K");
    EXPECT_EQ(shown(RewardCurrency(CurrencyTypes::Gem, 1500)), "gems_jar 1,500");
    EXPECT_EQ(shown(RewardChest(ChestTypes::Golden, 2)), "chest_golden x2");
    EXPECT_EQ(shown(RewardSpecificCard("FudgeCard", 4)), "art_fudge x4");

    // For some rewards, the amount of gold or the card is only decided when they are granted. Their results contain it.
    const auto gold = MakeResults<CurrencyRewardInSecondsResults>(std::make_shared<RewardCurrencyInSeconds>(600));
    gold->GoldEarned = 2500;
    EXPECT_EQ(shown(*gold->RewardGiven) + ", " + shown(*gold), "gold 10m, gold 2.5K");
    const auto card = MakeResults<CardRewardResults>(std::make_shared<RewardCard>(CardRarityTypes::Rare, 3));
    card->CardID = "FudgeStandCard";
    card->CardAmount = 3;
    EXPECT_EQ(shown(*card->RewardGiven) + ", " + shown(*card), "card_small_rare x3, art_fudge_stand x3");
}

TEST(RewardLooks, EveryKindHasAPictureAndATitle) {
    Driver game;
    for (int number = 0; number <= int(RewardTypes::DareDiriReduction); ++number) {
        const auto kind = RewardTypes(number);
        std::shared_ptr<RewardData> reward = MakeReward(kind);
        if (kind == RewardTypes::Chest) reward = std::make_shared<RewardChest>(ChestTypes::Iron);
        if (kind == RewardTypes::Consumable) reward = std::make_shared<RewardConsumable>(41010);
        if (!reward) continue;
        SCOPED_TRACE(enumName(kind));
        EXPECT_NE(Screen::current().sprites().find(LookOf(*reward).Icon).path, "");
        if (RewardKind::Of(*reward).IsGrantable()) EXPECT_NE(LocManager::GetTextViaLocHashID(TitleOf(*reward)), "");
    }
}
