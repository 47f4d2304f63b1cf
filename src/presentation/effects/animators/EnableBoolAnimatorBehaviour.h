#pragma once
#include "engine/animation/state_behaviour.h"
#include "engine/data/fields.h"
#include "engine/math/math.h"

struct EnableBoolAnimatorData {
    std::string Name;
    FIELDS(Name)
};

// Turns on one of several switches by chance, again and again: a change from standing about.
class EnableBoolAnimatorBehaviour : public StateBehaviour {
public:
    void OnEnter(Animator& animator, int layer) override;
    void OnUpdate(Animator& animator, int layer) override;

protected:
    Vec2 range;  // the least and the most seconds between them
    std::vector<EnableBoolAnimatorData> boolsToEnable;
    bool randomStartOnFirstTimePlaying = false;  // somewhere in `animToPlay`, so that equal animations differ
    std::string animToPlay;

private:
    void ResetTimer();
    float _newRandomMaxTimer = 0, _currentTimer = 0;
    bool _firstTimePlaying = true;
};
