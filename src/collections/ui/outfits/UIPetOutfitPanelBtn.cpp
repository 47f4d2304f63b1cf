#include "collections/api/PetOutfitMessages.h"
#include "collections/outfits/PetOutfitsService.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/scene/prefab.h"
#include "level/api/LevelMessages.h"
#include "presentation/input/InputService.h"
#include "ui/widgets/NotificationIcon.h"

// The side button that opens the wardrobe, with a badge for new outfits. Hidden during events.
class UIPetOutfitPanelBtn : public Component {
public:
    UIPetOutfitPanelBtn() {
        on([this](const LevelLoadedEvent&) { Refresh(); });
        on([this](const SystemsUpdatedEvent&) { Refresh(); });
        on([this](const PetOutfitsUpdatedEvent&) { Refresh(); });
    }

    void UI_ButtonClicked() {
        if (InputService::CanTap()) publish(UIShowPetOutfitsPopupEvent());
    }

protected:
    Ref<SceneObject> groupHierarchy;
    Ref<NotificationIcon> newBadging;

private:
    void Refresh() {
        if (_activeCampaign->IsEvent()) return groupHierarchy->setActive(false);
        if (!_unlocks || !_outfits || !_outfits->PetOutfitSaveData()) return;
        groupHierarchy->setActive(_unlocks->CheckIsUnlocked(SystemUnlockingTypes::PetOutfits));
        if (_outfits->PetOutfitSaveData()->ShowBadging)
            newBadging->ShowNotificationBadgeAsCTA();
        else
            newBadging->Hide();
    }

    Inject<ActiveCampaign> _activeCampaign;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    InjectFromLevel<PetOutfitsService> _outfits;
};
CONTENT(UIPetOutfitPanelBtn, groupHierarchy, newBadging, ACTION(UI_ButtonClicked))
