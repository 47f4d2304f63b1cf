#pragma once
#include "engine/data/content.h"
#include "engine/math/curve.h"
#include "engine/math/ease.h"
#include "engine/math/math.h"

// Tween animations, as defined in content files and played by a TweenPlayer:
//
//     {"animationType": "Sequence", "childTweens": [
//         {"animationType": "Fade", "from": 0, "to": 1, "duration": 0.2},
//         {"preset": "settings/ui/PopIn", "targetPath": "Window/Star", "StartTime": 0.1}
//     ]}

// Types with "Relative" in their name are relative to the target's current value. Types that end in "From" start at an
// offset from the current value, and end at the current value.
ENUM(AnimationType, None, Sequence, Scale = 100, ScaleUniform, ScaleUniformTo, Translate = 200, TranslateLocal,
     TranslateRelative, TranslateTo, TranslateRelativeFrom, TranslateLocalFrom, TranslateAnchoredPosition, Rotate = 300,
     RotateLocal, RotateZ, RotateZLocal, RotateZRelative, Fade = 400, Toggle = 500)

// A vector. In files, a single number sets all three components.
struct TweenValue : Vec3 {};
JSON_CONVERTER(TweenValue)

struct TweenData;
struct TweenPreset;

struct TweenDataFields {
    Asset<TweenPreset> preset;  // a shared animation to build on; the other fields override it
    // The path from the object that plays the tween to the animated object. Empty if they are the same.
    std::string targetPath;
    AnimationType animationType = AnimationType::None;
    float duration = 1, delay = 0;  // seconds
    Ease easing = Ease::InOutQuad;
    std::optional<Curve> easingCurve;  // overrides `easing`
    std::optional<TweenValue> from;    // defaults to the target's current value
    TweenValue to{{1, 1, 1}};
    std::vector<TweenData> childTweens;  // the parts of a Sequence
    bool loop = false;                   // repeats the whole animation; has no effect in a child
    float StartTime = 0;                 // when a child starts within its Sequence, in seconds
    FIELDS(preset, targetPath, animationType, duration, delay, easing, easingCurve, from, to, childTweens, loop,
           StartTime)
};
struct TweenData : TweenDataFields {};
JSON_CONVERTER(TweenData)

// A shared animation that other animations can use as their `preset`.
struct TweenPreset : AssetObject {
    TweenData tween;
};
