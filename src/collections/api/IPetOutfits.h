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

// Tells the pet and the popups of cards about the pet's outfits. Without this service, the popups say nothing about
// outfits.
class IPetOutfits {
public:
    virtual std::vector<PetOutfitInfo> DescribeOutfits() const = 0;  // sorted by group, then in the group's order
    virtual PetOutfitInfo DescribeSelectedOutfit() const = 0;        // has no visual until the save is loaded
    // Tells whether an outfit was unlocked and is still to be presented.
    virtual bool HasOutfitRewarded() const = 0;
    virtual void ClearOutfitRewarded() = 0;

protected:
    ~IPetOutfits() = default;
};

// A component that presents a newly unlocked outfit. The popup that upgrades a card has one on its page "Outfit".
class IPetOutfitReveal {
public:
    virtual void Setup() = 0;  // the pet stays hidden until Play
    virtual Task<> Play() = 0;
    virtual void CleanUpSequence() = 0;

protected:
    ~IPetOutfitReveal() = default;
};
