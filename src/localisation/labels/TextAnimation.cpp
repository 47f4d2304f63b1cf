#include "localisation/labels/TextAnimation.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/label.h"

CONTENT(TextAnimation, _fadeInType, _fadeInSpeed, _fadeInText)

static std::span<TextCharacter> CharactersOf(const TextEffect& effect, std::vector<TextCharacter>& characters) {
    const auto from = [&](int place) {
        return std::ranges::find_if(characters, [place](const TextCharacter& each) { return each.source >= place; });
    };
    return {from(effect.Start), from(effect.End)};
}

void TextAnimation::Awake() { _label = object().get<Label>(); }

void TextAnimation::OnEnable() {
    if (_fadeInText) FadeIn();
}

void TextAnimation::FadeIn() {
    _fadeInAmount = 0;
    _visibleCharacterCount = 0;
}

void TextAnimation::ShowFullText() {
    _fadeInAmount = 1;
    if (_label) _label->setStyle(_label->style());  // resets the position and colour of all characters
}

void TextAnimation::SetEffects(std::vector<TextEffect> effects) {
    _effects = std::move(effects);
    if (IsFadingIn()) FadeIn();
}

void TextAnimation::LateUpdate() {
    if (!_label || (_effects.empty() && !IsFadingIn())) return;
    if (IsFadingIn()) UpdateFadeIn(_label->layout().characters);
    // Get the layout again, because it is rebuilt when the fade-in ends.
    std::vector<TextCharacter>& characters = _label->layout().characters;
    if (IsFadingIn()) ApplyFadeIn(characters);
    for (const TextEffect& effect : _effects) effect.Effect->ApplyEffect(CharactersOf(effect, characters));
    _label->changed();
}

void TextAnimation::UpdateFadeIn(std::vector<TextCharacter>& characters) {
    const float count = float(characters.size());
    FadeInSpeeds speed = _fadeInSpeed;
    for (const TextEffect& effect : _effects) {
        const std::span<TextCharacter> part = CharactersOf(effect, characters);
        const long start = part.data() - characters.data(), reached = std::lround(_fadeInAmount * count);
        const bool isReached = start <= reached && reached <= start + long(part.size());
        if (isReached && effect.Effect->fadeInSpeed) speed = *effect.Effect->fadeInSpeed;
    }
    const bool isInstant = speed == FadeInSpeeds::Instant || characters.empty() || !_textMeshEffects;
    _fadeInAmount +=
        isInstant ? 1 : float(Game::current().frameTime()) * _textMeshEffects->GetFadeInSpeed(speed) / count;
    if (!IsFadingIn()) ShowFullText();
}

void TextAnimation::ApplyFadeIn(std::vector<TextCharacter>& characters) {
    const float last = std::max(1.f, float(characters.size()) - 1);
    int visible = 0;
    for (size_t i = 0; i < characters.size(); ++i) {
        const float threshold = float(i) / last;
        float alpha = threshold < _fadeInAmount;
        visible += threshold < _fadeInAmount;
        if (_fadeInType == FadeInTypes::Fade) {
            const float from = std::max(threshold - 0.05f, 0.f), to = std::min(threshold + 0.05f, 1.f);
            alpha = clamp((_fadeInAmount - from) / (to - from), 0.f, 1.f);
        }
        for (Color8& corner : characters[i].colors) corner.a = uint8_t(alpha * 255);
    }
    if (visible <= _visibleCharacterCount) return;
    _visibleCharacterCount = visible;
    OnCharacterFadeIn();
}
