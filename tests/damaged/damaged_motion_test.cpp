// Fuzz test for the files of animators and particle systems.
#include <gtest/gtest.h>

#include "damaged/damage.h"
#include "engine/animation/animator.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

static const std::string dance =
    R"({"type": "StateMachine", "parameters": {"On": true, "Speed": 0.5, "Hop": "trigger"},
    "clips": {"Turn": {"length": 0.5, "objects": {"Arm": {"rotY": [[0, 0], [0.5, 90, "in"]], "color": "#ff8800"}},
        "events": [{"at": 0.2, "name": "step"}]}, "Rest": {"length": 0.1, "objects": {".": {"squash": {"wave": [0.1, 1]}}}}},
    "layers": [{"start": "A", "states": {"A": {"clip": "Turn", "next": [{"to": "B", "when": ["On", "Speed > 0.2"], "exit": 0.9}]},
        "B": {"blend": "Speed", "clips": [{"clip": "Turn"}, {"clip": "Rest", "at": 1}]}}, "any": [{"to": "A", "when": ["Hop"]}]}]})";

static const std::string sparks =
    R"({"components": {"ParticleSystem": {"sprite": "spark", "playsAtOnce": true, "rate": 20, "loop": true, "duration": 0.3,
    "bursts": [{"at": 0.1, "count": [2, 5]}], "lifetime": [0.2, 0.4], "size": 0.3, "sizeOverLife": [[0, 1], [1, 0]],
    "colors": ["#ff8800"], "shape": "Box", "box": [1, 0, 1], "gravity": 3, "drag": 0.5, "spin": 90}, "Collider": {"radius": 2}}})";

// Plays an animator and a particle effect. Returns whether nothing was logged.
static bool play(const std::string& machine, const std::string& effect) {
    const LogRecorder log;
    Game game;
    const ContentFolder content(
        {{"Dance.json", machine},
         {"Sparks.json", effect},
         {"Dancer.json", R"({"components": {"Animator": {"states": "Dance"}}, "children": [{"name": "Arm"}]})"}});
    Scope scope("Stage");
    spawn("Sparks", scope);
    auto& animator = *spawn("Dancer", scope).get<Animator>();
    for (int i = 0; i < 20; ++i) {
        if (i == 10) animator.setTrigger("Hop");
        game.frame(0.1);
    }
    return log.text().empty();
}

TEST(DamagedMotion, FilesAreSurvived) {
    ASSERT_TRUE(play(dance, sparks)) << LogRecorder::text();
    Damage damage;
    for (int i = 0; i < 500; ++i) play(damage.of(dance), damage.of(sparks));
}
