#pragma once
#include "abilities/displays/DisplaySettings.h"
#include "engine/animation/animator.h"
#include "hud/FlyOutUI.h"

// The multiplied currency is counted up in stages, one per trigger. These messages report the progress, for example to
// the Wumble's animation and the haptics.

struct HappyGoLuckySequenceStartEvent {};
struct HappyGoLuckyRecastEvent {
    int TriggerId = 0;  // the stage, from 0
};
struct HappyGoLuckyAmountTickEvent {};
struct HappyGoLuckySequenceCompleteEvent {
    ElementId HolderId, AbilityId;
};

struct HappyGoLuckySequenceSettings : CastSettings {
    HappyGoLuckySequenceSettings() {
        SequenceTimeoutDuration = 15;
        PostAppearLoadTime = 0.5f;
    }

    // The bundle of currency icons, which hop one after the other at each stage.
    struct LerpSettings {
        int Size = 5;
        float DisplayScale = 1, InitDuration = 0.25f, SeparationRadius = 10;
        Vec3 PunchDirection{0, 15, 0};
        float PunchDuration = 0.1f;
        int PunchVibrato = 10;
        float PunchElasticity = 1, PunchOffsetDelay = 0.1f;
        FIELDS(Size, DisplayScale, InitDuration, SeparationRadius, PunchDirection, PunchDuration, PunchVibrato,
               PunchElasticity, PunchOffsetDelay)
    };
    LerpSettings CurrencyBundleLerpSettings;

    std::vector<AssetReference> RewardStageParticles;  // one effect per stage; further stages repeat the last one
    float StageLerpTime = 1, InitialStageDelayTime = 0.8f, StageDelayTime = 0.1f, EndDelayTime = 0;
    Vec3 OffsetEndPosition{0, 1, 1};  // where the running total moves to, relative to the pickup
    Vec3 StartScale{1, 1, 1}, EndScale{2, 2, 2};
    std::string TriggerStageAnimParameter = "TriggerStage";
    ImpactFeedbackStyle StartHapticPattern = ImpactFeedbackStyle::Light,
                        MiddleHapticPattern = ImpactFeedbackStyle::Medium,
                        FinalHapticPattern = ImpactFeedbackStyle::Heavy;
};

// Shows the running total. The animator has a parameter for the current stage.
class AnimatedFlyOutAmountUI : public FlyOutAmountUI {
public:
    Ref<::Animator> MechanimAnimator;
};
