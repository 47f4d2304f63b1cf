#pragma once
#include "core/text/LocID.h"
#include "engine/base/task.h"

struct CharacterVisualElement;

struct PetOutfitInfo {
    std::string ID;
    LocID OutfitDisplayName;
    std::string CardRequiredToUnlock;  // empty for none
    int LevelOfCardToUnlock = 0;
    bool IsUnlocked = false;
    const CharacterVisualElement* Visual = nullptr;
};

// What the pet and the popups of cards ask about the pet's outfits. Where a level has no such service, no outfit needs
// a card.
class IPetOutfits {
public:
    virtual std::vector<PetOutfitInfo> DescribeOutfits() const = 0;  // those of a group in its order
    virtual PetOutfitInfo DescribeSelectedOutfit() const = 0;        // without a visual until the save is known
    // One that was unlocked, and is still to be presented.
    virtual bool HasOutfitRewarded() const = 0;
    virtual void ClearOutfitRewarded() = 0;

protected:
    ~IPetOutfits() = default;
};

// A component that presents that outfit. The upgrade of a card looks for one in its page "Outfit".
class IPetOutfitReveal {
public:
    virtual void Setup() = 0;  // the pet stays hidden
    virtual Task<> Play() = 0;
    virtual void CleanUpSequence() = 0;

protected:
    ~IPetOutfitReveal() = default;
};
