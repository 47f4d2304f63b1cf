#pragma once
#include "core/application/FromLevel.h"
#include "localisation/LocStruct.h"
#include "ui/panels/UIPanel.h"

class CardService;
class CharacterImage;
class IMetaWumbleInfo;
class PetOutfitOptionButton;
class PetOutfitsService;
class PooledItems;
class RarityMarker;
class UILocLabelTextMesh;
struct PetOufitGroupData;
struct PetOutfitData;
struct PetOutfitInstance;
struct UIShowPetOutfitsPopupEvent;

// The pet's wardrobe: a tile for each group, a moving preview, and the variants of the previewed group. A tap dresses
// the pet, or says what the outfit asks for. What was looked at is new no longer.
class PetOutfitsPopup : public UIPanel_Popup {
public:
    PetOutfitsPopup();
    void OnShowPopup(const UIShowPetOutfitsPopupEvent& request);
    void UI_ShowLinkedCardButton();
    void UI_ShowLinkedMetaWumbleButton();

protected:
    void Update() override;
    void OnSeen() override;
    void OnHideCalled() override;

    Ref<PooledItems> groupButtons;
    std::vector<Ref<PetOutfitOptionButton>> petOutfitVarients;
    Ref<PetOutfitOptionButton> selectedOutfitButton;
    Ref<CharacterImage> petImage;
    Ref<UILocLabelTextMesh> outfitTitle, lockedMessage, toolTipMessage;
    Ref<RarityMarker> rarityMarker;
    Ref<SceneObject> cardButton, wumbleButton;
    Ref<SceneObject> toolTip, toolTipArrow;  // the box keeps its place; its arrow goes to the tile

private:
    PetOutfitInstance* Previewed() const;
    void SetupAllOutfitButtons();
    void SetupSelectedOutfit(PetOutfitInstance& outfit);
    void SetupVariantButtons(const PetOutfitInstance& previewed);
    void UpdateAllOutfits();
    void ClearAllGroupBadging();
    void SelectOutfit(PetOutfitInstance& ofGroup);
    void SelectVariant(int index);
    Task<> ShowLockedToolTip(Ref<PetOutfitOptionButton> button);
    PetOutfitInstance& FaceOf(const PetOufitGroupData& group) const;
    LocStruct Requirement(const PetOutfitData& outfit, LocID ofCard, LocID ofWumble) const;
    int GetTotalCardsToUnlock(const PetOutfitData& outfit) const;
    int GetTotalWumblesToUnlock(const PetOutfitData& outfit) const;

    FromLevel<PetOutfitsService> _outfits;
    FromLevel<CardService> _cardService;
    FromLevel<IMetaWumbleInfo> _wumbles;
    Task<> _toolTipTime;
};
