#pragma once
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/scene/scene.h"

// One kind of landscape that lies along both sides of the road: a river, villages, hills.
struct CountrysideLayer {
    std::vector<std::string> pieces;  // models, which take turns
    Vec2 away{6, 6};                  // columns from the road's edge, from the nearest piece to the farthest
    float every = 8;                  // rows
    Vec2 size{1, 1};                  // from the smallest to the largest
    // Each piece begins where the one before ends, its outer side at -x, like a river or a shore.
    bool joined = false;
    int side = 0;  // -1: only on the left, 1: only on the right
    FIELDS(pieces, away, every, size, joined, side)
};

// What lies far to both sides of the road, in a window that is wide enough to see it. All of it stands still. The same
// seed scatters the pieces in the same way.
class Countryside : public Component {
public:
    void SetLook(const Json& variables);

protected:
    void Awake() override;

    std::vector<CountrysideLayer> layers;
    int seed = 1;
    // From this object.
    float middle = 0;  // the column in the middle of the road
    float height = 0;  // of the ground there
    Vec2 rows{-26, 90};
    bool castsShadows = true;
    Json look = Json::object();  // variables of all pieces

private:
    void Furnish();
    void Place(const CountrysideLayer& layer, int number, int side, float reach);

    Ref<SceneObject> _pieces;
    float _reach = -100;  // so far from the road's middle it is complete
};
