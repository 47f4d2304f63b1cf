#pragma once
#include "engine/math/math.h"
#include "level/workers/WorkerSettings.h"

struct AnimationEventID;

// The pet's damage settings in one campaign. The pet does the damage of a worker of its level, times
// _baseBonusDmgMultiplier.
struct PetWumbleSettings : AssetObject, IDynamicConfig, IWorkerSettings {
    Asset<AnimationEventID> OnJumpFromOutlookPostEvent;  // sent by the jump animation when the pet leaves its post
    Asset<WorkerSettings> _workerSettings;
    float _baseBonusDmgMultiplier = 2;
    float _baseSplashDmgMultiplier = 0.25f;  // fraction of the damage that also hits the cell behind the target

    int GetSpawnsPerSpawnerLevel() const override { return _workerSettings->GetSpawnsPerSpawnerLevel(); }
    double GetCostForWorkerNum(int count) const override { return _workerSettings->GetCostForWorkerNum(count); }
    double GetWorkerDpsForLevel(int level) const override {
        return _workerSettings->GetWorkerDpsForLevel(level) * _baseBonusDmgMultiplier;
    }
    double GetWorkerDpsPerLevelAtMax() const override {
        return _workerSettings->GetWorkerDpsPerLevelAtMax() * _baseBonusDmgMultiplier;
    }
    double GetWorkerSplashDpsPerLevelAtMax() const { return GetWorkerDpsPerLevelAtMax() * _baseSplashDmgMultiplier; }
};

// The model and movement settings of the pet and its rival, for all campaigns.
struct GlobalPetWumbleSettings : MovableMarkerSettingsBase {
    float WorkerSleepAnimationIdleInterval = 60;
    AssetReference EnemyModelPrefab;
    Vec3 BoneOffset;  // position of the bone, relative to the rival's seat
};
