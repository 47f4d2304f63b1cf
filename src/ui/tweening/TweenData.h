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

// Types with "Relative" in their name count from the target's present value. Types that end in "From" lead back to it.
ENUM(AnimationType, None, Sequence, Scale = 100, ScaleUniform, ScaleUniformTo, Translate = 200, TranslateLocal,
     TranslateRelative, TranslateTo, TranslateRelativeFrom, TranslateLocalFrom, TranslateAnchoredPosition, Rotate = 300,
     RotateLocal, RotateZ, RotateZLocal, RotateZRelative, Fade = 400, Toggle = 500)

// Three numbers. A file may give one number, which then counts for all of them.
struct TweenValue : Vec3 {};
JSON_CONVERTER(TweenValue)

struct TweenData;
struct TweenPreset;

struct TweenDataFields {
    Asset<TweenPreset> preset;  // a shared animation to start from; the other fields change it
    std::string targetPath;     // the path from the playing object to the animated one; empty if they are the same
    AnimationType animationType = AnimationType::None;
    float duration = 1, delay = 0;  // seconds
    Ease easing = Ease::InOutQuad;
    std::optional<Curve> easingCurve;  // used in place of `easing`
    std::optional<TweenValue> from;    // if not given, the target's present value
    TweenValue to{{1, 1, 1}};
    std::vector<TweenData> childTweens;  // the parts of a Sequence
    bool loop = false;                   // repeats the whole animation; has no effect in a child
    float StartTime = 0;                 // when a child begins in its Sequence, in seconds
    FIELDS(preset, targetPath, animationType, duration, delay, easing, easingCurve, from, to, childTweens, loop,
           StartTime)
};
struct TweenData : TweenDataFields {};
JSON_CONVERTER(TweenData)

// An animation that several others can name as their `preset`.
struct TweenPreset : AssetObject {
    TweenData tween;
};
