#include "localisation/labels/TextMeshEffect.h"

#include "engine/base/game.h"

CONTENT(TextMeshEffect, code, bold, italic, colour, fadeInSpeed)
CONTENT(ShakeTextMeshEffect, BASE(TextMeshEffect), shakeFrequency, shakeAmplitude, baseScale, scaleShakeFrequency,
        scaleShakeAmplitude)
CONTENT(TextSizeMeshEffect, BASE(TextMeshEffect), textScale)
CONTENT(TextMeshEffectSet, SlowFadeInSpeed, NormalFadeInSpeed, FastFadeInSpeed, Effects)

// Scales a character around a centre and offsets it, relative to its original position.
static void Move(TextCharacter& character, Vec2 centre, float scale, Vec2 offset) {
    for (int i = 0; i < 4; ++i) character.corners[i] = centre + (character.box.corner(i) - centre) * scale + offset;
}

void TextMeshEffect::ApplyEffect(std::span<TextCharacter> characters) const {
    if (!colour) return;
    const Color8 wanted = *colour;
    for (TextCharacter& character : characters) {
        for (Color8& corner : character.colors) corner = wanted.withAlpha(corner.a);
    }
}

void ShakeTextMeshEffect::ApplyEffect(std::span<TextCharacter> characters) const {
    TextMeshEffect::ApplyEffect(characters);
    const float time = float(Game::current().time());
    float row = 0;
    for (TextCharacter& character : characters) {
        const auto noise = [&](float frequency, float place) { return 2 * perlin(time * frequency, place) - 1; };
        const Vec2 offset = Vec2{noise(shakeFrequency, row), noise(shakeFrequency, row + 2000)} * shakeAmplitude;
        const float scale = baseScale + noise(scaleShakeFrequency, row) * scaleShakeAmplitude;
        Move(character, character.box.center(), scale, offset);
        row += 100;
    }
}

void TextSizeMeshEffect::ApplyEffect(std::span<TextCharacter> characters) const {
    TextMeshEffect::ApplyEffect(characters);
    if (characters.empty()) return;
    const Vec2 centre = (characters.front().box.center() + characters.back().box.center()) / 2;
    for (TextCharacter& character : characters) Move(character, centre, textScale, {});
}

float TextMeshEffectSet::GetFadeInSpeed(FadeInSpeeds speed) const {
    return speed == FadeInSpeeds::Slow   ? SlowFadeInSpeed
           : speed == FadeInSpeeds::Fast ? FastFadeInSpeed
                                         : NormalFadeInSpeed;
}
