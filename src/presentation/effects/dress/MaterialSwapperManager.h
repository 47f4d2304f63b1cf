#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/Material.h"

class ModelView;

// Dresses the models of a character in other materials, in place of those they had before.
class MaterialSwapperManager : public Component {
public:
    std::vector<Ref<ModelView>> MeshRenderers, Renderers;

    void SetMaterials(const std::vector<const Material*>& materials);  // the last material that sets a variable counts

private:
    void Dress(ModelView& model, const std::vector<const Material*>& materials);

    struct Own {  // the variables of a model before the first change
        Ref<ModelView> model;
        Json vars;
    };
    std::vector<Own> _own;
};
