#pragma once
#include <optional>

#include "engine/base/name_hash.h"
#include "engine/canvas/touch.h"
#include "engine/world/showcase.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "ui/rigs/PetWumbleRewardRenderTextureController.h"

// Shows a living character in a panel: _portrait->Show(visual, "RewardClaim"). The image borrows a rig for as long as
// it is seen. If it takes presses, the finger can spin the character, who is glad of a tap.
class CharacterImage : public ShowcaseImage, public Pressable {
public:
    void Show(const CharacterVisualElement& visual,
              NameHash animation = {});  // plays again whenever it comes into sight
    void Clear();
    void SetRigTemplate(std::string address);  // empty: the standard rig
    // Returns the rig; null until the end of the first frame that shows the image.
    PetWumbleRenderGroup* Rig() const { return _rig.get(); }

    Event<> OnTouched;
    void OnPointerDown(const Touch&) override;
    void OnPointerUp(const Touch& touch) override;

protected:
    void LateUpdate() override;
    void OnDisable() override;

    std::string _rigTemplate;

private:
    void ReturnRig();

    std::optional<CharacterVisualElement> _visual;
    NameHash _animation;
    bool _isLoaded = false;
    BorrowedRig _rig;
};
