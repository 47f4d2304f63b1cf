#include "core/util/Random.h"
#include "engine/animation/animator.h"
#include "engine/animation/state_behaviour.h"

namespace {
struct EnableBoolAnimatorData {
    std::string Name;
    FIELDS(Name)
};

// Sets a random bool of an animator to true, again and again, so that a character does more than stand about.
class EnableBoolAnimatorBehaviour : public StateBehaviour {
public:
    void OnEnter(Animator& animator, int layer) override;
    void OnUpdate(Animator& animator, int layer) override;

protected:
    Vec2 range;  // the least and the most seconds from one bool to the next
    std::vector<EnableBoolAnimatorData> boolsToEnable;
    // Whether `animToPlay` first begins at a random place, so that equal animations differ.
    bool randomStartOnFirstTimePlaying = false;
    std::string animToPlay;

private:
    void ResetTimer();
    float _newRandomMaxTimer = 0, _currentTimer = 0;  // seconds until the next bool, and how many of them are over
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
    animator.play(animToPlay, LooksRandom->NextFloat());  // This comes last, as it may enter the state anew.
}

void EnableBoolAnimatorBehaviour::OnUpdate(Animator& animator, int) {
    _currentTimer += float(Game::current().frameTime());
    if (_currentTimer < _newRandomMaxTimer) return;
    ResetTimer();
    if (boolsToEnable.empty()) return;
    animator.setBool(boolsToEnable[size_t(LooksRandom->NextInt(int(boolsToEnable.size())))].Name, true);
}
