#include "presentation/effects/dress/MaterialSwapperManager.h"

#include <algorithm>

#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"

CONTENT(MaterialSwapperManager, MeshRenderers, Renderers)

void MaterialSwapperManager::SetMaterials(const std::vector<const Material*>& materials) {
    for (const auto* models : {&MeshRenderers, &Renderers}) {
        for (const Ref<ModelView>& model : *models) {
            if (model) Dress(*model, materials);
        }
    }
}

void MaterialSwapperManager::Dress(ModelView& model, const std::vector<const Material*>& materials) {
    auto own = std::ranges::find_if(_own, [&](const Own& each) { return each.model == &model; });
    if (own == _own.end()) own = _own.insert(own, {Ref<ModelView>(&model), model.vars()});
    Json vars = own->vars;
    for (const Material* material : materials) {
        if (!material) continue;
        for (const Json::Member& var : material->Vars.members()) vars.set(var.name, var.value);
    }
    model.setVars(vars);
    model.setInFront(false);  // a previous user of the pooled model may have drawn it in front of the UI
}
