#include "ui/tweening/TweenPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/log.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/group.h"

TweenPlayer::Part TweenPlayer::PartOf(AnimationType type) {
    switch (type) {
        case AnimationType::None:
        case AnimationType::Sequence: return Part::None;
        case AnimationType::Scale:
        case AnimationType::ScaleUniform:
        case AnimationType::ScaleUniformTo: return Part::Scale;
        case AnimationType::Translate:
        case AnimationType::TranslateRelative:
        case AnimationType::TranslateTo:
        case AnimationType::TranslateRelativeFrom: return Part::Position;
        case AnimationType::TranslateLocal:
        case AnimationType::TranslateLocalFrom: return Part::LocalPosition;
        case AnimationType::TranslateAnchoredPosition: return Part::AnchoredPosition;
        case AnimationType::Rotate:
        case AnimationType::RotateZ: return Part::Angles;
        case AnimationType::RotateLocal:
        case AnimationType::RotateZLocal:
        case AnimationType::RotateZRelative: return Part::LocalAngles;
        case AnimationType::Fade: return Part::Opacity;
        case AnimationType::Toggle: return Part::Active;
    }
    return Part::None;
}

// Returns the CanvasGroup that fades an element, and adds one if needed. Returns null for a Graphic without a group,
// which fades through its own colour instead.
static CanvasGroup* groupOf(SceneObject& target) {
    auto* group = target.get<CanvasGroup>();
    return group || target.get<Graphic>() ? group : &target.add<CanvasGroup>();
}

Vec3 TweenPlayer::Get(SceneObject& target, Part part) {
    switch (part) {
        case Part::None: break;
        case Part::Scale: return target.localScale();
        case Part::Position: return target.position();
        case Part::LocalPosition: return target.localPosition();
        case Part::AnchoredPosition: {
            const Vec2 at = target.rectangle()->anchoredPosition();
            return {at.x, at.y, 0};
        }
        case Part::Angles: return target.rotation().euler();
        case Part::LocalAngles: return target.localRotation().euler();
        case Part::Opacity:
            if (const auto* group = groupOf(target)) return {group->alpha()};
            return {target.get<Graphic>()->color().a};
        case Part::Active: return {float(target.active())};
    }
    return {};
}

void TweenPlayer::Set(SceneObject& target, Part part, Vec3 value) {
    switch (part) {
        case Part::None: break;
        case Part::Scale: return target.setLocalScale(value);
        case Part::Position: return target.setPosition(value);
        case Part::LocalPosition: return target.setLocalPosition(value);
        case Part::AnchoredPosition: return target.rectangle()->setAnchoredPosition({value.x, value.y});
        case Part::Angles: return target.setRotation(Quat::fromEuler(value));
        case Part::LocalAngles: return target.setLocalRotation(Quat::fromEuler(value));
        case Part::Opacity:
            if (auto* group = groupOf(target)) return group->setAlpha(value.x);
            return target.get<Graphic>()->setAlpha(value.x);
        case Part::Active:
            if (target.active() != (value.x >= 0.5f)) target.setActive(value.x >= 0.5f);
    }
}

std::string TweenPlayer::ProblemWith(SceneObject* target, const TweenData& tween, const SceneObject& root) {
    if (!target)
        return format("Could not find target gameobject at path '{}' relative to root object '{}'", tween.targetPath,
                      root.name);
    if (target->rectangle()) return "";
    const Part part = PartOf(tween.animationType);
    if (part == Part::Opacity) return target->name + " is no element of the interface to perform Fade tween on";
    if (part == Part::AnchoredPosition)
        return "Tween target is not a Rectangle. Cannot do TranslateAnchoredPosition animation.";
    return "";
}

void TweenPlayer::Play() {
    Stop();
    _steps.clear();
    _rest.clear();
    std::string problems;
    const float length = AddSteps(_tween, 0, problems);
    if (!problems.empty()) logError("{}: {}", _component.object().path(), problems);
    if (_tween.animationType == AnimationType::None) return OnComplete();
    const Timing timing{length, Ease::Linear, 0, _tween.loop ? 0 : 1};
    _motion = tween(_component, timing, 0.f, length, [this](float time) { MoveTo(time); });
    _motion.eachRound([this] {
        for (Step& step : _steps) step.state = Step::Waiting;
    });
    _motion.then([this] { OnComplete(); });
    MoveTo(0);  // so that the state before the animation is never visible
}

void TweenPlayer::Stop() { _motion.stop(); }

void TweenPlayer::Reset() {
    for (const Rest& rest : std::exchange(_rest, {})) {
        if (rest.target) Set(*rest.target, rest.part, rest.value);
    }
}

// Adds the steps of a tween and its children, and returns the tween's end time. Skips tweens that cannot be played, and
// adds the reason to `problems`.
float TweenPlayer::AddSteps(const TweenData& tween, float start, std::string& problems) {
    if (tween.animationType == AnimationType::Sequence) {
        float end = start;
        for (const TweenData& child : tween.childTweens)
            end = std::max(end, AddSteps(child, start + child.StartTime, problems));
        return end + tween.delay;
    }
    if (tween.animationType != AnimationType::None) {
        SceneObject& root = _component.object();
        SceneObject* target = root.child(tween.targetPath);
        const std::string problem = ProblemWith(target, tween, root);
        if (problem.empty()) {
            const auto place = std::ranges::upper_bound(_steps, start, {}, &Step::start);
            _steps.insert(place,
                          {.target = target, .tween = &tween, .part = PartOf(tween.animationType), .start = start});
        } else {
            problems += (problems.empty() ? "" : "; ") + problem;
        }
    }
    return start + tween.delay + tween.duration;
}

void TweenPlayer::MoveTo(float time) {
    // Iterate by index: activating or deactivating an object here may restart this animation, which replaces `_steps`.
    for (size_t i = 0; i < _steps.size(); ++i) {
        Step& step = _steps[i];
        if (step.state == Step::Over || time < step.start || !step.target) continue;
        const TweenData& tween = *step.tween;
        const float past = time - step.start - tween.delay;
        const bool begins = step.state == Step::Waiting;
        if (begins) Begin(step);
        if (past < 0 && !begins) continue;
        float share = past < 0 ? 0 : past < tween.duration ? past / tween.duration : 1;
        if (share == 1) step.state = Step::Over;
        if (past >= 0 && tween.easingCurve) {
            share = tween.easingCurve->at(share);
        } else if (share > 0 && share < 1) {
            share = ease(tween.easing, share);
        }
        Set(*step.target, step.part, lerp(step.from, step.to, share));
    }
}

// Returns the angle that is equivalent to `to` and nearest to `from`, in degrees.
static float nearestAngle(float to, float from) { return to - 360 * std::round((to - from) / 360); }

void TweenPlayer::Begin(Step& step) {
    const TweenData& tween = *step.tween;
    const Vec3 now = Get(*step.target, step.part);
    const auto isKept = [&](const Rest& rest) { return rest.part == step.part && rest.target == step.target; };
    if (std::ranges::none_of(_rest, isKept)) _rest.push_back({step.target, step.part, now});

    step.state = Step::Running;
    step.from = tween.from ? *tween.from : now;
    step.to = tween.to;
    switch (tween.animationType) {
        case AnimationType::ScaleUniform: step.from = Vec3{1, 1, 1} * step.from.x; [[fallthrough]];
        case AnimationType::ScaleUniformTo: step.to = Vec3{1, 1, 1} * step.to.x; break;
        case AnimationType::TranslateRelative: step.to += now; break;
        case AnimationType::TranslateRelativeFrom:
        case AnimationType::TranslateLocalFrom:
            step.from = tween.from ? now + *tween.from : now;
            step.to = now;
            break;
        case AnimationType::RotateZ:
        case AnimationType::RotateZLocal:
            step.from = {now.x, now.y, tween.from ? tween.from->x : now.z};
            step.to = {now.x, now.y, step.to.x};
            break;
        case AnimationType::RotateZRelative: step.to = now + Vec3{0, 0, step.to.x}; return;
        default: break;
    }
    if (step.part == Part::Angles || step.part == Part::LocalAngles) {
        step.to = {nearestAngle(step.to.x, step.from.x), nearestAngle(step.to.y, step.from.y),
                   nearestAngle(step.to.z, step.from.z)};
    }
}

void JsonConverter<TweenPlayer>::write(const TweenPlayer& player, Json& json) { json = toJson(player._tween); }

bool JsonConverter<TweenPlayer>::read(TweenPlayer& player, const Json& json, FieldReader& reader) {
    if (!reader.read(typeOf<TweenData>(), &player._tween, json)) return true;  // the error was already reported
    std::string problems;
    player.AddSteps(player._tween, 0, problems);
    player._steps.clear();
    if (!problems.empty()) reader.error(json, problems);
    return true;
}
