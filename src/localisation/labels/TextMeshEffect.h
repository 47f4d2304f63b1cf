#pragma once
#include <memory>
#include <span>

#include "engine/data/content.h"
#include "engine/text/layout.h"

ENUM(FadeInSpeeds, Normal, Slow, Fast, Instant)

// Restyles or animates the characters between two tags: {shake}like this{/shake}.
struct TextMeshEffect : LivingObject {
    ~TextMeshEffect() override { end(); }
    // Called in each frame, before the characters are drawn.
    virtual void ApplyEffect(std::span<TextCharacter> characters) const;

    std::string code;
    bool bold = false, italic = false;
    std::optional<Color> colour;
    std::optional<FadeInSpeeds> fadeInSpeed;
};

// Makes each character shake and pulsate independently. shakeAmplitude is in canvas units, scaleShakeAmplitude is a
// fraction of the character's size.
struct ShakeTextMeshEffect : TextMeshEffect {
    void ApplyEffect(std::span<TextCharacter> characters) const override;
    float shakeFrequency = 0, shakeAmplitude = 0;
    float baseScale = 1, scaleShakeFrequency = 0, scaleShakeAmplitude = 0;
};

// Scales all characters between the tags together, around their common centre.
struct TextSizeMeshEffect : TextMeshEffect {
    void ApplyEffect(std::span<TextCharacter> characters) const override;
    float textScale = 1;
};

// The available text effects, and the fade-in speeds in characters per second.
struct TextMeshEffectSet : AssetObject {
    static Asset<TextMeshEffectSet> ofTheGame() { return Asset<TextMeshEffectSet>("localisation/TextMeshEffects"); }
    float GetFadeInSpeed(FadeInSpeeds speed) const;

    float SlowFadeInSpeed = 10, NormalFadeInSpeed = 50, FastFadeInSpeed = 90;
    std::vector<std::unique_ptr<TextMeshEffect>> Effects;
};
