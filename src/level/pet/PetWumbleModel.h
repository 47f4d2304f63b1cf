#pragma once
#include "level/workers/WorkerModelBase.h"

class AnimatorEventReceiver;
class PetWumbleFactory;
class SplashDamageController;

// The model of the pet, in the outfit that the player has selected. The player can drag the pet while it is active, and
// pat it with a tap while it is inactive.
class PetWumbleModel : public WorkerModelBase {
public:
    WorkerTypes WorkerType() const override { return WorkerTypes::PetWumble; }
    MovableMarkerTypes MarkerType() const override { return MovableMarkerTypes::PetWumble; }
    WorldSpaceTouchableTypes TouchableType() const override { return WorldSpaceTouchableTypes::PetWumble; }
    void OnTouchDown(const Ray& touchInputRay) override;
    void OnDragUpdate(const Ray& touchInputRay) override;
    void OnTouchUp(const Ray& touchInputRay) override;

    const std::string& SelectedStyleID() const { return _selectedStyleID; }
    AnimatorEventReceiver* EventReceiver() const;
    // Updates the animation and the level badge. Only an active pet has a badge.
    void ShowActive(bool isActive, int levelIndex);
    void Jump(int kind);
    void Fidget(int kind);
    void Purr();
    bool Bite() override;

protected:
    WorkerFactoryBase& WorkerFactory() const override;
    const CharacterVisualElement* GetOverrideCharacterVisuals() override;
    void SetObstacleTargeted(std::optional<GridVector> target) override;

    Ref<ParticleTrigger> splashParticle, splashCritParticle;
    Ref<SplashDamageController> splashLink;

private:
    std::optional<GridVector> SplashedObstacle() const;
    void UpdateSplashVisual();

    Inject<PetWumbleFactory> _petWumbleFactory;
    std::string _selectedStyleID = "Default";
    std::optional<double> _patBeganAt;
    std::optional<GridVector> _splashDamageTarget;
};
