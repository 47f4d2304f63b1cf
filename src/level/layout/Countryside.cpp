#include "level/layout/Countryside.h"

#include "core/util/Random.h"
#include "engine/canvas/screen.h"
#include "engine/world/model_view.h"

CONTENT(Countryside, layers, seed, middle, height, rows, castsShadows, look)

static constexpr float edge = 3.5f;        // columns from the middle of the road to its edge
static constexpr float halfHeight = 9.5f;  // half of the camera's visible height in a level, in world units
// A piece's near edge is assumed to be at this fraction of the piece's distance from the road.
static constexpr float nearest = 0.65f;

void Countryside::Awake() {
    _pieces = &object().addChild("Countryside");
    Furnish();
    on(Screen::current().onResized, &Countryside::Furnish);
}

void Countryside::SetLook(const Json& variables) {
    look = variables;
    for (const SceneObject* piece : _pieces->children()) piece->get<ModelView>()->setVars(look);
}

// Adds the pieces that a wider window reveals. Narrowing the window removes none.
void Countryside::Furnish() {
    const Vec2 window = Screen::current().size();
    const float reach = halfHeight * window.x / window.y;
    if (reach <= _reach) return;
    for (size_t i = 0; i < layers.size(); ++i) {
        for (const int side : {-1, 1})
            if (layers[i].side != -side) Place(layers[i], int(i), side, reach);
    }
    _reach = reach;
}

void Countryside::Place(const CountrysideLayer& layer, int number, int side, float reach) {
    Random random(uint32_t(seed * 100 + number * 2 + (side > 0)));
    size_t turn = size_t(seed) + (side > 0 ? layer.pieces.size() / 2 : 0);
    // The right side is shifted by half a step, so that the two sides do not look alike.
    float row = rows.x + (side > 0 ? layer.every / 2 : 0);
    for (; row < rows.y; row += layer.every) {
        const std::string& piece = layer.pieces[turn++ % layer.pieces.size()];
        const float away = random.Range(layer.away.x, layer.away.y), size = random.Range(layer.size.x, layer.size.y);
        const float shift = layer.joined ? 0 : random.Range(-0.35f, 0.35f) * layer.every;
        const float turned = layer.joined ? (side > 0 ? 180 : 0) : random.Range(-15.f, 15.f);
        const float begins = edge + away * nearest;  // columns from the middle of the road
        if (begins <= _reach || begins > reach) continue;
        SceneObject& object = _pieces->addChild(piece);
        object.setLocalPosition({middle + float(side) * (edge + away), height, row + shift});
        object.setLocalRotation(Quat::fromEuler({0, turned, 0}));
        object.setLocalScale({size, size, size});
        auto& view = object.add<ModelView>();
        view.setModel(piece, look);
        view.setShadows(castsShadows, false);
    }
}
