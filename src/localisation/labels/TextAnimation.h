#pragma once
#include "engine/scene/scene.h"
#include "localisation/labels/TextEffect.h"
#include "localisation/labels/TextMeshEffect.h"

class Label;

ENUM(FadeInTypes, Typewriter, Fade)

// Fades in the text of a label character by character, and animates the parts between effect tags. Add this component
// to the label's object.
class TextAnimation : public Component {
public:
    void FadeIn();  // restarts from the first character
    void ShowFullText();
    bool IsFadingIn() const { return _fadeInAmount < 1; }
    Event<> OnCharacterFadeIn;  // called when more characters have become visible

    void SetEffects(std::vector<TextEffect> effects);  // call this when the label's text changes

protected:
    void Awake() override;
    void OnEnable() override;
    void LateUpdate() override;

    FadeInTypes _fadeInType = FadeInTypes::Typewriter;
    FadeInSpeeds _fadeInSpeed = FadeInSpeeds::Normal;
    bool _fadeInText = false;  // whether the text fades in whenever this component is enabled

private:
    void UpdateFadeIn(std::vector<TextCharacter>& characters);
    void ApplyFadeIn(std::vector<TextCharacter>& characters);

    Ref<Label> _label;
    Asset<TextMeshEffectSet> _textMeshEffects = TextMeshEffectSet::ofTheGame();
    std::vector<TextEffect> _effects;
    float _fadeInAmount = 1;
    int _visibleCharacterCount = 0;
};
