#include "engine/animation/state_machine.h"

#include <algorithm>
#include <charconv>

#include "engine/world/models/clip.h"
#include "engine/world/models/library.h"
#include "engine/world/world_view.h"

CONTENT(StateMachine, "parameters", _parameters, clips, layers)

template <class Map>
static std::vector<std::string> namesOf(const Map& map) {
    std::vector<std::string> names;
    for (const auto& [name, value] : map) names.push_back(name);
    return names;
}

// Returns the value that an error message should point to: the member or, if it is missing, the object itself.
static const Json& member(const Json& json, std::string_view name) {
    const Json* found = json.find(name);
    return found ? *found : json;
}

// Resolves the names of clips, states and parameters in the file, and logs an error for each unknown one.
class StateMachine::Linker {
public:
    Linker(StateMachine& machine, FieldReader& reader) : _machine(machine), _reader(reader) {
        for (const auto& [name, value] : machine._parameters) {
            Parameter parameter{name, value.kind() == Json::Kind::Bool ? value.asBool() : float(value.asReal())};
            parameter.isTrigger = value.asText() == "trigger";
            if (!parameter.isTrigger && !value.isNumber() && value.kind() != Json::Kind::Bool) {
                reader.error(value, "expected true, false, a number or \"trigger\"");
            }
            machine.parameters.push_back(parameter);
        }
    }

    void link(Clip& clip, const std::string& name, const Json& text) {
        clip.name = name;
        if (!clip.joints.empty()) {
            clip.jointClip = modelLibrary().clip(clip.joints);
            if (!clip.jointClip) _reader.error(member(text, "joints"), format("no model has a clip '{}'", clip.joints));
        }
        if (clip.length <= 0) {
            clip.length = clip.jointClip ? clip.jointClip->length : 1;
            if (!clip.jointClip) _reader.error(text, format("the clip '{}' needs a length", name));
        }
        std::sort(clip.events.begin(), clip.events.end(), [](auto& a, auto& b) { return a.at < b.at; });
        if (!clip.events.empty() && (clip.events.front().at < 0 || clip.events.back().at > clip.length)) {
            _reader.error(member(text, "events"),
                          format("'{}' lasts {} seconds; an event lies outside", name, clip.length));
        }
        for (const auto& [path, curves] : clip.objects) {
            auto& objects = _machine.objects;
            const auto known = std::find(objects.begin(), objects.end(), path);
            clip.tracks.push_back({int(known - objects.begin()), &curves});
            if (known == objects.end()) objects.push_back(path);
        }
    }

    void link(Layer& layer, const Json& text) {
        for (auto& [name, state] : layer.states) {
            state.name = name;
            link(state, text["states"][name]);
            link(state.next, layer, text["states"][name]["next"]);
        }
        link(layer.any, layer, text["any"]);
        layer.first = findState(layer, layer.start, member(text, "start"));
        if (!layer.first && !layer.states.empty()) layer.first = &layer.states.begin()->second;
    }

private:
    void link(State& state, const Json& text) {
        if (!state.clip.empty()) state.clips = {{state.clip}};
        for (size_t i = 0; i < state.clips.size(); ++i) {
            const Json& place = state.clip.empty() ? member(text["clips"][i], "clip") : member(text, "clip");
            state.clips[i].source = findClip(state.clips[i].clip, place);
        }
        std::erase_if(state.clips, [](const BlendPoint& point) { return !point.source; });
        std::sort(state.clips.begin(), state.clips.end(), [](auto& a, auto& b) { return a.at < b.at; });
        if (!state.blend.empty()) state.blendParameter = findParameter(state.blend, member(text, "blend"));
        std::erase_if(state.behaviours, [this](const Json& behaviour) {
            const std::string& type = behaviour["type"].asText();
            if (ContentClass::find(type)) return false;
            _reader.error(behaviour, format("there is no class '{}'{}", type, didYouMean(type, ContentClass::names())));
            return true;
        });
    }

    void link(std::vector<Transition>& transitions, const Layer& layer, const Json& text) {
        for (size_t i = 0; i < transitions.size(); ++i) {
            Transition& transition = transitions[i];
            if (transition.when.empty() && !transition.exit) {
                _reader.error(text[i], "expected \"when\" or \"exit\": nothing says when this happens");
                continue;
            }
            const int errors = _reader.errors;
            for (const std::string& condition : transition.when) {
                transition.conditions.push_back(readCondition(condition, member(text[i], "when")));
                const int parameter = transition.conditions.back().parameter;
                transition.needsTrigger |= parameter >= 0 && _machine.parameters[size_t(parameter)].isTrigger;
            }
            const State* target = findState(layer, transition.to, member(text[i], "to"));
            if (_reader.errors == errors) transition.target = target;
        }
    }

    Condition readCondition(std::string_view text, const Json& place) {
        using Test = Condition::Test;
        static constexpr std::pair<std::string_view, Test> tests[] = {
            {"==", Test::Equal}, {"!=", Test::Unequal}, {"<=", Test::LessOrEqual}, {">=", Test::MoreOrEqual},
            {"=", Test::Equal},  {"<", Test::Less},     {">", Test::More}};
        Condition condition;
        if (text.starts_with('!')) {
            condition.test = Test::Equal;
            condition.parameter = findParameter(text.substr(1), place);
            return condition;
        }
        const size_t sign = std::min(text.find_first_of("=!<>"), text.size());
        std::string_view name = text.substr(0, sign), rest = text.substr(sign);
        while (name.ends_with(' ')) name.remove_suffix(1);
        condition.parameter = findParameter(name, place);
        if (rest.empty()) return condition;
        for (const auto& [signs, test] : tests) {
            if (!rest.starts_with(signs)) continue;
            condition.test = test;
            rest.remove_prefix(signs.size());
            break;
        }
        while (rest.starts_with(' ')) rest.remove_prefix(1);
        const auto [end, problem] = std::from_chars(rest.data(), rest.data() + rest.size(), condition.value);
        if (problem != std::errc() || end != rest.data() + rest.size()) {
            _reader.error(place,
                          format("'{}' is no condition like \"Hitting\", \"!Hitting\" or \"Speed > 0.5\"", text));
        }
        return condition;
    }

    int findParameter(std::string_view name, const Json& place) {
        const int found = _machine.findParameter(name);
        if (found < 0)
            _reader.error(
                place, format("there is no parameter '{}'{}", name, didYouMean(name, namesOf(_machine._parameters))));
        return found;
    }

    const State* findState(const Layer& layer, const std::string& name, const Json& place) {
        const auto found = layer.states.find(name);
        if (found != layer.states.end()) return &found->second;
        _reader.error(place, format("there is no state '{}'{}", name, didYouMean(name, namesOf(layer.states))));
        return nullptr;
    }

    const Clip* findClip(const std::string& name, const Json& place) {
        const auto found = _machine.clips.find(name);
        if (found != _machine.clips.end()) return &found->second;
        if (!modelLibrary().clip(name)) {
            _reader.error(place, format("there is no clip '{}'{}", name, didYouMean(name, namesOf(_machine.clips))));
            return nullptr;
        }
        Clip& clip = _machine.clips[name];
        clip.joints = name;
        link(clip, name, place);
        return &clip;
    }

    StateMachine& _machine;
    FieldReader& _reader;
};

void StateMachine::Loaded(const Json& json, FieldReader& reader) {
    Linker linker(*this, reader);
    for (auto& [name, clip] : clips) linker.link(clip, name, json["clips"][name]);
    for (size_t i = 0; i < layers.size(); ++i) linker.link(layers[i], json["layers"][i]);
    std::erase_if(layers, [](const Layer& layer) { return !layer.first; });
}

int StateMachine::findParameter(NameHash name) const {
    for (size_t i = 0; i < parameters.size(); ++i) {
        if (parameters[i].name == name) return int(i);
    }
    return -1;
}

const StateMachine::State* StateMachine::Layer::find(NameHash state) const {
    for (const auto& [name, each] : states) {
        if (each.name == state) return &each;
    }
    return nullptr;
}

bool StateMachine::Condition::holds(float parameterValue) const {
    switch (test) {
        case Test::Equal: return parameterValue == value;
        case Test::Unequal: return parameterValue != value;
        case Test::Less: return parameterValue < value;
        case Test::More: return parameterValue > value;
        case Test::LessOrEqual: return parameterValue <= value;
        case Test::MoreOrEqual: return parameterValue >= value;
    }
    return false;
}
