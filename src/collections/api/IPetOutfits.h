#pragma once
#include <string>

struct CharacterVisualElement;

// What the pet wears.
class IPetOutfits {
public:
    virtual const CharacterVisualElement* SelectedLook() const = 0;  // null until the save is known
    virtual std::string SelectedOutfitID() const = 0;

protected:
    ~IPetOutfits() = default;
};
