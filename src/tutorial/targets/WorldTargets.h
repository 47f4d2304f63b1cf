#pragma once
#include "core/types/RewardTypes.h"
#include "tutorial/targets/FTUETarget.h"

class BoxFactory;
class DareDirisFactory;
class MovableMarkerInstanceBase;
class PetWumbleFactory;
class WorkerFactory;
struct BoxInstance;

// The targets in the level whose choice the steps need to know. All other targets in the level stand in the .cpp.

// A worker, the pet or a dare diri.
class FTUEMarkerTarget : public FTUETarget {
public:
    virtual MovableMarkerInstanceBase* GetMarker() const = 0;
    SceneObject* GetTargetObject() override;
};

// Among workers of one level, the first one counts as the highest and the last one as the lowest, so that a swipe
// between them leads somewhere.
class FTUETarget_HighestLevelWorker : public FTUEMarkerTarget {
    MovableMarkerInstanceBase* GetMarker() const override;
    FromLevel<WorkerFactory> _workers;
};
class FTUETarget_LowestLevelWorker : public FTUEMarkerTarget {
    MovableMarkerInstanceBase* GetMarker() const override;
    FromLevel<WorkerFactory> _workers;
};
class FTUETarget_LowestLevelDareDiri : public FTUEMarkerTarget {
    MovableMarkerInstanceBase* GetMarker() const override;
    FromLevel<DareDirisFactory> _bombs;
};

// Despite the name of the class, this is the lowest dare diri in view; if none is in view, the one nearest to the
// middle of the view.
class FTUETarget_HighestLevelDareDiriOnScreen : public FTUEMarkerTarget {
    MovableMarkerInstanceBase* GetMarker() const override;
    FromLevel<DareDirisFactory> _bombs;
};

class FTUETarget_PetWumble : public FTUEMarkerTarget {
    MovableMarkerInstanceBase* GetMarker() const override;
    FromLevel<PetWumbleFactory> _pets;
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
    FromLevel<BoxFactory> _boxes;
};
