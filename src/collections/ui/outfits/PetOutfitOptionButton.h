#pragma once
#include <functional>
#include <utility>

#include "engine/scene/scene.h"

class AddressableImage;
struct PetOutfitInstance;

// Shows one outfit in the wardrobe: as a group tile, as a variant tile or as the large preview.
class PetOutfitOptionButton : public Component {
public:
    void SetupOutfitButton(std::function<void()> onClick) { _onClick = std::move(onClick); }
    void SetInstance(PetOutfitInstance* outfit);
    PetOutfitInstance* Outfit() const;
    void UpdateOutfit(bool isSelected, bool showBadging);
    void Highlighted(bool isHighlighted);
    void OnClicked();

protected:
    bool IsMainRenderOutfit = false;
    Ref<AddressableImage> icon, background;  // either may be null
    std::vector<Ref<SceneObject>> lockGroup, selectedGroup, highlightedGroup, badgeGroup;

private:
    Ref<PetOutfitInstance> _outfit;
    std::function<void()> _onClick;
};
