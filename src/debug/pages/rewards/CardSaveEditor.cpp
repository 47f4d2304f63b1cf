#include "debug/pages/rewards/CardSaveEditor.h"

#include <algorithm>
#include <utility>

#include "core/save/SaveMessages.h"
#include "engine/base/log.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CardSettings.h"

void CardSaveEditor::ChangeLevel(CardSaveData& record, int level) const {
    if (record.CardLevel == level) return;
    publish(CardUpgradedEvent{record.CardID, std::exchange(record.CardLevel, level), level});
    publish(CardUpdatedEvent{record.CardID});
}

void CardSaveEditor::SetCardLevel(const CardData& card, int level) const {
    if (!Find(card.name())) publish(GrantCardsEvent{.AllCardsToGrant = {{card.name(), 1}}});
    CardSaveData* record = Find(card.name());
    if (!record) return logError("[FactoryDebugs] Unable to locate the card save data for the card '{}'", card.name());
    level = std::clamp(level, 0, card.StatValueDefinition.MaxLevel());
    if (record->CardLevel == level) return;
    ChangeLevel(*record, level);
    publish(CardsUpdatedEvent());
    publish(SaveGameEvent{.Source = "Debug Card Set Level"});
}
