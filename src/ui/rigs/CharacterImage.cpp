#include "ui/rigs/CharacterImage.h"

#include <utility>

#include "engine/canvas/screen.h"
#include "ui/HUDTabScreen.h"
#include "ui/rigs/PetWumbleRenderGroup.h"

CONTENT(CharacterImage, "rig", _rigPrefab, "color", _color, "takesPresses", _takesPresses)

void CharacterImage::Show(const CharacterVisualElement& visual, NameHash animation) {
    _visual = visual;
    _animation = animation;
    _isLoaded = false;
}

void CharacterImage::Clear() {
    _visual.reset();
    ReturnRig();
}

void CharacterImage::SetRigPrefab(std::string address) {
    _rigPrefab = std::move(address);
    ReturnRig();
}

// Loads the character here and not in Show, because the character is tied to the current game state, and a popup may
// call Show before it sets its own state.
void CharacterImage::LateUpdate() {
    if (!_visual || std::exchange(_isLoaded, true)) return;
    if (!_rig) {
        auto& rigs = object().scope().get<PetWumbleRewardRenderTextureController>();
        _rig = _rigPrefab.empty() ? rigs.CreateStandardWumbleRender() : rigs.CreateCustomWumbleRender(_rigPrefab);
        if (!_rig) return;
        setShowcase(&_rig->Texture());
    }
    // On a tab's screen, tie the character to the screen's own state, because a popup may be open over the screen when
    // the character changes.
    const auto* tab = object().getAbove<HUDTabScreen>();
    _rig->LoadWorkerArt(*_visual, _animation, tab ? std::optional(tab->GameState()) : std::nullopt);
}

void CharacterImage::OnDisable() {
    ShowcaseImage::OnDisable();
    ReturnRig();
}

void CharacterImage::ReturnRig() {
    setShowcase(nullptr);
    _rig = {};
    _isLoaded = false;
}

void CharacterImage::OnPointerDown(const Touch&) {
    if (_rig) _rig->IsDragging();
    OnTouched();
}

void CharacterImage::OnPointerUp(const Touch& touch) {
    const bool isTap = length(touch.position - touch.start) < Screen::current().area().width / 50;
    if (_rig && isTap) _rig->SetWumbleAnimation("RewardClaim");
}
