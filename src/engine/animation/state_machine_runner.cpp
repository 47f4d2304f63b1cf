#include "engine/animation/state_machine_runner.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/world/model_view.h"
#include "engine/world/models/clip.h"

// Returns the value of Layer::before for a clip that starts at `time`. It is slightly earlier, so that events at
// exactly `time` still fire.
static double justBefore(double time) { return time - 1e-9; }

// Returns whether a clip has passed `moment`, in normalised time, since the previous step. If a long step passes it
// several times, that counts once.
static bool hasPassed(double moment, double before, double now, bool loops) {
    if (!loops) return before < moment && moment <= now;
    const double turns = std::floor(now - moment);
    return turns >= 0 && turns > std::floor(before - moment);
}

static std::string shown(NameHash name) { return name.text ? name.text : format("#{}", name.value); }

// Returns when a clip next passes `moment`, or INFINITY if it never does.
static double nextPass(double moment, double now, bool loops) {
    if (now < moment) return moment;
    return loops ? moment + std::floor(now - moment) + 1 : INFINITY;
}

StateMachineRunner::StateMachineRunner(Animator& animator, const StateMachine& machine, const Callback<>& show)
    : _animator(animator), _machine(machine), _show(show) {
    const bool movesJoints =
        std::any_of(machine.clips.begin(), machine.clips.end(), [](auto& each) { return each.second.jointClip; });
    if (movesJoints) _model = animator.object().getBelow<ModelView>();
    for (const StateMachine::Layer& layer : machine.layers) {
        _layers.emplace_back().source = &layer;
        for (const auto& [name, state] : layer.states) makeBehaviours(state);
    }
    for (const std::string& path : machine.objects) {
        SceneObject* object = animator.object().child(path);
        if (!object)
            logError("{}: {} moves '{}', which is not there", animator.object().path(), machine.address(), path);
        _objects.emplace_back(object);
    }
    reset();
}

void StateMachineRunner::end() {
    for (const Behaviour& behaviour : _behaviours) behaviour.object->end();
}

void StateMachineRunner::makeBehaviours(const StateMachine::State& state) {
    const Scope::Injecting injecting(_animator.object().scope());
    FieldReader reader(_machine.address());
    reader.object = reader.top = &_animator.object();
    for (const Json& json : state.behaviours) {
        LivingObject* made = makeContent(json, reader);
        if (auto* behaviour = dynamic_cast<StateBehaviour*>(made)) {
            _behaviours.push_back({&state, std::unique_ptr<StateBehaviour>(behaviour)});
        } else if (made) {
            reader.error(json, format("a {} is no StateBehaviour", json["type"].asText()));
            delete made;
        }
    }
}

void StateMachineRunner::reset() {
    _isAsleep = false;
    _begun = false;
    _moving = true;
    _values.clear();
    for (const StateMachine::Parameter& parameter : _machine.parameters) _values.push_back(parameter.value);
    for (Layer& layer : _layers) {
        ++layer.entries;
        layer.state = layer.source->first;
        layer.time = 0;
        layer.before = justBefore(0);
        layer.quietUntil = 0;
        layer.faded = 1;
        layer.shown = {};
    }
}

void StateMachineRunner::set(NameHash parameter, float value) {
    const int index = _machine.findParameter(parameter);
    if (index >= 0) {
        change(size_t(index), value);
    } else if (std::find(_unknown.begin(), _unknown.end(), parameter) == _unknown.end()) {
        _unknown.push_back(parameter);
        logWarning("{}: {} has no parameter '{}'", _animator.object().path(), _machine.address(), shown(parameter));
    }
}

void StateMachineRunner::change(size_t parameter, float value) {
    if (std::exchange(_values[parameter], value) == value) return;
    _isAsleep = false;
    for (Layer& layer : _layers) layer.quietUntil = 0;
}

void StateMachineRunner::play(int layer, NameHash name, float from) {
    const StateMachine::State* state =
        size_t(layer) < _layers.size() ? _layers[size_t(layer)].source->find(name) : nullptr;
    if (!state) {
        return logError("{}: {} has no state '{}'", _animator.object().path(), _machine.address(), shown(name));
    }
    enter(layer, *state, from, 0);
}

Animator::State StateMachineRunner::state(int index) const {
    if (size_t(index) >= _layers.size()) return {};
    const Layer& layer = _layers[size_t(index)];
    return {layer.state->name, mixOf(*layer.state).length(), layer.time, layer.state->loop};
}

float StateMachineRunner::Mix::length() const {
    if (!first) return 1;
    return second ? lerp(first->length, second->length, share) : first->length;
}

StateMachineRunner::Mix StateMachineRunner::mixOf(const StateMachine::State& state) const {
    const auto& clips = state.clips;
    if (clips.empty()) return {};
    if (state.blendParameter < 0) return {clips[0].source};
    const float value = _values[size_t(state.blendParameter)];
    size_t next = 0;
    while (next < clips.size() && clips[next].at <= value) ++next;
    if (next == 0 || next == clips.size()) return {clips[next ? next - 1 : 0].source};
    const auto &low = clips[next - 1], &high = clips[next];
    return {low.source, high.source, (value - low.at) / (high.at - low.at)};
}

void StateMachineRunner::call(int index, Hook hook) {
    const Layer& layer = _layers[size_t(index)];
    const StateMachine::State* state = layer.state;
    const int entries = layer.entries;
    for (size_t i = 0; i < _behaviours.size() && entries == layer.entries && !_animator.ended(); ++i) {
        if (_behaviours[i].state == state) (_behaviours[i].object.get()->*hook)(_animator, index);
    }
}

void StateMachineRunner::enter(int index, const StateMachine::State& state, float from, float fade) {
    Layer& layer = _layers[size_t(index)];
    const int entries = layer.entries;
    if (_begun) call(index, &StateBehaviour::OnExit);
    if (entries != layer.entries) return;
    ++layer.entries;
    if (fade > 0) {
        pose(layer);
        layer.from = layer.pose;
        layer.fading = layer.faded < 1 ? Playing() : layer.shown;
        if (layer.fading.state == layer.state) layer.fading.time = layer.time;
        layer.fadePerSecond = 1 / fade;
    }
    layer.faded = fade > 0 ? 0 : 1;
    layer.state = &state;
    layer.time = from;
    layer.before = justBefore(from);
    layer.quietUntil = 0;
    _isAsleep = false;
    _moving = true;
    if (_begun) call(index, &StateBehaviour::OnEnter);
}

void StateMachineRunner::advance(double seconds) {
    if (!_begun) {
        _begun = true;
        for (size_t i = 0; i < _layers.size(); ++i) call(int(i), &StateBehaviour::OnEnter);
        seconds = 0;
    }
    for (size_t i = 0; i < _layers.size() && _animator.running(); ++i) step(int(i), seconds);
    if (!_animator.running()) return;
    if (!_moving) {
        _isAsleep = canSleep();
        return;
    }
    if (movesObjects()) return show();
    if (_model) _model->poseLater(_show);
    _moving = goesOnMoving();
}

void StateMachineRunner::step(int index, double seconds) {
    Layer& layer = _layers[size_t(index)];
    const StateMachine::State& state = *layer.state;
    const Mix mix = mixOf(state);
    layer.time += seconds * state.speed / mix.length();
    if (layer.faded < 1) {
        layer.faded = std::min(1.f, layer.faded + float(seconds) * layer.fadePerSecond);
        if (Playing& old = layer.fading; old.state) old.time += seconds * old.state->speed / old.mix.length();
    }

    // The code called below may play another state on this layer or disable the animator. If it does, this step ends.
    const int entries = layer.entries;
    const auto goesOn = [&] { return entries == layer.entries && _animator.running(); };
    if (layer.time >= layer.quietUntil) {
        if (mix.first) tellEvents(index, *mix.first, 1 - mix.share);
        if (mix.second && goesOn()) tellEvents(index, *mix.second, mix.share);
        if (mix.first && goesOn() && hasPassed(1, layer.before, layer.time, state.loop)) _animator.onClipEnded();
    }
    if (goesOn()) call(index, &StateBehaviour::OnUpdate);
    if (!goesOn()) return;
    if (layer.time >= layer.quietUntil) {
        takeTransition(index);
        if (!goesOn()) return;
        layer.quietUntil = findQuiet(layer);
    }
    layer.before = layer.time;
}

// Returns the time before which no event, transition or clip end can occur unless a parameter changes.
double StateMachineRunner::findQuiet(const Layer& layer) const {
    const StateMachine::State& state = *layer.state;
    if (state.blendParameter >= 0) return 0;
    double next = state.clips.empty() ? INFINITY : nextPass(1, layer.time, state.loop);
    const auto include = [&](double moment) { next = std::min(next, nextPass(moment, layer.time, state.loop)); };
    for (const StateMachine::BlendPoint& point : state.clips) {
        if (!point.source) continue;
        for (const ClipEvent& event : point.source->events) include(event.at / point.source->length);
    }
    for (const auto* transitions : {&layer.source->any, &state.next}) {
        for (const StateMachine::Transition& each : *transitions) {
            if (each.exit) include(*each.exit);
        }
    }
    return next - 1e-6;  // slightly early, to allow for rounding errors
}

// Returns whether nothing will change until a parameter is set or a state is played.
bool StateMachineRunner::canSleep() const {
    return std::ranges::all_of(_layers, [this](const Layer& layer) {
        return layer.state->clips.empty() && layer.quietUntil == INFINITY &&
               std::ranges::find(_behaviours, layer.state, &Behaviour::state) == _behaviours.end();
    });
}

void StateMachineRunner::tellEvents(int index, const StateMachine::Clip& clip, float weight) {
    const Layer& layer = _layers[size_t(index)];
    const bool loops = layer.state->loop;
    const double before = layer.before, now = layer.time;
    const int entries = layer.entries;
    // Events fire in order. If the clip has looped since the previous step, the remaining events of the old loop come
    // first.
    const double turn = before < 0 ? before : before - std::floor(before);
    for (const bool rest : {true, false}) {
        for (const ClipEvent& event : clip.events) {
            const double moment = event.at / clip.length;
            if ((moment > turn) != rest || !hasPassed(moment, before, now, loops)) continue;
            tell(event, weight);
            if (entries != layer.entries || !_animator.running()) return;
        }
    }
}

void StateMachineRunner::tell(const ClipEvent& event, float weight) {
    bool heard = false;
    for (SceneObject* object = &_animator.object(); object && !heard; object = object->parent()) {
        for (size_t i = 0; i < object->components().size() && !object->ended(); ++i) {
            auto* listener = dynamic_cast<ClipListener*>(object->components()[i]);
            if (!listener) continue;
            listener->OnClipEvent(_animator, event, weight);
            heard = true;
        }
    }
}

bool StateMachineRunner::isDue(const StateMachine::Transition& transition, const Layer& layer) const {
    if (!transition.target) return false;
    if (transition.exit) {
        const bool loops = layer.state->loop;
        if (loops ? !hasPassed(*transition.exit, layer.before, layer.time, true) : layer.time < *transition.exit)
            return false;
    }
    return std::all_of(transition.conditions.begin(), transition.conditions.end(),
                       [&](const auto& condition) { return condition.holds(_values[size_t(condition.parameter)]); });
}

const StateMachine::Transition* StateMachineRunner::findDue(const Layer& layer) const {
    for (const StateMachine::Transition& each : layer.source->any) {
        // An "any" transition to the current state is taken only if it needs a trigger.
        if ((each.target != layer.state || each.needsTrigger) && isDue(each, layer)) return &each;
    }
    for (const StateMachine::Transition& each : layer.state->next) {
        if (isDue(each, layer)) return &each;
    }
    return nullptr;
}

void StateMachineRunner::takeTransition(int index) {
    const StateMachine::Transition* taken = findDue(_layers[size_t(index)]);
    if (!taken) return;
    for (const StateMachine::Condition& condition : taken->conditions) {
        const auto parameter = size_t(condition.parameter);
        if (_machine.parameters[parameter].isTrigger) change(parameter, 0);
    }
    enter(index, *taken->target, 0, taken->fade);
}

// Returns whether clips are moving scene objects. The pose is then applied immediately instead of when the model is
// drawn, because other code reads the objects' positions.
bool StateMachineRunner::movesObjects() const {
    if (_objects.empty()) return false;
    return _hasMovedObjects || std::ranges::any_of(_layers, [](const Layer& layer) {
               return std::ranges::any_of(layer.state->clips, [](const StateMachine::BlendPoint& point) {
                   return point.source && !point.source->tracks.empty();
               });
           });
}

bool StateMachineRunner::goesOnMoving() const {
    return std::ranges::any_of(_layers, [](const Layer& layer) {
        const StateMachine::State& state = *layer.state;
        return layer.faded < 1 || state.blendParameter >= 0 || (!state.clips.empty() && (state.loop || layer.time < 1));
    });
}

static bool isAtRest(const ObjectPoseOffset& pose) {
    return pose.at == Vec3() && pose.rotation == Vec3() && pose.scale == Vec3{1, 1, 1} && pose.color == Color();
}

void StateMachineRunner::show() {
    if (_layers.empty()) return;
    for (Layer& layer : _layers) pose(layer);
    _moving = goesOnMoving();
    const Pose* pose = &_layers[0].pose;
    if (_layers.size() > 1) {
        _sum = *pose;
        for (size_t i = 1; i < _layers.size(); ++i) _sum.add(_layers[i].pose);
        pose = &_sum;
    }
    if (_model) _model->setPose(pose->joints);
    _hasMovedObjects = !std::ranges::all_of(pose->objects, isAtRest);
    for (size_t i = 0; i < pose->objects.size(); ++i) _objects[i].show(pose->objects[i]);
}

// Returns the normalised time at which to show the layer's clip. A model's looping clip is snapped to about 60 fixed
// poses per second, so that every loop shows the same poses and their impostors can be reused. This rounds the time
// since the previous frame, because rounding the total time would show some poses twice and skip others.
double StateMachineRunner::inSteps(Layer& layer, const Mix& mix) {
    static constexpr double perSecond = 60;
    const bool movesJoints = mix.first && mix.first->jointClip && !mix.second;
    if (!movesJoints || !layer.state->loop || layer.state->speed <= 0) return layer.time;
    const double turn = std::max(1.0, std::round(mix.length() / layer.state->speed * perSecond));
    const double now = layer.time * turn;
    layer.step += std::round(now - layer.exact);
    if (std::abs(layer.step - now) > 0.9) layer.step = std::round(now);
    layer.exact = now;
    return layer.step / turn;
}

void StateMachineRunner::pose(Layer& layer) const {
    const Mix mix = mixOf(*layer.state);
    layer.shown = {layer.state, mix, inSteps(layer, mix)};
    pose(layer.shown, layer.pose, layer.other);
    if (layer.faded >= 1) return;
    if (layer.fading.state) pose(layer.fading, layer.from, layer.other);
    layer.pose.mix(layer.from, 1 - layer.faded);
}

void StateMachineRunner::pose(const Playing& playing, Pose& into, Pose& other) const {
    const auto& [state, mix, time] = playing;
    const double turn = state->loop ? time - std::floor(time) : clamp(time, 0.0, 1.0);
    pose(mix.first, turn, into);
    if (!mix.second) return;
    pose(mix.second, turn, other);
    into.mix(other, mix.share);
}

void StateMachineRunner::pose(const StateMachine::Clip* clip, double turn, Pose& pose) const {
    const Model* model = _model ? _model->model() : nullptr;
    if (model && clip && clip->jointClip) {
        // poseClip wraps around: at the very end, it would show the start again.
        poseClip(*model, *clip->jointClip, std::min(turn, 0.9999) * clip->jointClip->length, pose.joints);
    } else {
        pose.joints.clear();
    }
    pose.objects.assign(_objects.size(), {});
    if (!clip) return;
    for (const StateMachine::Clip::Track& track : clip->tracks) {
        pose.objects[size_t(track.object)] = track.curves->at(float(turn * clip->length), clip->length);
    }
}
