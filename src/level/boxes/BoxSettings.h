#pragma once
#include "core/types/RewardTypes.h"
#include "engine/math/ease.h"
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"

struct BoxPrefabHolder {
    RewardBoxTypes BoxType{};
    AssetReference BoxModelPrefab;
    FIELDS(BoxType, BoxModelPrefab)
};

// The launch animation of a new box: it waits in the launcher, rises, and then somersaults to its cell. Times are in
// seconds.
struct BoxSpawningTweenSettings {
    float LaunchDelay = 0.25f;
    Vec3 HitLauncherOffset{0, -1.2f, 0};
    float MoveUpFromLauncherHeight = 4, MoveUpFromLauncherDuration = 0.75f;
    float TweenFromLauncherJumpHeight = 5, TweenFromLauncherDuration = 0.75f;
    float RotateFromLauncherDuration = 0.75f;
    Ease TweenFromLauncherEase = Ease::InOutSine;  // the ease of the somersault
    FIELDS(LaunchDelay, HitLauncherOffset, MoveUpFromLauncherHeight, MoveUpFromLauncherDuration,
           TweenFromLauncherJumpHeight, TweenFromLauncherDuration, RotateFromLauncherDuration, TweenFromLauncherEase)
};

// The models, the launch animation and the opening effect of boxes.
struct BoxSettings : AssetObject {
    std::vector<BoxPrefabHolder> AllBoxTypes;
    int BoxCountLimit = 10;  // not used
    struct BoxSpawningTweenSettings BoxSpawningTweenSettings;
    AssetReference BoxOpenParticle;

    // Falls back to the first model if the type has none.
    const AssetReference& GetBoxModel(RewardBoxTypes boxType) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
