#pragma once
#include "engine/animation/clip_event.h"
#include "level/markers/MovableMarkerModelBase.h"

class IVizeDozidService;
class WorkerFactoryBase;
struct CharacterVisualElement;

// The model of a worker or the pet. Loads the visuals for its level, and plays the animations for digging, sleeping,
// levelling up and celebrating.
class WorkerModelBase : public MovableMarkerModelBase, public ClipListener {
public:
    virtual WorkerTypes WorkerType() const = 0;

    void RefreshLevel(int levelIndex, bool levelUp);
    // Plays the work animation in this direction or, without a target, the idle animation.
    void UpdateWorkAnim(GridVector facingDirection, std::optional<GridVector> target);
    void TriggerCelebration();
    void ResetCelebration();

    // Plays the effects of one hit on the obstacle. Returns whether a critical hit was rolled; always false for the
    // pet.
    virtual bool Bite();
    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    virtual WorkerFactoryBase& WorkerFactory() const = 0;
    // Returns visuals that override those of the worker's level, or null.
    virtual const CharacterVisualElement* GetOverrideCharacterVisuals() { return nullptr; }
    virtual void SetObstacleTargeted(std::optional<GridVector> target) { _lastObstacleHitPos = target; }
    virtual void KillParticles();

    NameHash NormalLevelUpAnimId() const override;
    NameHash DragBoolAnimParamId() const override;
    void OnTouchBegan() override { KillParticles(); }
    void OnDragStarted() override;
    void HideDrop() override;
    void ReturnAllCharacterAssets() override;

    Ref<ParticleTrigger> sleepingParticle, eatingParticle, nonObstacleEatingParticle, critParticle;
    std::optional<GridVector> _lastObstacleHitPos;

private:
    void LoadInstanceArt(int level, bool levelUp);
    void LoadParticles(const CharacterVisualElement& look, bool vizeDozid);
    void LoadEgg(const CharacterVisualElement& look);
    Task<> HatchEgg();
    void LoadAccessories(const CharacterVisualElement& look, bool vizeDozid, bool firstSpawn);

    Inject<Scope> _scope;
    Inject<IVizeDozidService> _vizeDozidService;
    Task<> _eggHatchingSequence;
    Ref<DynamicMonoManager> _eggVisual, _eggRevealParticle;
    struct Work {
        GridVector direction;
        std::optional<GridVector> target;
        friend bool operator==(const Work&, const Work&) = default;
    };
    std::optional<Work> _shownWork;  // what the current animation shows; reset this to force an update
};
