#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/scene/scene.h"
#include "events/lte/event_player.h"
#include "level/api/GlobalActivationEvent.h"
#include "level/api/LevelPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/small_quarry.h"
#include "level/ui/floating_views.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardSettings.h"

TEST(Automation, NeedsTheBuildingsCardAtItsLevelOrWhatItTakesToGetThere) {
    SmallQuarry game;
    const auto& building = *game.service<IncomeGeneratorFactory>().TryGetInstanceWithID(game.Building);
    const CardInstance& card = *building.Cards.GetAutomationCard();
    const std::vector<const CardData*> onlyIt{&card.CardData()};
    EXPECT_EQ(card.CardRarity(), CardRarityTypes::Common);
    EXPECT_FALSE(building.Cards.CanBeAutomated());
    const auto lacking = building.Cards.HasNotEnoughCardsToUpgradeAnyLinkedCards();
    ASSERT_EQ(lacking.size(), building.Settings.CardDirectIncomeMultipliers.size());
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

// Opens all buildings of the level, then disables each card of the campaign in turn, as operators can. The buildings
// must keep working.
static void expectToPlayWithoutAnyCard(Driver& game, std::string& off, const char* campaignsCards) {
    game.backToLevel();
    const auto buildings = [&] {
        std::vector<IncomeGeneratorInstance*> all;
        const auto& factory = game.service<IncomeGeneratorFactory>();
        for (int i = 0; i < factory.TotalIncomeGenerators(); ++i) {
            if (!factory[i].IsStarterBuilding) all.push_back(&factory[i]);
        }
        return all;
    };
    for (const auto* building : buildings()) game.service<ObstacleFactory>().DestroyObstacle(building->IdPos());
    game.wait(1);
    publish(GlobalActivationEvent());
    std::vector<std::string> cards;
    for (const auto& card : Asset<CardSettings>(campaignsCards)->AllCardsData) cards.push_back(card.name());
    for (const std::string& card : cards) {
        SCOPED_TRACE(off = card);
        game.restart();
        game.backToLevel();
        std::set<std::string> kinds;
        for (IncomeGeneratorInstance* building : buildings()) {
            const auto& linked = building->Settings.CardDirectIncomeMultipliers;
            if (!std::ranges::count(linked, card, &Asset<CardData>::name)) continue;
            if (!kinds.insert(building->BuildingDataID()).second) continue;
            SceneObject& panel = viewOver(*building, "Panel");
            const auto tapIfShown = [&](const char* button) {
                game.wait(1.1);
                const bool isShown = panel.child(button)->active();
                if (isShown) tapView(game, panel, button);
                return isShown;
            };
            EXPECT_TRUE(building->IsGeneratingIncome());
            const bool needsMore = building->Cards.GetAutomationCard() && !building->Cards.CanBeAutomated();
            EXPECT_EQ(tapIfShown("Tray/Automate"), needsMore);
            if (needsMore) game.waitFor(TollmarkPanelIds::POPUP_FACTORY_AUTOMATE);
            game.backToLevel();
            building->Automate(false);
            if (tapIfShown("Tray/Cards")) game.waitFor(TollmarkPanelIds::POPUP_CARD_INFO);
            game.backToLevel();
            building->GetStateData()->AssignedWorkerId = -1;  // undoes the automation for the next card
        }
    }
}

TEST(Automation, AnyCardCanBeSwitchedOff) {
    for (const bool isEvent : {false, true}) {
        std::string off;
        Player player = eventPlayer();
        if (!isEvent) player.level = lastQuarry;
        player.prepare = [&](Scope&) {
            for (const auto& card : Asset<CardSettings>("settings/rewards/Cards")->AllCardsData)
                card->Enabled = card.name() != off;
        };
        Driver game(player);
        if (isEvent) enterEvent(game);
        expectToPlayWithoutAnyCard(game, off, isEvent ? "settings/events/lte/EventCards" : "settings/rewards/Cards");
    }
}
