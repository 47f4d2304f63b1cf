#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/Material.h"

class ModelView;

// Dresses the models of a character in other materials, in place of those they had before.
class MaterialSwapperManager : public Component {
public:
    std::vector<Ref<ModelView>> MeshRenderers, Renderers;

    void SetMaterials(const std::vector<const Material*>& materials);  // of several, the later ones go on top

private:
    void Dress(ModelView& model, const std::vector<const Material*>& materials);

    struct Own {  // what a model wore before the first change
        Ref<ModelView> model;
        Json vars;
    };
    std::vector<Own> _own;
};
