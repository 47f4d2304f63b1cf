#pragma once
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/scene/scene.h"

// One layer of the landscape beside the road, such as a river, villages or hills.
struct CountrysideLayer {
    std::vector<std::string> pieces;  // models, picked round-robin
    Vec2 away{6, 6};                  // distance from the road's edge in columns, random between x and y
    float every = 8;                  // rows from one piece to the next
    Vec2 size{1, 1};                  // scale of the pieces, random between x and y
    // Whether the pieces form a continuous strip, like a river or a shore. The model's outer side must then be at -x.
    bool joined = false;
    int side = 0;  // -1: left side only, 1: right side only, 0: both
    FIELDS(pieces, away, every, size, joined, side)
};

// Scatters static scenery beside the road, so far out that only wide windows show it. The same seed gives the same
// placement.
class Countryside : public Component {
public:
    void SetLook(const Json& variables);

protected:
    void Awake() override;

    std::vector<CountrysideLayer> layers;
    int seed = 1;
    // The next three members are relative to this object's position.
    float middle = 0;  // the column in the middle of the road
    float height = 0;  // the height of the ground
    Vec2 rows{-26, 90};
    bool castsShadows = true;
    Json look = Json::object();  // the model variables of all pieces

private:
    void Furnish();
    void Place(const CountrysideLayer& layer, int number, int side, float reach);

    Ref<SceneObject> _pieces;
    float _reach = -100;  // distance from the middle of the road up to which pieces have been placed
};
