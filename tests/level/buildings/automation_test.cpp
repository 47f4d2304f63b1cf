#include <gtest/gtest.h>

#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/small_quarry.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/cards/CardInstance.h"

TEST(Automation, NeedsTheBuildingsCardAtItsLevelOrWhatItTakesToGetThere) {
    SmallQuarry game;
    const auto& building = *game.service<IncomeGeneratorFactory>().TryGetInstanceWithID(game.Building);
    const CardInstance& card = *building.Cards.GetAutomationCard();
    const std::vector<const CardData*> onlyIt{&card.CardData()};
    EXPECT_EQ(card.CardRarity(), CardRarityTypes::Common);
    EXPECT_FALSE(building.Cards.CanBeAutomated());
    const auto lacking = building.Cards.HasNotEnoughCardsToUpgradeAnyLinkedCards();
    ASSERT_EQ(lacking.size(), 3u);  // with the rare card of its stand, and the legendary one of all buildings
    EXPECT_EQ(lacking.back(), onlyIt[0]) << "the rarest first";

    publish(GrantCardsEvent{{{card.CardID(), 1}}});
    EXPECT_FALSE(building.Cards.CanBeAutomated());
    game.grant(CurrencyTypes::Elixir, 1000);
    EXPECT_FALSE(building.Cards.CanBeAutomated()) << "it lacks copies";
    game.grant(CurrencyTypes::Elixir, -1000);
    publish(GrantCardsEvent{{{card.CardID(), card.GetMissingCardsToUpgrade()}}});
    EXPECT_FALSE(building.Cards.CanBeAutomated());
    EXPECT_EQ(building.Cards.HasEnoughCardsToUpgradeAnyLinkedCards(), onlyIt);

    game.grant(CurrencyTypes::Elixir, card.GetMissingCurrencyToUpgrade());
    EXPECT_TRUE(building.Cards.CanBeAutomated());
    EXPECT_EQ(building.Cards.CanUpgradeAnyLinkedCards(), onlyIt);
    publish(UpgradeCardEvent{card.CardID()});
    EXPECT_TRUE(building.Cards.CanBeAutomated());
    EXPECT_TRUE(building.Cards.CanUpgradeAnyLinkedCards().empty());
    EXPECT_EQ(&building.Cards.NearestToUpgrade(), onlyIt[0]) << "not a rarer one that is yet to be found";
}
