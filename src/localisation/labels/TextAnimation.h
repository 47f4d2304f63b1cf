#pragma once
#include "engine/scene/scene.h"
#include "localisation/labels/TextEffect.h"
#include "localisation/labels/TextMeshEffect.h"

class Label;

ENUM(FadeInTypes, Typewriter, Fade)

// Lets the text of a label fade in, character by character, and animates the parts between effect tags. Belongs on the
// same object as the label.
class TextAnimation : public Component {
public:
    void FadeIn();  // begins with the first character
    void ShowFullText();
    bool IsFadingIn() const { return _fadeInAmount < 1; }
    Event<> OnCharacterFadeIn;  // called when further characters can be seen

    void SetEffects(std::vector<TextEffect> effects);  // Call this when the label gets a new text.

protected:
    void Awake() override;
    void OnEnable() override;
    void LateUpdate() override;

    FadeInTypes _fadeInType = FadeInTypes::Typewriter;
    FadeInSpeeds _fadeInSpeed = FadeInSpeeds::Normal;
    bool _fadeInText = false;  // whether the text fades in each time that it comes into sight

private:
    void UpdateFadeIn(std::vector<TextCharacter>& characters);
    void ApplyFadeIn(std::vector<TextCharacter>& characters);

    Ref<Label> _label;
    Asset<TextMeshEffectSet> _textMeshEffects = TextMeshEffectSet::ofTheGame();
    std::vector<TextEffect> _effects;
    float _fadeInAmount = 1;
    int _visibleCharacterCount = 0;
};
