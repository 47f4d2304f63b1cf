#include "engine/animation/animator.h"
#include "engine/scene/template.h"
#include "engine/world/model_view.h"
#include "engine/world/showcase.h"

namespace {
// A living blossom in a panel. Its rig exists for as long as it is seen.
class BlossomPortrait : public ShowcaseImage {
protected:
    void OnEnable() override {
        ShowcaseImage::OnEnable();
        _rig = &spawn("views/BlossomRig", object().scope());
        _rig->getBelow<ModelView>()->setShape("derizurodoru_wilt", _wilted);
        setShowcase(_rig->get<Showcase>());
    }
    void OnDisable() override {
        if (_rig) _rig->destroy();
        ShowcaseImage::OnDisable();
    }

    float _wilted = 0;  // up to 1

private:
    Ref<SceneObject> _rig;
};
}  // namespace
CONTENT(BlossomPortrait, _wilted)
