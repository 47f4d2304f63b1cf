#pragma once

struct CharacterVisualElement;

// An asset that has a character to show.
class IVisualisedCharacter {
public:
    virtual const struct CharacterVisualElement& CharacterVisualElement() const = 0;

protected:
    ~IVisualisedCharacter() = default;
};
