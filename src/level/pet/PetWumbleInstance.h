#pragma once
#include "level/workers/WorkerInstanceBase.h"

class PetWumbleFactory;
class PetWumbleModel;

// The pet. On the grid, it is a worker that also does splash damage to the cell behind its target. On its post, it
// plays idle animations, and the player can pat it.
class PetWumbleInstance : public WorkerInstanceBase {
public:
    PetWumbleInstance(const Saved<PetWumbleData>& stateData, WorkerModelBase* model, PetWumbleFactory& factory);
    ~PetWumbleInstance() override { end(); }

    WorkerTypes WorkerType() const override { return WorkerTypes::PetWumble; }
    MovableMarkerTypes MarkerType() const override { return MovableMarkerTypes::PetWumble; }
    std::string AnalyticNameIdentifier() const override { return "PetWumble"; }
    std::string AnalyticStyleIdentifier() const override;
    bool IsActive() const override { return _petData->IsActive; }
    bool IsJumping() const { return _isJumping; }
    std::optional<GridVector> SplashedCell() const;  // Returns the cell directly behind the pet's target.
    void SetFallAsleep(bool skipIntro) override;
    PetWumbleModel* PetModel() const;

    Task<> JumpTo(GridVector cell);  // Moves only the model, not the pet's cell.
    void AnnounceArrival();          // Publishes that the pet has landed on its cell, so that it looks for work.
    void PatWumble();

private:
    void PassTheTime();

    Saved<PetWumbleData> _petData;
    PetWumbleFactory& _petFactory;
    bool _isJumping = false, _hasLeftPost = false;
    double _timeSpentIdling = 0, _nextPatTime = 0;
};
