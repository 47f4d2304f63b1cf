#pragma once
#include "engine/animation/clip_event.h"
#include "level/markers/MovableMarkerModelBase.h"

class IVizeDozidService;
class WorkerFactoryBase;
struct CharacterVisualElement;

// Shows a worker or the pet with the looks of its level, and how it digs, sleeps, gains a level and celebrates.
class WorkerModelBase : public MovableMarkerModelBase, public ClipListener {
public:
    virtual WorkerTypes WorkerType() const = 0;

    void RefreshLevel(int levelIndex, bool levelUp);
    // Shows the worker digging in a direction or, without a target, resting.
    void UpdateWorkAnim(GridVector facingDirection, std::optional<GridVector> target);
    void TriggerCelebration();
    void ResetCelebration();

    // Shows one hit on the obstacle. Returns true for a worker's critical hit, and always false for the pet.
    virtual bool Bite();
    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    virtual WorkerFactoryBase& WorkerFactory() const = 0;
    // Returns looks that do not depend on the level, or null for the usual looks.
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
    std::optional<Work> _shownWork;  // empty when the animation has to be set anew
};
