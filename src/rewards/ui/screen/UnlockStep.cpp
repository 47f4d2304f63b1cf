#include "rewards/ui/screen/UnlockStep.h"

#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "engine/base/error.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/RewardResults.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/cards/CardUI.h"

CONTENT(UnlockStep, townText, townGroup, unlockAnim, ACTION(OnTap))
CONTENT(CardUnlockUI, BASE(UnlockStep), cardUI, titleText)

Task<> UnlockStep::Unlock(CollectibleTile* tile, int townLevel) {
    townGroup->setActive(townLevel > 0 && !_activeCampaign->IsEvent());  // a card from a chest has no unlock level
    townText->Set({LocID("HUD_Quarry_utnrtyt"), {std::to_string(townLevel)}});
    tile->UnlockCard();
    _punch = punchScale(*this, tile->object(), unlockAnim);
    _wasTapped = false;
    co_await until([this] { return _wasTapped; });
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void UnlockStep::OnTap() {
    _wasTapped = true;
    _punch.finish();
}

Task<> CardUnlockUI::Play(std::shared_ptr<const RewardResults> results) {
    const auto& unlocked = dynamic_cast<const CardUnlockingRewardResults&>(*results);
    CardInstance* card = InjectFromLevel<CardService>()->GetCardInstance(unlocked.CardID);
    if (!card) throw Error("There is no card '{}' to show", unlocked.CardID);
    titleText->Set(LocID(card->OwnsCard() ? "Card_Won" : "Card_Unlocked"));
    cardUI->SetCardData(*card, /*forceLockedState*/ true);
    co_await Unlock(cardUI.get(), unlocked.levelUnlocked);
}
