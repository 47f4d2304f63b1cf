#include "rewards/ui/screen/CardPieces.h"

#include "core/application/FromLevel.h"
#include "engine/base/error.h"
#include "engine/scene/template.h"
#include "rewards/api/RewardResults.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/cards/CardUnlockUI.h"

CONTENT(CardRewardTile, "card", _card)
CONTENT(CardUnlockStep, "unlock", _unlock)

void CardRewardTile::SetCardData(CardInstance& card, const std::string& campaignId) {
    _card->SetCardData(card, false, campaignId);
}

void CardRewardTile::SetFakeCardRewardAmount(int heldAfter, int gained) {
    _card->SetFakeCardRewardAmount(heldAfter, gained);
}

void CardRewardTile::ShowRewardAmounts() { _card->ShowRewardAmounts(); }

void CardRewardTile::SetFaceUp(bool isFaceUp) { _card->SetFaceUp(isFaceUp); }

Task<> CardRewardTile::PlayRewardAmount() { return _card->PlayCardRewardAmount(); }

void CardRewardTile::ResetCardGranting() {
    _card->ResetCardGranting();
    _card->RefreshCardData(false);
}

void CardRewardTile::TriggerCardReveal(float duration, float delay) { _card->TriggerCardReveal(duration, delay); }

Task<> CardUnlockStep::Play(std::shared_ptr<const RewardResults> results) {
    const auto& unlocked = dynamic_cast<const CardUnlockingRewardResults&>(*results);
    CardInstance* card = FromLevel<CardService>()->GetCardInstance(unlocked.CardID);
    if (!card) throw Error(format("There is no card '{}' to show", unlocked.CardID));
    co_await _unlock->StartSequence({card}, unlocked.levelUnlocked);
}
