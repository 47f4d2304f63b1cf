#include "engine/physics/layers.h"

#include <algorithm>

#include "engine/base/one_per_game.h"
#include "engine/data/content.h"

struct LayerNames {
    std::vector<std::string> all;  // layer names, indexed by bit

    LayerNames() {
        Json json;
        if (!ContentFiles::readJson("physics_layers", json)) return;
        fromJson(all, json, {"physics_layers"});
        if (all.size() > 32) FieldReader("").error(json, "there are at most 32 layers");
    }
};
static const std::vector<std::string>& layerNames() { return onePerGame<LayerNames>().all; }

void JsonConverter<LayerMask>::write(const LayerMask& mask, Json& json) {
    json = Json::list();
    for (size_t i = 0; i < layerNames().size(); ++i) {
        if (mask.bits >> i & 1) json.add(layerNames()[i]);
    }
}

bool JsonConverter<LayerMask>::read(LayerMask& mask, const Json& json, FieldReader& reader) {
    if (!json.isText() && !json.isList()) return false;
    LayerMask result;
    const auto add = [&](const Json& name) {
        const auto& names = layerNames();
        const size_t bit = size_t(std::find(names.begin(), names.end(), name.asText()) - names.begin());
        if (bit < std::min<size_t>(names.size(), 32)) {
            result.bits |= 1u << bit;
        } else {
            reader.error(name,
                         format("there is no physics layer {}{}", name.write(), didYouMean(name.asText(), names)));
        }
    };
    if (json.isText()) add(json);
    for (const Json& item : json.items()) add(item);
    mask = result;
    return true;
}
