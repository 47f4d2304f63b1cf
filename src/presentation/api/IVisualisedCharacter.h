#pragma once

struct CharacterVisualElement;

// Implemented by assets that have a character to show.
class IVisualisedCharacter {
public:
    virtual const struct CharacterVisualElement& CharacterVisualElement() const = 0;

protected:
    ~IVisualisedCharacter() = default;
};
