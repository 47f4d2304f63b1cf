#pragma once
#include "core/save/data/WorkforceData.h"
#include "level/markers/MovableMarkerInstanceBase.h"

class DareDiriModel;
class DareDirisFactory;
class ObstacleInstance;

// A dare diri: a bomb on the grid. The player can drop it on an obstacle, or merge it with another of the same level.
class DareDiriInstance : public MovableMarkerInstanceBase {
public:
    DareDiriInstance(const Saved<DareDiriData>& stateData, DareDiriModel* model, DareDirisFactory& factory);
    ~DareDiriInstance() override { end(); }

    std::string AnalyticNameIdentifier() const override { return "dareDiri"; }
    std::string AnalyticStyleIdentifier() const override { return "Default"; }
    MovableMarkerTypes MarkerType() const override { return MovableMarkerTypes::DareDiri; }

    // These functions read and change the bomb's save record.

    DareDiriData& StateData() const { return *_stateData; }
    int Id() const override { return _stateData->Id; }
    int LevelIndex() const override { return _stateData->LevelIndex; }
    bool Locked() const override { return _stateData->Locked; }
    GridVector Pos() const override { return _stateData->Pos; }
    void SetGridPosition(GridVector pos) override { _stateData->Pos = pos; }
    void IncrementLevel();

    Ref<ObstacleInstance> Target;  // the obstacle that the bomb is about to hit, or null

    // Bombs never dig: the explosion does all the damage at once.
    double ExplosiveDamage() const;
    double GetDPSForLevel(int) const override { return ExplosiveDamage(); }
    double GetSplashDPSForLevel(int) const override { return 0; }
    std::optional<GridVector> TargetObstaclePos() const override { return {}; }
    void ResetTarget() override {}
    GridVector AskWhereToLand(GridVector cell) override;
    void Land(Vec3 finger, GridVector cell, MovableMarkerInstanceBase* partner) override;

    // These functions update the bomb's visuals.

    void RefreshLevel(bool levelUp = false);
    void SetMergeHovering(bool hovering) override;
    Task<> RunExplosionAnim();       // Plays the animation that leads up to the explosion.
    Task<> RunAfterExplosionAnim();  // Plays the explosion effect.

protected:
    float LerpSpeed() const override;

private:
    DareDiriModel* BombModel() const;
    void OnPickedUp();
    void OnPutDown(MovableMarkerInstanceBase* partner);

    Saved<DareDiriData> _stateData;
    DareDirisFactory& _factory;
};
