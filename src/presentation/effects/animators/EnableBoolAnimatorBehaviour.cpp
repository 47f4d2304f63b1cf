#include "core/util/Random.h"
#include "engine/animation/animator.h"
#include "engine/animation/state_behaviour.h"

namespace {
struct EnableBoolAnimatorData {
    std::string Name;
    FIELDS(Name)
};

// Sets a random bool parameter of an animator to true from time to time, to vary a character's animation.
class EnableBoolAnimatorBehaviour : public StateBehaviour {
public:
    void OnEnter(Animator& animator, int layer) override;
    void OnUpdate(Animator& animator, int layer) override;

protected:
    Vec2 range;  // minimum and maximum seconds until the next bool is set
    std::vector<EnableBoolAnimatorData> boolsToEnable;
    // Whether the first entry into this state plays `animToPlay` from a random position, so that identical characters
    // are out of sync.
    bool randomStartOnFirstTimePlaying = false;
    std::string animToPlay;

private:
    void ResetTimer();
    // The delay before the next bool is set, and how much of it has passed, in seconds.
    float _newRandomMaxTimer = 0, _currentTimer = 0;
    bool _firstTimePlaying = true;
};
}  // namespace

CONTENT(EnableBoolAnimatorBehaviour, range, boolsToEnable, randomStartOnFirstTimePlaying, animToPlay)

void EnableBoolAnimatorBehaviour::ResetTimer() {
    _currentTimer = 0;
    _newRandomMaxTimer = LooksRandom->Range(range.x, range.y);
}

void EnableBoolAnimatorBehaviour::OnEnter(Animator& animator, int) {
    ResetTimer();
    for (const EnableBoolAnimatorData& each : boolsToEnable) animator.setBool(each.Name, false);
    if (!_firstTimePlaying || !randomStartOnFirstTimePlaying || animToPlay.empty()) return;
    _firstTimePlaying = false;
    animator.play(animToPlay, LooksRandom->NextFloat());  // Keep this last, because it may re-enter the state.
}

void EnableBoolAnimatorBehaviour::OnUpdate(Animator& animator, int) {
    _currentTimer += float(Game::current().frameTime());
    if (_currentTimer < _newRandomMaxTimer) return;
    ResetTimer();
    if (boolsToEnable.empty()) return;
    animator.setBool(boolsToEnable[size_t(LooksRandom->NextInt(int(boolsToEnable.size())))].Name, true);
}
