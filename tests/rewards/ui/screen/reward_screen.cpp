#include "rewards/ui/screen/reward_screen.h"

#include "engine/canvas/screen.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestFactory.h"

using TollmarkPanelIds::POPUP_MULTIREWARDS;

static const WayOut rewardScreen(POPUP_MULTIREWARDS, tapRewardScreen);

void tapRewardScreen(Driver& game) {
    if (game.canTap(POPUP_MULTIREWARDS, "Offer/Claim")) return game.tap(POPUP_MULTIREWARDS, "Offer/Claim");
    game.tapScreen(Screen::current().size() / 2);
}

void tapThroughRewards(Driver& game) {
    game.waitUntil("the reward screen", [&] { return game.shows(POPUP_MULTIREWARDS); });
    for (const double end = game.time() + 60; game.shows(POPUP_MULTIREWARDS); game.frame()) {
        if (game.time() > end) game.fail("The reward screen does not end");
        tapRewardScreen(game);
    }
}

void tapForVideo(Driver& game) {
    game.waitUntil("the offer", [&] {
        if (game.canTap(POPUP_MULTIREWARDS, "Video/Ready")) return true;
        game.tapScreen(Screen::current().size() / 2);
        game.wait(0.4);
        return false;
    });
    game.tap(POPUP_MULTIREWARDS, "Video/Ready");
}

std::shared_ptr<RewardResults> grantedChest(const ChestLoot& loot, ChestTypes type) {
    ChestFactory::GrantLoot(loot, false, false);
    return chestResult(loot, type);
}

std::shared_ptr<RewardResults> chestResult(const ChestLoot& loot, ChestTypes type) {
    ChestRewardContents contents;
    static_cast<ChestLoot&>(contents) = loot;
    contents.ChestType = type;
    return ChestRewardResults::Of(contents);
}

std::shared_ptr<RewardResults> grantedCard(const std::string& id, int amount) {
    publish(GrantCardsEvent{.AllCardsToGrant = {{id, amount}}});
    return MakeResults<RewardResults>(std::make_shared<RewardSpecificCard>(id, amount));
}

std::shared_ptr<RewardResults> gemsResult(double amount) {
    const auto gems = MakeResults<CurrencyRewardResults>(std::make_shared<RewardCurrency>(CurrencyTypes::Gem, amount));
    gems->Amount = amount;
    return gems;
}

std::shared_ptr<RewardResults> workerResult(int levelIndex) {
    const auto worker = resultOf<RewardWorker, WorkerRewardResults>();
    worker->WorkerLevelIndex = levelIndex;
    return worker;
}

std::shared_ptr<RewardResults> resultOf(RewardTypes kind) { return MakeResults<RewardResults>(MakeReward(kind)); }

ChestLoot lootOf(const std::vector<std::pair<CurrencyTypes, double>>& currencies,
                 const std::vector<CardCopies>& cards) {
    ChestLoot loot;
    for (const auto& [type, amount] : currencies) loot.CurrencyRewards[type] = amount;
    for (const CardCopies& copies : cards) {
        const CardInstance* card = ServiceUtilities::GetServiceItem<CardService>().GetCardInstance(copies.Id);
        loot.CardRewards[card ? card->CardRarity() : CardRarityTypes::Common].push_back(copies);
    }
    return loot;
}
