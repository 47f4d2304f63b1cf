/*
 * Runs a small state machine with clips of one second and checks when its timed events and
 * particle effects come, and how triggers reach it. The machine, its prefabs and its effect lists
 * are JSON texts in the fixture, which spawns one actor whose Animator sits on the child "Body".
 * Tests move time by hand with frames of chosen length, then look at the names heard, the effects
 * running or the current state. The clip length of 1 makes seconds in a state equal to turns of
 * it.
 */
#include <gtest/gtest.h>

#include "engine/base/scope.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "presentation/effects/animators/AnimatorEventReceiver.h"
#include "presentation/effects/animators/AnimatorPfxRestrictions.h"
#include "presentation/effects/animators/AnimatorTriggerController.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

// Builds an effect list of the given length in which each entry starts a Spark halfway through the
// turn. The count must be at least 1, because the last comma is cut off without looking.
static std::string entries(int count) {
    std::string list;
    for (int i = 0; i < count; ++i) list += R"({"NormalisedTime": 0.5, "Prefab": "Spark"},)";
    list.pop_back();
    return R"({"type": "AnimatorPfxSource", "Entries": [)" + list + "]}";
}

struct AnimationMoments : testing::Test {
    // Sits on the same object as the AnimatorEventReceiver and appends the name of each event it
    // plays, so one string shows both which events came and in what order.
    struct Hearer : Component {
        void Awake() override {
            on(object().get<AnimatorEventReceiver>()->OnEventPlayed,
               [this](const AnimationEventID& id) { heard += id.name(); });
        }
        std::string heard;
    };

    // Members are built in this order and the later ones need the earlier: the actor is spawned
    // from the files in content and into scope, and animator is looked up below the actor.
    Game game;
    LogRecorder log;
    ContentFolder content{
        {"A.json", R"({"type": "AnimationEventID"})"},
        {"B.json", R"({"type": "AnimationEventID"})"},
        {"C.json", R"({"type": "AnimationEventID"})"},
        {"Spark.json", R"({"components": {"ParticleSystem": {"lifetime": 9}}})"},
        {"Most.json", entries(31)},
        {"TooMany.json", entries(32)},
        {"animators/Steps.json", R"({"type": "StateMachine", "parameters": {"Next": "trigger", "Many": "trigger"},
            "clips": {"step": {"length": 1}},
            "layers": [{"start": "Loop", "states": {
                "Loop": {"clip": "step", "next": [{"to": "Once", "when": ["Next"], "fade": 0}],
                         "behaviours": [{"type": "AnimatorEventTriggerBehaviour", "_eventData": [
                            {"eventID": "A"}, {"eventID": "B", "NormalizedTimeTrigger": 0.5},
                            {"eventID": "C", "NormalizedTimeTrigger": 1}]}]},
                "Once": {"clip": "step", "loop": false, "next": [{"to": "Rest", "when": ["Next"], "fade": 0}],
                         "behaviours": [{"type": "AnimatorEventTriggerBehaviour", "_eventData": [
                            {"eventID": "B", "NormalizedTimeTrigger": 0.95}, {"eventID": "C", "NormalizedTimeTrigger": 0.3}]}]},
                "Rest": {"clip": "step"},
                "Most": {"clip": "step", "behaviours": [{"type": "AnimatorPfxTriggerBehaviour", "_source": ["Most"]}]},
                "TooMany": {"clip": "step", "behaviours": [{"type": "AnimatorPfxTriggerBehaviour", "_source": ["TooMany"]}]}
            }}]})"},
        {"Actor.json", R"({"components": {"AnimatorEventReceiver": {}}, "children": [
            {"name": "Body", "components": {"Animator": {"states": "animators/Steps"}}}]})"}};
    Scope scope{"Test"};
    SceneObject& actor = spawn("Actor", scope);
    Hearer& hearer = actor.add<Hearer>();
    Animator& animator = *actor.getBelow<Animator>();

    std::string heardIn(double seconds) {
        hearer.heard.clear();
        game.frame(seconds);
        return hearer.heard;
    }
    // Counts in the whole game, not just below the actor. A Spark lives for 9 seconds, longer than
    // the test that counts them, so the number only grows there.
    int sparks() {
        int count = 0;
        for (ParticleSystem* each : findAll<ParticleSystem>()) count += each->running();
        return count;
    }
};

TEST_F(AnimationMoments, ComeOnceInEachTurnHoweverLongAFrameTakes) {
    EXPECT_EQ(heardIn(0), "A");
    EXPECT_EQ(heardIn(0.4), "");
    EXPECT_EQ(heardIn(0.2), "B");
    EXPECT_EQ(heardIn(0.3), "");
    // The time goes from 0.9 to 2.1. C at the end of the first turn is still owed and A of the
    // third is due, while the second turn, passed entirely within this frame, gives nothing.
    EXPECT_EQ(heardIn(1.2), "CA") << "the end of the first turn, and the beginning of the third";
    animator.setTrigger("Next");
    // The third turn has only reached A, so B and C are handed out before the machine goes on to
    // "Once".
    EXPECT_EQ(heardIn(0.1), "BC") << "what is left when the state ends";
    // "Once" is now at 0.9: past C at 0.3 but short of B at 0.95. The events go by their times, as
    // B stands first in the list. The 0.1 of the frame that changed the state is not counted, or B
    // would be heard here already.
    EXPECT_EQ(heardIn(0.9), "C");
    EXPECT_EQ(heardIn(0.3), "B") << "a state that does not repeat reaches its end";
    EXPECT_EQ(heardIn(5), "") << "and comes there once";
}

TEST_F(AnimationMoments, PlayEffectsUnlessTheyAreRestricted) {
    game.frame(0);
    animator.play("Most");
    game.frame(0.6);
    EXPECT_EQ(sparks(), 31);
    animator.play("TooMany");
    game.frame(0.6);
    // A list of 32 is refused as a whole rather than cut down to 31, so no new Spark appears.
    EXPECT_EQ(sparks(), 31);
    EXPECT_TRUE(log.has("Reached the maximum number of PFX entries per source (32)")) << log.text();
    {
        // Two restrictions overlap on one animator and each has to be given back; the check after
        // the block shows that nothing remains of either.
        const DisposableRestriction first(animator), second(animator);
        animator.play("Most");
        game.frame(0.6);
    }
    EXPECT_FALSE(AnimatorPfxRestrictions::IsRestricted(animator));
    // The turn stood at 0.6 when the restrictions ended, so the moment at 0.5 has gone by. This
    // frame leads to 0.7 and the next to 1.6, which passes the halfway point of the second turn
    // and adds another 31.
    game.frame(0.1);
    EXPECT_EQ(sparks(), 31) << "what was held back is not made up for";
    game.frame(0.9);
    EXPECT_EQ(sparks(), 62);
    // Nothing is held any more, so one release too many is reported by the animator's name.
    AnimatorPfxRestrictions::ReleaseAnimator(animator);
    EXPECT_TRUE(log.has("Attempted to remove restriction on the animator 'Body'")) << log.text();
}

TEST_F(AnimationMoments, AControllerKeepsWhatIsSetBeforeItsAnimatorComes) {
    AnimatorTriggerController controller;
    controller.TriggerAnimation("Many");
    controller.TriggerAnimation("Next");  // replaces the previous trigger
    // Handing over no animator must not use up the waiting trigger: it still has to work when the
    // real one comes.
    controller.Init(nullptr);
    game.frame(0);
    controller.Init(&animator);
    game.frame(0.1);
    EXPECT_EQ(animator.state().name, NameHash("Once"));
    EXPECT_FLOAT_EQ(controller.GetAnimationTime("step", 2), 2);
    // An unknown clip gives 0 and a line in the log.
    EXPECT_EQ(controller.GetAnimationTime("leap"), 0);
    EXPECT_TRUE(log.has("\"leap\" was not found in animator")) << log.text();
    controller.RemoveAnimator();
    // Without an animator the trigger waits again. The state stays at "Once" until the second
    // Init(), which delivers it and leads to "Rest".
    controller.TriggerAnimation("Next");
    game.frame(0.1);
    EXPECT_EQ(animator.state().name, NameHash("Once"));
    controller.Init(&animator);
    game.frame(0.1);
    EXPECT_EQ(animator.state().name, NameHash("Rest"));
}
