#pragma once
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/scene/scene.h"

// One kind of landscape beside the road: a river, villages, hills.
struct CountrysideLayer {
    std::vector<std::string> pieces;  // models, which take turns
    Vec2 away{6, 6};                  // columns from the road's edge: x for the nearest piece, y for the farthest
    float every = 8;                  // rows from one piece to the next
    Vec2 size{1, 1};                  // scale of the pieces: x for the smallest, y for the largest
    // Whether each piece begins where the one before ends, like a river or a shore. The model's outer side is then at
    // -x.
    bool joined = false;
    int side = 0;  // -1: only on the left, 1: only on the right
    FIELDS(pieces, away, every, size, joined, side)
};

// Scatters landscape far to both sides of the road, where only a wide window shows it. All of it stands still. The same
// seed scatters the pieces in the same way.
class Countryside : public Component {
public:
    void SetLook(const Json& variables);

protected:
    void Awake() override;

    std::vector<CountrysideLayer> layers;
    int seed = 1;
    // The next three members are places relative to this object.
    float middle = 0;  // the column in the middle of the road
    float height = 0;  // the height of the ground
    Vec2 rows{-26, 90};
    bool castsShadows = true;
    Json look = Json::object();  // the model variables of all pieces

private:
    void Furnish();
    void Place(const CountrysideLayer& layer, int number, int side, float reach);

    Ref<SceneObject> _pieces;
    float _reach = -100;  // up to this distance from the road's middle, all pieces are there
};
