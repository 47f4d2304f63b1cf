#pragma once
#include "engine/model_view.h"

struct Clip;

// The quarry of scenes/still.json, whose workers dig for ever. It stands in for the levels.
class StillQuarry : public Component {
public:
    static constexpr float FurthestRow = 13;

protected:
    void Awake() override;
    void Update() override;

private:
    void ShowMoving();
    struct Moving {
        ModelView& view;
        const Clip& clip;
        double time;
    };
    std::vector<Moving> _moving;
};
