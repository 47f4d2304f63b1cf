#pragma once
#include "core/text/LocID.h"
#include "engine/base/task.h"

struct CharacterVisualElement;

struct PetOutfitInfo {
    std::string ID;
    LocID OutfitDisplayName;
    std::string CardRequiredToUnlock;  // empty if the outfit needs no card
    int LevelOfCardToUnlock = 0;
    bool IsUnlocked = false;
    const CharacterVisualElement* Visual = nullptr;
};

// Provides the pet's outfits to the pet itself and to the card popups. Without this service, the popups do not mention
// outfits.
class IPetOutfits {
public:
    virtual std::vector<PetOutfitInfo> DescribeOutfits() const = 0;  // group by group, in the order of the settings
    virtual PetOutfitInfo DescribeSelectedOutfit() const = 0;        // `Visual` is null until the save is loaded
    // Returns whether a newly unlocked outfit still has to be presented.
    virtual bool HasOutfitRewarded() const = 0;
    virtual void ClearOutfitRewarded() = 0;

protected:
    ~IPetOutfits() = default;
};

// A component that presents a newly unlocked outfit. The card upgrade popup has one on its "Outfit" page.
class IPetOutfitReveal {
public:
    virtual void Setup() = 0;  // the pet stays hidden until Play is called
    virtual Task<> Play() = 0;
    virtual void CleanUpSequence() = 0;

protected:
    ~IPetOutfitReveal() = default;
};
