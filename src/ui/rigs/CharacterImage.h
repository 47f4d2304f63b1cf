#pragma once
#include <optional>

#include "engine/base/name_hash.h"
#include "engine/canvas/touch.h"
#include "engine/world/showcase.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "ui/rigs/PetWumbleRewardRenderTextureController.h"

// Shows an animated character in a panel: _portrait->Show(visual, "RewardClaim"). The image borrows a pooled rig while
// it is visible. If it takes presses, the player can spin the character by dragging, and make it cheer with a tap.
class CharacterImage : public ShowcaseImage, public Pressable {
public:
    // Shows the character. The animation plays again each time the image becomes visible.
    void Show(const CharacterVisualElement& visual, NameHash animation = {});
    void Clear();
    void SetRigPrefab(std::string address);  // an empty address selects the standard rig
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
