#pragma once
#include <optional>

#include "engine/base/name_hash.h"
#include "engine/canvas/touch.h"
#include "engine/world/showcase.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "ui/rigs/PetWumbleRewardRenderTextureController.h"

// Shows an animated character in a panel: _portrait->Show(visual, "RewardClaim"). The image borrows a rig for as long
// as it is seen. If the image takes presses, a finger can spin the character, and a tap makes the character cheer.
class CharacterImage : public ShowcaseImage, public Pressable {
public:
    // Shows the character. The animation plays again whenever the image comes into sight.
    void Show(const CharacterVisualElement& visual, NameHash animation = {});
    void Clear();
    void SetRigPrefab(std::string address);  // empty: the standard rig
    // Returns the rig; null until the end of the first frame that shows the image.
    PetWumbleRenderGroup* Rig() const { return _rig.get(); }

    Event<> OnTouched;
    void OnPointerDown(const Touch&) override;
    void OnPointerUp(const Touch& touch) override;

protected:
    void LateUpdate() override;
    void OnDisable() override;

    std::string _rigPrefab;

private:
    void ReturnRig();

    std::optional<CharacterVisualElement> _visual;
    NameHash _animation;
    bool _isLoaded = false;
    BorrowedRig _rig;
};
