#include "collections/api/PetOutfitMessages.h"
#include "collections/outfits/PetOutfitsService.h"
#include "core/application/InjectFromLevel.h"
#include "engine/canvas/button.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/ui/cards/CardUI.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/widgets/AddressableImage.h"

// The second page of the card upgrade popup. Shows the outfit that the upgrade has earned, with a button to equip it.
class PetOutfitRewardSequenceUI : public Component, public IPetOutfitReveal {
public:
    void Setup() override {
        CleanUpSequence();
        const auto& rewarded = _outfits->OutfitRewarded();
        _outfit = rewarded ? _outfits->FindOutfit(rewarded->PetOutfitID) : nullptr;
        if (!_outfit) return;
        rarityMarker->SetOutfitRarity(_outfit->Data.RarityType);
        outfitName->Set(_outfit->Data.OutfitDisplayName);
        background->SetSprite(_outfit->Data.PanelBackgroundIconAddress);
        equipLabel->Set(LocID("Outfit_Equip"));
        equipButton->setInteractable(true);
    }

    Task<> Play() override {
        if (!_outfit) co_return;
        publish(PetUnlockAudioEvent());
        petImage->Show(_outfit->Data.CharacterVisualElement, "RewardClaim");
        particles->play();
    }

    void CleanUpSequence() override {
        particles->stop();
        petImage->Clear();
    }

    void EquipOutfit() {
        if (!_outfit) return;
        equipLabel->Set(LocID("Outfit_Equipped"));
        equipButton->setInteractable(false);
        publish(SelectNewOutfitEvent{_outfit->ID});
    }

protected:
    Ref<Button> equipButton;
    Ref<UILocLabelTextMesh> equipLabel, outfitName;
    Ref<RarityMarker> rarityMarker;
    Ref<AddressableImage> background;
    Ref<CharacterImage> petImage;
    Ref<ParticleSystem> particles;

private:
    InjectFromLevel<PetOutfitsService> _outfits;
    Ref<PetOutfitInstance> _outfit;
};
CONTENT(PetOutfitRewardSequenceUI, equipButton, equipLabel, outfitName, rarityMarker, background, petImage, particles,
        ACTION(EquipOutfit))
