#include "level/rewards/ActivationRewardPayout.h"

#include "core/application/InjectFromLevel.h"
#include "core/save/CampaignProgress.h"
#include "level/api/ActivatableSettings.h"
#include "level/api/ObstacleGridObject.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardService.h"

void ActivationRewardPayout::UnlockCard(const std::string& cardId, RewardResultsList& results) const {
    if (cardId.empty()) return;
    const CardInstance* card = InjectFromLevel<CardService>()->GetCardInstance(cardId);
    // A disabled card has no instance. In the main campaign, it is saved as owned, in case it is enabled again.
    if (!card) return publish(GrantCardsEvent{{{cardId, 0}}});
    if (card->OwnsCard()) return;  // the player may already have the card from a chest
    publish(ManualUnlockCardEvent{cardId});
    const auto unlocked = CardUnlockingRewardResults::Of(cardId);
    unlocked->ShowLevelUnlocked = true;
    unlocked->levelUnlocked = Progress.CurrentLevelIndex() + 1;
    results.push_back(unlocked);
}

void ActivationRewardPayout::GrantChest(ChestParameters chest, RewardResultsList& results) const {
    chest.ProgressionLevel = Progress.CurrentRewardProgressionLevel();
    chest.CollectionMethod = ChestCollectionMethodTypes::FromActivation;
    results.push_back(ChestRewardResults::Of(Chests.GrantChestContents(chest)));
}

ChestParameters ActivationRewardPayout::ChestOf(const IncomeGeneratorInstance& factory) const {
    ChestParameters chest{.ChestType = Settings.FactoryChestReward};
    if (const auto& fixed = factory.LevelData().ActivationChestOverrideSettingsName) {
        chest.ChestType = fixed->ChestToReward;
        chest.FixedContents = fixed;
    }
    const CardInstance* card = factory.Cards.GetAutomationCard();
    if (card && !card->OwnsCard()) chest.GuaranteedCards = {card->CardID()};
    chest.GridPos = factory.Model() ? ToGridVector(factory.Model()->object().position()) : factory.IdPos();
    return chest;
}

void ActivationRewardPayout::GrantFor(const IncomeGeneratorInstance& factory, RewardResultsList& results) const {
    UnlockCard(factory.LevelData().UnlockOnActivationCardID, results);
    GrantChest(ChestOf(factory), results);
}
