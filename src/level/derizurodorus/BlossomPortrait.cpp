#include "engine/scene/template.h"
#include "engine/world/model_view.h"
#include "ui/rigs/OwnRigImage.h"

namespace {
// Shows an animated blossom in a panel.
class BlossomPortrait : public OwnRigImage {
public:
    BlossomPortrait() { _rigTemplate = "views/BlossomRig"; }

protected:
    void Dress(ModelView& model) override { model.setShape("derizurodoru_wilt", _wilted); }

    float _wilted = 0;  // how far the blossom has wilted, from 0 to 1
};
}  // namespace
CONTENT(BlossomPortrait, _wilted)
