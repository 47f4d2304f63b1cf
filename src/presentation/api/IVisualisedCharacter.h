#pragma once

struct CharacterVisualElement;

// Implemented by assets that provide a character's appearance.
class IVisualisedCharacter {
public:
    virtual const struct CharacterVisualElement& CharacterVisualElement() const = 0;

protected:
    ~IVisualisedCharacter() = default;
};
