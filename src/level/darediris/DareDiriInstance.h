#pragma once
#include "core/save/data/WorkforceData.h"
#include "level/markers/MovableMarkerInstanceBase.h"

class DareDiriModel;
class DareDirisFactory;
class ObstacleInstance;

// A bomb on the grid. The player merges it with its equal, or drops it on an obstacle.
class DareDiriInstance : public MovableMarkerInstanceBase {
public:
    DareDiriInstance(const Saved<DareDiriData>& stateData, DareDiriModel* model, DareDirisFactory& factory);
    ~DareDiriInstance() override { end(); }

    std::string AnalyticNameIdentifier() const override { return "dareDiri"; }
    std::string AnalyticStyleIdentifier() const override { return "Default"; }
    MovableMarkerTypes MarkerType() const override { return MovableMarkerTypes::DareDiri; }

    // Its record.
    DareDiriData& StateData() const { return *_stateData; }
    int Id() const override { return _stateData->Id; }
    int LevelIndex() const override { return _stateData->LevelIndex; }
    bool Locked() const override { return _stateData->Locked; }
    GridVector Pos() const override { return _stateData->Pos; }
    void SetGridPosition(GridVector pos) override { _stateData->Pos = pos; }
    void IncrementLevel();

    Ref<ObstacleInstance> Target;  // while its fuse burns

    // It digs at nothing, and does all its damage at once.
    double ExplosiveDamage() const;
    double GetDPSForLevel(int) const override { return ExplosiveDamage(); }
    double GetSplashDPSForLevel(int) const override { return 0; }
    std::optional<GridVector> TargetObstaclePos() const override { return {}; }
    void ResetTarget() override {}
    GridVector AskWhereToLand(GridVector cell) override;
    void Land(Vec3 finger, GridVector cell, MovableMarkerInstanceBase* partner) override;

    // What it shows.
    void RefreshLevel(bool levelUp = false);
    void SetMergeHovering(bool hovering) override;
    Task<> RunExplosionAnim();       // it swells, up to the moment when it bursts
    Task<> RunAfterExplosionAnim();  // what is left of it flies

protected:
    float LerpSpeed() const override;

private:
    DareDiriModel* BombModel() const;
    void OnPickedUp();
    void OnPutDown(MovableMarkerInstanceBase* partner);

    Saved<DareDiriData> _stateData;
    DareDirisFactory& _factory;
};
