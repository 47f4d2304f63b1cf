#pragma once
#include <map>

#include "engine/animation/clip_event.h"
#include "engine/animation/object_curves.h"
#include "engine/base/name_hash.h"
#include "engine/data/content.h"

struct Clip;

// The clips, states and transitions of an animator. They are loaded from a file in content/animators/:
//
//     {
//       "type": "StateMachine",
//       "parameters": {"Hitting": false, "Speed": 1.0, "Merge": "trigger"},
//       "clips": {
//         "Dig": {"joints": "dig", "events": [{"at": 0.38, "name": "Bite"}]},
//         "Open": {"length": 0.3, "objects": {"Window": {"scale": [[0, 0], [0.3, 1, "overshoot"]]}}}
//       },
//       "layers": [{
//         "start": "Idle",
//         "states": {
//           "Idle": {"clip": "idle", "next": [{"to": "Dig", "when": ["Hitting"]}]},
//           "Dig": {"clip": "Dig", "next": [{"to": "Idle", "when": ["!Hitting"], "exit": 1}]},
//           "Merge": {"clip": "celebrate", "loop": false, "next": [{"to": "Idle", "exit": 1}]},
//           "Move": {"blend": "Speed", "clips": [{"clip": "idle"}, {"clip": "walk", "at": 1}]}
//         },
//         "any": [{"to": "Merge", "when": ["Merge", "Speed < 0.5"], "fade": 0.05}]
//       }]
//     }
//
// A state refers to a clip by its name in "clips" or, if there is none of that name, in the model library. Layers play
// simultaneously; their changes to the same object or joint are combined.
//
// Members below a FIELDS line are not in the file. They are computed after loading.
struct StateMachine : AssetObject {
    // Animates the joints of a model with a clip from the model library, scene objects with curves, or both.
    struct Clip {
        std::string joints;
        float length = 0;                             // in seconds; defaults to the length of the model's clip
        std::map<std::string, ObjectCurves> objects;  // the curves of each object, by its path
        std::vector<ClipEvent> events;
        FIELDS(joints, length, objects, events)

        struct Track {
            int object;  // the object's index in StateMachine::objects
            const ObjectCurves* curves;
        };
        std::string name;
        const ::Clip* jointClip = nullptr;
        std::vector<Track> tracks;
    };

    // A transition's condition. In the file: "Hitting", "!Hitting" or "Speed > 0.5".
    struct Condition {
        enum class Test : char { Equal, Unequal, Less, More, LessOrEqual, MoreOrEqual };
        int parameter = 0;
        Test test = Test::Unequal;
        float value = 0;

        bool holds(float parameterValue) const;
    };

    struct State;
    struct Transition {
        std::string to;
        std::vector<std::string> when;  // the conditions, which must all be met
        std::optional<float> exit;      // waits for this normalised time: 0.5 is the clip's middle
        float fade = 0.1f;              // seconds
        FIELDS(to, when, exit, fade)

        const State* target = nullptr;  // null if the file has an error here; the transition is then never taken
        std::vector<Condition> conditions;
        bool needsTrigger = false;
    };

    struct BlendPoint {
        std::string clip;
        float at = 0;  // at this value of the parameter, only this clip plays
        FIELDS(clip, at)

        const Clip* source = nullptr;
    };
    struct State {
        std::string clip;
        std::string blend;  // the parameter that blends between `clips`
        std::vector<BlendPoint> clips;
        float speed = 1;
        bool loop = true;
        std::vector<Json> behaviours;  // each animator makes its own StateBehaviours from these
        std::vector<Transition> next;
        FIELDS(clip, blend, clips, speed, loop, behaviours, next)

        NameHash name;
        int blendParameter = -1;
    };

    struct Layer {
        std::string start;
        std::map<std::string, State> states;
        std::vector<Transition> any;  // transitions that may be taken from any state
        FIELDS(start, states, any)

        const State* first = nullptr;
        const State* find(NameHash state) const;
    };

    struct Parameter {
        NameHash name;
        float value = 0;  // the initial value
        bool isTrigger = false;
    };

    int findParameter(NameHash name) const;  // -1 if there is none

    std::vector<Parameter> parameters;
    std::map<std::string, Clip> clips;
    std::vector<Layer> layers;
    std::vector<std::string> objects;  // the paths of the objects that are animated by clips

protected:
    class Linker;
    void Loaded(const Json& json, FieldReader& reader) override;
    std::map<std::string, Json> _parameters;
};
