#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/types/GridVector.h"
#include "level/pet/OutlookPosts.h"
#include "level/pet/PetWumbleRival.h"

class GateFactory;
class ICardInfo;
class IGridStateInfoProvider;
class IJubbleBoneRaceService;
class LevelKit;
class PetWumbleFactory;
class PetWumbleInstance;
class WorkerFactory;
struct TogglePetWumbleAvailableEvent;

// Moves the pet between its post and the grid when the bone race requests it. A request during a move is handled
// afterwards. Owns the posts, and the pet's rival, which waits at the next gate.
class PetWumbleActivation : public LivingObject {
public:
    PetWumbleActivation();
    ~PetWumbleActivation() override { end(); }

    void TogglePetWumble(const TogglePetWumbleAvailableEvent& race);
    void ActivatePetWumble(bool useLastKnownIndex);  // Does nothing if the bone race does not currently provide a pet.
    void DeactivatePetWumble();
    const PetWumbleRival& Rival() const { return _rival; }

private:
    void OnSaveDataLoaded();
    void Want(bool active);
    Task<> Follow();
    Task<> JumpOntoTheGrid();
    Task<> GoHome();
    void LeaveAWorkerBehind();
    SceneObject* Home() const;
    void ShowPet();
    void RefreshJubbleBoneRaceVisuals();

    Inject<ConfigService> _configService;
    InjectFromLevel<IJubbleBoneRaceService> _boneRace;
    Inject<GateFactory> _gateFactory;
    Inject<ICardInfo> _cardInfo;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<LevelKit> _levelKit;
    Inject<PetWumbleFactory> _petWumbleFactory;
    Inject<WorkerFactory> _workerFactory;
    Ref<PetWumbleInstance> _pet;  // null in event levels, and until the save is loaded
    OutlookPosts _posts;
    PetWumbleRival _rival;

    bool _wumbleAvailable = false, _petTimerActive = false, _petTimerPaused = false;
    bool _isWanted = false, _useLastKnownLevel = false;
    Task<> _transition;
};
