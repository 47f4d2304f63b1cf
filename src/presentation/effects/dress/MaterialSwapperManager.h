#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/Material.h"

class ModelView;

// Applies materials to a character's models, replacing those applied before.
class MaterialSwapperManager : public Component {
public:
    std::vector<Ref<ModelView>> MeshRenderers, Renderers;

    void SetMaterials(const std::vector<const Material*>& materials);  // later materials override earlier ones

private:
    void Dress(ModelView& model, const std::vector<const Material*>& materials);

    struct Own {  // a model's original variables, from before the first swap
        Ref<ModelView> model;
        Json vars;
    };
    std::vector<Own> _own;
};
