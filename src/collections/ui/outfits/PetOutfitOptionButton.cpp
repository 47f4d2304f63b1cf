#include "collections/ui/outfits/PetOutfitOptionButton.h"

#include "collections/outfits/PetOutfitsService.h"
#include "engine/scene/prefab.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(PetOutfitOptionButton, IsMainRenderOutfit, icon, background, lockGroup, selectedGroup, highlightedGroup,
        badgeGroup, ACTION(OnClicked))

static void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool isActive) {
    for (const Ref<SceneObject>& each : objects) each->setActive(isActive);
}

void PetOutfitOptionButton::SetInstance(PetOutfitInstance* outfit) { _outfit = outfit; }

PetOutfitInstance* PetOutfitOptionButton::Outfit() const { return _outfit.get(); }

void PetOutfitOptionButton::UpdateOutfit(bool isSelected, bool showBadging) {
    const PetOutfitData& data = _outfit->Data;
    if (icon) icon->SetSprite(data.OutfitIconAddress);
    if (background)
        background->SetSprite(IsMainRenderOutfit ? data.RenderBackgroundIconAddress : data.BackgroundIconAddress);
    SetAllActive(lockGroup, !_outfit->IsUnlocked());
    SetAllActive(selectedGroup, isSelected);
    SetAllActive(badgeGroup, showBadging);
}

void PetOutfitOptionButton::Highlighted(bool isHighlighted) { SetAllActive(highlightedGroup, isHighlighted); }

void PetOutfitOptionButton::OnClicked() {
    const std::function<void()> onClick = _onClick;  // a copy, because the call may replace _onClick
    if (_outfit && onClick) onClick();
}
