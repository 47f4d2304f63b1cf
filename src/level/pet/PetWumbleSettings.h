#pragma once
#include "engine/math/math.h"
#include "level/workers/WorkerSettings.h"

struct AnimationEventID;

// The pet of one campaign: it digs like a worker of its level, only harder.
struct PetWumbleSettings : AssetObject, IDynamicConfig, IWorkerSettings {
    Asset<AnimationEventID> OnJumpFromOutlookPostEvent;  // the animation's event when the pet's feet leave the post
    Asset<WorkerSettings> _workerSettings;
    float _baseBonusDmgMultiplier = 2;
    float _baseSplashDmgMultiplier = 0.25f;  // the share of the damage that also reaches the cell behind the target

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

// How the pet follows the finger, and where its rival sits.
struct GlobalPetWumbleSettings : MovableMarkerSettingsBase {
    float WorkerSleepAnimationIdleInterval = 60;
    AssetReference EnemyModelPrefab;
    Vec3 BoneOffset;  // the place of the bone, relative to the rival's seat
};
