#pragma once
#include "engine/data/content.h"
#include "engine/math/curve.h"
#include "engine/math/ease.h"
#include "engine/math/math.h"

// Animations as designers write them, for a TweenPlayer:
//
//     {"animationType": "Sequence", "childTweens": [
//         {"animationType": "Fade", "from": 0, "to": 1, "duration": 0.2},
//         {"preset": "PopIn", "targetPath": "Window/Star", "StartTime": 0.1}
//     ]}

// Those with "Relative" in their name go on from where the target is; "From" leads back to there.
ENUM(AnimationType, None, Sequence, Scale = 100, ScaleUniform, ScaleUniformTo, Translate = 200, TranslateLocal,
     TranslateRelative, TranslateTo, TranslateRelativeFrom, TranslateLocalFrom, TranslateAnchoredPosition, Rotate = 300,
     RotateLocal, RotateZ, RotateZLocal, RotateZRelative, Fade = 400, Toggle = 500)

// Three numbers, or one that counts for all of them.
struct TweenValue : Vec3 {};
FIELD_FORM(TweenValue)

struct TweenPreset;
struct TweenData;

struct TweenFields {
    Asset<TweenPreset> preset;  // what it begins with; the fields beside this one change that
    std::string targetPath;     // what is animated, from the object that plays it; empty for that one itself
    AnimationType animationType = AnimationType::None;
    float duration = 1, delay = 0;  // seconds
    Ease easing = Ease::InOutQuad;
    std::optional<Curve> easingCurve;  // in place of `easing`
    std::optional<TweenValue> from;    // without it, from where the target is
    TweenValue to{{1, 1, 1}};
    std::vector<TweenData> childTweens;  // of a Sequence
    bool loop = false;                   // of a Sequence that is no child itself
    float StartTime = 0;                 // of a child, in its sequence
    FIELDS(preset, targetPath, animationType, duration, delay, easing, easingCurve, from, to, childTweens, loop,
           StartTime)
};
struct TweenData : TweenFields {};
FIELD_FORM(TweenData)

// An animation that many share.
struct TweenPreset : AssetObject {
    TweenData tween;
};
