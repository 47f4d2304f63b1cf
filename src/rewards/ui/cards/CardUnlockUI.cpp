#include "rewards/ui/cards/CardUnlockUI.h"

#include "core/config/ActiveCampaign.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/ui/cards/CardUI.h"

CONTENT(CardUnlockUI, townText, townGroup, cardUI, unlockAnim, ACTION(OnTap))

Task<> CardUnlockUI::StartSequence(std::vector<Ref<CardInstance>> unlockedCards, int townLevel) {
    townGroup->setActive(townLevel > 0 && !_activeCampaign->IsEvent());  // a card from a chest names no level
    townText->Set({LocID("HUD_Quarry_utnrtyt"), {std::to_string(townLevel)}});
    for (const Ref<CardInstance>& card : unlockedCards) {
        if (card) co_await RevealUnlockedCard(card);
    }
    OnFinished();
}

Task<> CardUnlockUI::RevealUnlockedCard(Ref<CardInstance> card) {
    cardUI->SetCardData(*card, /*forceLockedState*/ true);
    cardUI->UnlockCard();
    _punch = punchScale(*this, cardUI->object(), unlockAnim);
    _wasTapped = false;
    co_await until([this] { return _wasTapped; });
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void CardUnlockUI::OnTap() {
    _wasTapped = true;
    _punch.finish();
}
