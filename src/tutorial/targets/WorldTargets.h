#pragma once
#include "core/types/RewardTypes.h"
#include "tutorial/targets/FTUETarget.h"

class BoxFactory;
class DareDirisFactory;
class MovableMarkerInstanceBase;
class PetWumbleFactory;
class WorkerFactory;
struct BoxInstance;

// Steps use some of these targets by their types. The other targets in the level stand in the .cpp.

// A target that the player can drag: a worker, the pet or a dare diri.
class FTUEDraggableTarget : public FTUETarget {
public:
    virtual MovableMarkerInstanceBase* GetMarker() const = 0;
    SceneObject* GetTargetObject() override;
};

// Among workers of the same level, the first counts as the highest and the last as the lowest, so that a hand can lead
// from one to the other.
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

// Despite the name of the class, this is the dare diri of the lowest level in view. If none is in view, it is the dare
// diri that is nearest to the middle of the screen.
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
