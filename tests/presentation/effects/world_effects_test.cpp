/*
 * Tries the effects that belong to objects in the world: hit wobbles, accessories, swapped
 * materials, particle slots, waves, weather, splashes and the preview keys. The fixture holds
 * models, clips, materials and prefabs as JSON texts; each test spawns one prefab, calls its
 * component or lets frames pass, and reads the result from the model, the particle systems or the
 * log. Several expected values come straight from those texts, so a change there also changes what
 * the tests must expect. Wind, waves and snow depend on Rest as well, which each of their tests
 * wakes by a touch before it looks.
 */
#include <gtest/gtest.h>

#include "engine/animation/animator.h"
#include "engine/base/scope.h"
#include "engine/input/pointer.h"
#include "engine/particles/particle_system.h"
#include "engine/platform/frame_pace.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/AmbientComponents.h"
#include "presentation/effects/DynamicQuad.h"
#include "presentation/effects/SplashDamageController.h"
#include "presentation/effects/dress/AccessoryManager.h"
#include "presentation/effects/dress/FlashMaterialTrigger.h"
#include "presentation/effects/dress/HitableTweenData.h"
#include "presentation/effects/dress/MaterialSwapperManager.h"
#include "presentation/effects/particles/ParticleTrigger.h"
#include "presentation/maker/PreviewEffects.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

// Fire bursts with 2 particles and loops every 3 seconds. Within the short times used here it does
// not end by itself, so when one stops playing, the component under test has stopped it.
struct WorldEffects : testing::Test {
    Game game;
    LogRecorder log;
    ContentFolder content{
        {"models/things.json", R"({"doll": {"vars": {"fur": "#ff0000"}, "nodes": [{"name": "body", "children": [
            {"shape": "sphere", "radius": 0.5, "color": "$fur"},
            {"name": "hand", "at": [1, 1, 0.5], "shape": "sphere", "radius": 0.1}]}]}})"},
        {"models/clips.json", R"({
            "wobble": {"length": 4, "tracks": {"": {"squash": {"wave": [-0.5, 1, 0, 1]}}}},
            "_FillLine": {"length": 1, "tracks": {"body": {"atY": [[0, 0], [1, 1]]}}},
            "_WaveVelocity": {"length": 1, "tracks": {"body": {"atY": 0}}}})"},
        {"Doll.json", R"({"components": {"ModelView": {"model": "doll", "vars": {"hat": "cup"}},
            "FlashMaterialTrigger": {"allFlashRenders": ["."]}, "MaterialSwapperManager": {"Renderers": ["."]},
            "AccessoryManager": {}}, "children": [{"name": "Seat", "at": [0, 2, 0]}]})"},
        {"Hat.json", R"({"children": [{"name": "hand"}]})"},
        {"Blue.json", R"({"type": "Material", "Vars": {"fur": "#0000ff", "cape": true}})"},
        {"Green.json", R"({"type": "Material", "Vars": {"fur": "#00ff00"}})"},
        {"Fire.json", R"({"components": {"ParticleSystem": {"bursts": [{"count": 2}], "loop": true, "duration": 3}}})"},
        {"Slot.json", R"({"components": {"ParticleTrigger": {"_assignedSystem": "Own"}},
            "children": [{"name": "Own", "use": "Fire"}]})"},
        {"Jar.json",
         R"({"components": {"ModelView": {"model": "doll"}, "WaveAccelerationController": {"material": "Blue"}}})"},
        {"Sea.json",
         R"({"type": "StateMachine", "parameters": {"start": "trigger", "idle": "trigger", "Sway": "trigger"},
            "layers": [{"start": "Lie", "states": {"Lie": {"next": [{"to": "Roll", "when": ["start"]}]},
                "Roll": {"next": [{"to": "Lie", "when": ["idle"]}]}}}]})"},
        {"Shore.json", R"({"components": {
                "WaveSequencer": {"_animator1": "Sea", "_interval": 1, "_subInterval": 0.5}, "ParticleTreehouseController": {
                    "WindA": "Breeze", "WindB": "Breeze", "animator": "Sea", "timeIntervalA": 1, "timeIntervalB": 1, "timeIntervalC": 1}},
            "children": [{"name": "Sea", "components": {"Animator": {"states": "Sea"}}},
                {"name": "Breeze", "components": {"ParticleSystem": {"bursts": [{"count": 1}], "duration": 0.5, "lifetime": [0.1, 0.1]}}}]})"},
        {"Snow.json", R"({"components": {"Weather": {}}, "children": [{"components": {
            "ParticleSystem": {"rate": 10, "loop": true, "lifetime": 0.5}}}]})"},
        {"Splash.json", R"({"components": {"SplashDamageController": {}}})"},
        {"Preview.json", R"({"components": {"PreviewFX_C": {"particleSystemListA": ["A"], "particleSystemListB": ["B"],
            "particleSystemListC": ["C"]}},
            "children": [{"name": "A", "use": "Fire"}, {"name": "B", "use": "Fire"}, {"name": "C", "use": "Fire"}]})"}};
    Scope scope{"Test"};
};

TEST_F(WorldEffects, AHitWobblesAndLeavesNothingBehind) {
    SceneObject& doll = spawn("Doll", scope);
    ModelView& model = *doll.get<ModelView>();
    auto& flash = *doll.get<FlashMaterialTrigger>();
    // The wobble moves the shape evenly from 0 to 1 in 0.2 seconds, so it stands at 0.5 after 0.1.
    const HitableTweenData hit{
        .Strength = 1, .WobbleEndValue = 1, .WobbleDuration = 0.2f, .WobbleLoops = 1, .WobbleDeformString = "wobble"};
    flash.TriggerFlash(hit);
    game.frame(0.1);
    EXPECT_NEAR(model.shape("wobble"), 0.5, 0.01);
    // A second hit during the first must begin again from 0 and not add to the 0.5 already
    // reached.
    flash.TriggerFlash(hit);  // restarts the wobble
    EXPECT_EQ(model.shape("wobble"), 0);
    game.frame(0.2);
    EXPECT_NEAR(model.shape("wobble"), 1, 0.01);
    game.frame(0.3);
    EXPECT_EQ(model.shape("wobble"), 0);

    flash.TriggerFlash(hit);
    game.frame(0.1);
    // No frame follows the switching off, so the shape has to be put back right then; otherwise
    // the doll would keep its bent form while it is inactive.
    doll.setActive(false);
    EXPECT_EQ(model.shape("wobble"), 0) << "stopped midway, it rests";

    // The model has no clip called "melt", and zero loops leave nothing to play. Both must pass
    // without a word in the log.
    HitableTweenData strange = hit;
    strange.WobbleDeformString = "melt";
    strange.WobbleLoops = 0;
    doll.setActive(true);
    flash.TriggerFlash(strange);
    game.frame(0.1);
    EXPECT_EQ(log.text(), "");
}

TEST_F(WorldEffects, AccessoriesHangOnObjectsAndOnPartsOfTheModel) {
    SceneObject& doll = spawn("Doll", scope);
    auto& manager = *doll.get<AccessoryManager>();
    // The three entries cover the three outcomes: "Seat" is a child object, "hand" is a node
    // inside the model, and "tail" is neither and is only reported, without stopping the entry
    // after it.
    manager.LoadAccessories({{.AccessoryPrefab = {"Hat"}, .BoneToAttach = "Seat", .LocalOffset = {0, 1, 0}},
                             {.AccessoryPrefab = {"Hat"}, .BoneToAttach = "tail"},
                             {.AccessoryPrefab = {"Hat"}, .BoneToAttach = "hand"}});
    EXPECT_TRUE(log.has("Could Not find Bone tail on Doll")) << log.text();
    SceneObject* first = doll.child("Seat/Hat");
    ASSERT_TRUE(first);
    // The seat is at height 2 and the offset adds 1.
    EXPECT_EQ(first->position(), (Vec3{0, 3, 0}));
    // Hat has a child called "hand" itself, and one hat already hangs on the seat. The name must
    // lead to the node of the model, not into that hat.
    SceneObject* second = doll.child("hand/Hat");
    ASSERT_TRUE(second);
    // The node is at z 0.5 in the model and at -0.5 in the world, because models are turned round
    // in depth.
    EXPECT_EQ(second->position(), (Vec3{1, 1, -0.5f})) << "fronts of models face the camera";
    // Half of the clip lifts "body" by 0.5, and the hand below it goes from 1 to 1.5.
    doll.get<ModelView>()->setShape("_FillLine", 0.5f);
    EXPECT_NEAR(second->position().y, 1.5, 1e-4) << "it moves with the model";
    manager.LoadAccessories({{.AccessoryPrefab = {"Hat"}, .BoneToAttach = "Seat"}});
    EXPECT_FALSE(doll.child("hand/Hat")) << "new ones replace the old ones";
    manager.RemoveAccessories();
    EXPECT_FALSE(doll.child("Seat/Hat"));
    // The pointer is read after the removal, so a removed hat has to remain in memory for now,
    // merely inactive.
    EXPECT_FALSE(second->activeInHierarchy());
}

TEST_F(WorldEffects, MaterialsTakeThePlaceOfEarlierOnes) {
    SceneObject& doll = spawn("Doll", scope);
    auto& swapper = *doll.get<MaterialSwapperManager>();
    const Asset<Material> blue("Blue"), green("Green");
    // The empty entry in the list must be skipped.
    swapper.SetMaterials({blue.get(), nullptr});
    // Values of the material are laid over those of the prefab: "hat" stays, "fur" and "cape" are
    // added. The comparison is by text, so the order counts too.
    EXPECT_EQ(doll.get<ModelView>()->vars().write(), R"({"hat":"cup","fur":"#0000ff","cape":true})");
    swapper.SetMaterials({green.get()});
    // The new material starts again from the prefab's values, so "cape" from the blue one is gone
    // and not merely left unused.
    EXPECT_EQ(doll.get<ModelView>()->vars().write(), R"({"hat":"cup","fur":"#00ff00"})");
}

TEST_F(WorldEffects, ASlotPlaysItsOwnEffectOrABorrowedOne) {
    SceneObject& slot = spawn("Slot", scope);
    auto& trigger = *slot.get<ParticleTrigger>();
    ParticleSystem& own = *slot.child("Own")->get<ParticleSystem>();
    trigger.Play();
    game.frame(0.1);
    trigger.Play();
    game.frame(0.1);
    EXPECT_EQ(own.count(), 2) << "it was playing already";
    // Passing true forces a new burst although the effect is running. The 2 particles already in
    // the air stay, which makes 4.
    trigger.Play(true);
    game.frame(0.1);
    EXPECT_EQ(own.count(), 4);

    DynamicMonoManager* borrowed = AddressableFactory::GetPooledAsset("Fire", scope, &slot);
    // Handing over the borrowed effect starts it without a call of Play(). From here the slot
    // answers for it, so the duration is the 3 of Fire.
    trigger.SetDynamicParticle(borrowed);
    EXPECT_TRUE(borrowed->GetReference<ParticleSystem>()->playing());
    EXPECT_EQ(trigger.GetDuration(), 3);
    trigger.DestroyDynamicParticle();
    EXPECT_FALSE(borrowed->object().active());
    EXPECT_FALSE(trigger.IsPlaying());
    trigger.Play(true);
    // Kill() takes the living particles away at once; no frame passes before they are counted.
    trigger.Kill();
    EXPECT_EQ(own.count(), 0);
    // With its own effect destroyed the slot has nothing to play. Play() must bear that, and the
    // duration becomes 0.
    own.object().destroy();
    trigger.Play(true);
    EXPECT_EQ(trigger.GetDuration(), 0);
}

TEST_F(WorldEffects, AWaveStandsStillWithTime) {
    SceneObject& jar = spawn("Jar", scope);
    auto& wave = *jar.get<WaveAccelerationController>();
    ModelView& model = *jar.get<ModelView>();
    // The first frame lets the controller take the present level as its starting point, so that
    // only the later change counts as movement.
    game.frame(0.1);
    model.setShape("_FillLine", 0.2f);
    // A frame without time has no speed to measure. It must not take 0.2 as the last level either,
    // or the next frame would see no change at all.
    game.frame(0);
    EXPECT_EQ(wave.CurrentVelocity(), 0);
    game.frame(0.05);
    // The level rose by 0.2 in 0.05 seconds, which is 4 a second; the smoothed value covers half
    // of that in this frame.
    EXPECT_NEAR(wave.CurrentVelocity(), 2, 1e-3) << "half of the way to 4 a second";
    EXPECT_EQ(model.shape("_WaveVelocity"), wave.CurrentVelocity());
}

TEST_F(WorldEffects, WindAndWavesWaitForAPlayer) {
    SceneObject& shore = spawn("Shore", scope);
    const Animator& sea = *shore.child("Sea")->get<Animator>();
    const ParticleSystem& breeze = *shore.child("Breeze")->get<ParticleSystem>();
    // Looks before each frame of 0.1 seconds and remembers whether the sea was ever in "Roll" or
    // the breeze ever playing. The sea leaves "Lie" only by the trigger "start", so being in
    // "Roll" shows that a wave was asked for.
    const auto stirs = [&](double seconds) {
        bool waves = false, blows = false;
        for (double end = game.time() + seconds; game.time() < end; game.frame(0.1)) {
            waves |= sea.state().name == NameHash("Roll");
            blows |= breeze.playing();
        }
        return format("{}{}", waves ? "waves " : "", blows ? "wind" : "");
    };
    Rest::endByTouch();
    EXPECT_EQ(stirs(5), "waves wind");
    // Ten seconds after the touch the game is at rest, which shows in the lower frame rate. Only
    // then is it fair to expect no waves and no wind.
    game.run(5);
    EXPECT_LT(Rest::frameRate(), *targetFrameRate);
    EXPECT_EQ(stirs(5), "");
    Rest::endByTouch();
    EXPECT_EQ(stirs(5), "waves wind");
}

TEST_F(WorldEffects, SnowFallsForAPlayer) {
    const ParticleSystem& snow = *spawn("Snow", scope).getBelow<ParticleSystem>();
    // The second round shows that snow which has stopped for the rest begins again after a touch.
    for (int i = 0; i < 2; ++i) {
        Rest::endByTouch();
        game.run(3);
        EXPECT_GT(snow.count(), 0);
        game.run(7);
        EXPECT_LT(Rest::frameRate(), *targetFrameRate);
        // A flake lives for half a second, so an empty sky means that the snow stopped well before
        // the ten seconds were over.
        EXPECT_EQ(snow.count(), 0);
    }
}

TEST_F(WorldEffects, TheSplashJumpsFromPairToPair) {
    auto& splash = *spawn("Splash", scope).get<SplashDamageController>();
    std::vector<SceneObject*> points;
    for (int i = 0; i < 3; ++i) {
        points.push_back(new SceneObject(scope, "Point"));
        points[size_t(i)]->setPosition({float(i), 0, 0});
        spawn("Fire", scope, points[size_t(i)]).name = "P_SplashDamageMagic_Gold";
    }
    // The middle point belongs to both pairs, so it has to go on playing when the splash moves
    // from one to the other.
    splash.AddJubblePair(points[0], points[1]);
    splash.AddJubblePair(points[1], points[2]);
    game.frame(0);
    splash.StartSplashDamage();
    std::string seen;
    for (int i = 0; i < 7; ++i) {
        game.frame(0.25);
        for (SceneObject* point : points) seen += point->getBelow<ParticleSystem>()->playing() ? 'x' : '.';
        seen += ' ';
    }
    // One group stands for each frame of 0.25 seconds. The first pair begins with the second
    // frame, each pair lasts for two frames, and after the last pair the first comes again.
    EXPECT_EQ(seen, "... xx. xx. .xx .xx xx. xx. ");
    splash.StopSplashDamage();
    game.frame(0.25);
    EXPECT_FALSE(splash.object().get<DynamicQuad>()->enabled());
    EXPECT_FALSE(points[0]->getBelow<ParticleSystem>()->playing());
}

TEST_F(WorldEffects, APreviewObeysTheNumberKeys) {
    SceneObject& preview = spawn("Preview", scope);
    const auto press = [&](const char* keys, double seconds) {
        // The key gets a frame without time of its own, so the seconds that follow count in full
        // for what it has started.
        Pointer::current().type(keys);
        game.frame(0);
        game.frame(seconds);
        std::string playing;
        for (SceneObject* each : preview.children())
            playing += each->get<ParticleSystem>()->playing() ? each->name : "";
        return playing;
    };
    EXPECT_EQ(press("", 0.1), "");
    // The sequence adds one effect after another: by 1.1 seconds B has joined A, and C is still to
    // come.
    EXPECT_EQ(press("9", 1.1), "AB");
    // B alone remains: the key ends A, and C does not join although the same time passes again.
    EXPECT_EQ(press("2", 1.1), "B") << "the sequence has been stopped";
    // This key changes nothing here, whereas 0 ends whatever is playing.
    EXPECT_EQ(press("7", 0.1), "B");
    EXPECT_EQ(press("0", 0.1), "");
}
