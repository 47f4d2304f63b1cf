#pragma once
#include "core/types/RewardTypes.h"
#include "tutorial/targets/FTUETarget.h"

class BoxFactory;
class DareDirisFactory;
class MovableMarkerInstanceBase;
class PetWumbleFactory;
class WorkerFactory;
struct BoxInstance;

// WorldTargets.cpp defines more targets. They are not declared here, because they are created only from JSON.

// A target that the player can drag: a worker, the pet or a bomb (dare diri).
class FTUEDraggableTarget : public FTUETarget {
public:
    virtual MovableMarkerInstanceBase* GetMarker() const = 0;
    SceneObject* GetTargetObject() override;
};

// Among workers of the same level, the first counts as the highest and the last as the lowest, so that the hand can
// swipe from one to the other.
class FTUETarget_HighestLevelWorker : public FTUEDraggableTarget {
    MovableMarkerInstanceBase* GetMarker() const override;
    InjectFromLevel<WorkerFactory> _workers;
};
class FTUETarget_LowestLevelWorker : public FTUEDraggableTarget {
    MovableMarkerInstanceBase* GetMarker() const override;
    InjectFromLevel<WorkerFactory> _workers;
};
class FTUETarget_LowestLevelDareDiri : public FTUEDraggableTarget {
    MovableMarkerInstanceBase* GetMarker() const override;
    InjectFromLevel<DareDirisFactory> _bombs;
};

// Despite its name, this is the lowest-level bomb in view. If none is in view, it is the bomb that is vertically
// closest to the middle of the screen.
class FTUETarget_HighestLevelDareDiriOnScreen : public FTUEDraggableTarget {
    MovableMarkerInstanceBase* GetMarker() const override;
    InjectFromLevel<DareDirisFactory> _bombs;
};

class FTUETarget_PetWumble : public FTUEDraggableTarget {
    MovableMarkerInstanceBase* GetMarker() const override;
    InjectFromLevel<PetWumbleFactory> _pets;
};

class FTUETarget_EvilWumble : public FTUETarget {
public:
    SceneObject* GetTargetObject() override;
};

class FTUETarget_Box : public FTUETarget {
public:
    const BoxInstance* GetBox() const;
    SceneObject* GetTargetObject() override;

protected:
    RewardBoxTypes _boxType = RewardBoxTypes::BonusBox;
    RewardTypes _boxRewardType = RewardTypes::Worker;

private:
    InjectFromLevel<BoxFactory> _boxes;
};
