#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "ui/rigs/ModelImage.h"

namespace {
// Shows an animated blossom in a panel.
class BlossomPortrait : public ModelImage {
public:
    BlossomPortrait() { _rigPrefab = "views/BlossomRig"; }

protected:
    void Dress(ModelView& model) override { model.setShape("derizurodoru_wilt", _wilted); }

    float _wilted = 0;  // how far the blossom has wilted, from 0 to 1
};
}  // namespace
CONTENT(BlossomPortrait, _wilted)
