#pragma once
#include "engine/base/name_hash.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class Animator;
class WorldView;
struct PlayEndLevelCelebrationEvent;

// Plays the end of a level with a camera of its own, which an animator moves.
class CameraAnimator : public Component {
protected:
    void Awake() override;
    Ref<WorldView> WorldCamera;
    Ref<Animator> _animator;

private:
    void PlayEndLevelCelebration(const PlayEndLevelCelebrationEvent& message);
    Task<> Celebrate(Callback<> onComplete);
    Task<> Fly();
    Task<> Play(NameHash state);
    void EndCelebration(const Callback<>& onComplete);

    Task<> _celebration;
};
