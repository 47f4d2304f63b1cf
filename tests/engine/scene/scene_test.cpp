/*
 * Builds small trees of scene objects, by hand or from JSON prefabs, runs frames and checks the
 * order of component hooks, what destroy() leaves behind and how mistakes in content are reported.
 * Fog writes its hooks into a story that the tests compare, Gate gathers several kinds of values
 * that a prefab can set, and Shy and Broken disturb Awake. CONTENT makes a class known to JSON by
 * its name, while the components declared inside a test are added from code and do without it. The
 * fixture supplies a Game and a built Scope, and a ContentFolder must exist before spawn() or an
 * Asset reads from it.
 */
#include "engine/scene/prefab.h"

#include <gtest/gtest.h>

#include <memory>

#include "engine/base/error.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

using Story = std::vector<std::string>;

// This is no Component, so getBelow<ITangible>() and Ref<ITangible> have to reach a component
// through an interface that it merely implements.
struct ITangible {
    virtual int touch() = 0;
};
class Fog : public Component, public ITangible {
public:
    int touch() override { return 7; }
    Story story;

protected:
    void Awake() override { story.push_back("awake"); }
    void OnEnable() override { story.push_back("enabled"); }
    void Start() override { story.push_back("start"); }
    void Update() override { story.push_back("update"); }
    void OnDisable() override { story.push_back("disabled"); }
};
CONTENT(Fog)

class GateBase : public Component {
public:
    // Belongs to the base class, so that a prefab can only set it on a Gate if BASE(GateBase)
    // passes the inherited fields on.
    float _seconds = 1;
};
CONTENT(GateBase, _seconds)

struct GateClock {
    int hour = 3;
};
class Gate : public GateBase {
public:
    Ref<Fog> fog() { return _fog; }
    bool fogAtAwake = false;
    int tab = 0;
    Inject<GateClock> _clock;
    Action _onOpen, _onTab;

protected:
    // Records whether the reference was already connected at this moment. Checking _fog after
    // spawn() would not show whether it came too late for Awake.
    void Awake() override { fogAtAwake = bool(_fog); }
    // The value -1 differs from the default 0 and from the 4 that a prefab passes to UI_OpenTab,
    // so tab tells which action ran.
    void UI_Open() { tab = -1; }
    void UI_OpenTab(int number) { tab = number; }
    Ref<Fog> _fog;
};
// The names listed here are those that JSON uses. _clock is missing because the scope fills it,
// and fogAtAwake because Awake does.
CONTENT(Gate, BASE(GateBase), tab, _fog, _onOpen, _onTab, ACTION(UI_Open), ACTION(UI_OpenTab))

// Destroys its object in Awake, like an item that was already collected.
class Shy : public Component {
    void Awake() override { object().destroy(); }
};
CONTENT(Shy)

class Broken : public Component {
    void Awake() override { throw Error("broken"); }
};
CONTENT(Broken)

struct Price : AssetObject {
    int gold = 0;
};
CONTENT(Price, gold)
struct BigPrice : Price {
    // The elements are owned through the base class, so each one needs a "type" in JSON and may
    // itself be a BigPrice with parts of its own.
    std::vector<std::unique_ptr<Price>> parts;
    Asset<BigPrice> next;
};
CONTENT(BigPrice, BASE(Price), parts, next)
struct AnyPrice : Price {
    // Being pure virtual, this makes AnyPrice a registered class of which no object can be
    // created, which the asset test needs for one of its messages.
    virtual int total() const = 0;
};
CONTENT(AnyPrice, BASE(Price))

struct Scene : testing::Test {
    // Declared before the scope, so it is created first and destroyed last.
    Game game;
    Scope scope{"Test"};
    Scene() {
        // The clock has to be registered before build(), since Inject<GateClock> in a spawned Gate
        // gets it from this scope.
        scope.eager<GateClock>();
        scope.build();
    }
};

TEST_F(Scene, HooksFollowTheObject) {
    SceneObject& top = *new SceneObject(scope, "Top");
    SceneObject& child = top.addChild("Child");
    Fog& fog = child.add<Fog>();
    game.frame(0.1);
    // Switching off the parent must reach the component of the child. The frame that follows adds
    // no "update" to the story.
    top.setActive(false);
    game.frame(0.1);
    top.setActive(true);
    // Both calls take effect at once, without a frame between them, which gives the second
    // "disabled", "enabled" pair. The last frame then adds only "update", because Start does not
    // run again.
    fog.setEnabled(false);
    fog.setEnabled(true);
    game.frame(0.1);
    EXPECT_EQ(fog.story,
              (Story{"awake", "enabled", "start", "update", "disabled", "enabled", "disabled", "enabled", "update"}));
    EXPECT_EQ(top.getBelow<ITangible>()->touch(), 7);
    EXPECT_EQ(child.getAbove<Gate>(), nullptr);

    // References become empty as soon as destroy() is called, even one through an interface,
    // whereas the plain fog may still be read until the next frame() ends. Nothing may touch fog
    // after that frame.
    const Ref<Fog> reference = &fog;
    const Ref<ITangible> touchable = top.getBelow<ITangible>();
    top.destroy();
    EXPECT_EQ(fog.story.back(), "disabled") << "its memory stays until the frame ends";
    EXPECT_FALSE(reference);
    EXPECT_FALSE(touchable);
    game.frame(0.1);
    EXPECT_TRUE(sceneRoots().empty());
}

TEST_F(Scene, AComponentMayEndOthersAndThrowWhileAllAreUpdated) {
    struct Rude : Component {
        SceneObject* victim = nullptr;
        int updates = 0;
        void Update() override {
            ++updates;
            // The pointer is cleared before destroy() runs, so the second frame does not destroy
            // an object whose memory is already gone.
            if (victim) std::exchange(victim, nullptr)->destroy();
            throw Error("rude");
        }
    };
    LogRecorder log;
    SceneObject &first = *new SceneObject(scope, "First"), &second = *new SceneObject(scope, "Second");
    Rude &a = first.add<Rude>(), &b = second.add<Rude>();
    Fog& fog = (new SceneObject(scope, "Third"))->add<Fog>();
    // Each would destroy the other, but First is updated first and removes Second before it gets
    // its turn. Therefore a lives on and counts two updates.
    a.victim = &second;
    b.victim = &first;
    game.frame(0.1);
    game.frame(0.1);
    EXPECT_EQ(a.updates, 2);
    // The five entries are awake, enabled, start and two updates: neither the destroyed neighbour
    // nor the errors cost Fog a frame.
    EXPECT_EQ(fog.story.size(), 5u);
    EXPECT_TRUE(log.has("[First] rude"));
}

TEST_F(Scene, AComponentStartsOnceEvenIfItThrows) {
    struct Clumsy : Component {
        int starts = 0, updates = 0;
        void Start() override {
            ++starts;
            throw Error("stumbles");
        }
        void Update() override { ++updates; }
    };
    LogRecorder log;
    Clumsy& clumsy = (new SceneObject(scope, "Top"))->add<Clumsy>();
    for (int i = 0; i < 3; ++i) game.frame(0.1);
    // A Start that throws counts as done. It is not tried again, and Update still runs in the same
    // frame, hence three updates in three frames.
    EXPECT_EQ(clumsy.starts, 1);
    EXPECT_EQ(clumsy.updates, 3);
}

TEST_F(Scene, AComponentThatAnotherOneAddsAtItsStartAlsoStartsBeforeItUpdates) {
    struct Host : Component {
        Fog* fog = nullptr;
        // Adds a component while the frame is already starting others. Its Start must still come
        // before its first Update, and both belong to this same frame.
        void Start() override { fog = &object().add<Fog>(); }
    };
    Host& host = (new SceneObject(scope, "Top"))->add<Host>();
    game.frame(0.1);
    EXPECT_EQ(host.fog->story, (Story{"awake", "enabled", "start", "update"}));
}

// If a component throws in OnDisable, the others must still be disabled. Otherwise, they would be updated even after
// they are destroyed.
TEST_F(Scene, AllAreSwitchedOffThoughOneThrows) {
    struct Stubborn : Component {
        void OnDisable() override { throw Error("stays on"); }
    };
    LogRecorder log;
    SceneObject& top = *new SceneObject(scope, "Top");
    // Added before Fog, so that its error comes while Fog still waits to be disabled.
    top.add<Stubborn>();
    Fog& fog = top.add<Fog>();
    game.frame(0.1);
    top.setActive(false);
    game.frame(0.1);
    EXPECT_EQ(fog.story, (Story{"awake", "enabled", "start", "update", "disabled"}));
    EXPECT_TRUE(log.has("[Top] stays on"));
}

// When a coroutine is cancelled, the destructors of its local variables may remove objects from the tree.
TEST_F(Scene, AllInsideEndsThoughOneLeavesMeanwhile) {
    struct Leaver : Component {
        struct Exit {
            SceneObject& object;
            ~Exit() { object.destroy(); }
        };
        Task<> Stay() {
            const Exit exit{object()};
            // The condition is never true, so only cancellation ends this coroutine. Exit's
            // destructor then calls destroy() on First while the parent is still going through its
            // children.
            co_await until([] { return false; });
        }
        void Awake() override { run(Stay()); }
    };
    SceneObject& top = *new SceneObject(scope, "Top");
    top.addChild("First").add<Leaver>();
    // If the removal of First upset the walk over the children, one of these two could be skipped
    // and its reference would stay set.
    const Ref<SceneObject> second = &top.addChild("Second"), third = &top.addChild("Third");
    top.destroy();
    EXPECT_FALSE(second);
    EXPECT_FALSE(third);
}

TEST_F(Scene, AnObjectMayDestroyItselfWhileItIsDestroyed) {
    struct Quitter : Component {
        int* deletions = nullptr;
        // Counts through a pointer, because the component itself is gone when the test looks at
        // the result. The pointer must be set before the component is deleted.
        ~Quitter() override { ++*deletions; }
        void OnDisable() override { object().destroy(); }
    };
    int deletions = 0;
    SceneObject& top = *new SceneObject(scope, "Top");
    for (SceneObject* object : {&top.addChild("Child"), &top}) object->add<Quitter>().deletions = &deletions;
    top.destroy();
    // The memory is freed here, while the local counter still exists. Two components must give
    // exactly two deletions, although each of them calls destroy() a second time from OnDisable.
    game.frame(0.1);
    EXPECT_EQ(deletions, 2);
}

TEST_F(Scene, PlacesFollowTheirParent) {
    SceneObject& parent = *new SceneObject(scope);
    SceneObject& child = parent.addChild("Child");
    parent.setLocalPosition({1, 0, 0});
    parent.setLocalRotation(Quat::fromEuler({0, 90, 0}));
    parent.setLocalScale({2, 2, 2});
    child.setLocalPosition({0, 0, 1});
    // The child's (0, 0, 1) is scaled to (0, 0, 2), turned by 90 degrees about y to (2, 0, 0) and
    // moved by (1, 0, 0), which gives (3, 0, 0).
    EXPECT_NEAR(length(child.position() - Vec3{3, 0, 0}), 0, 1e-5);
    child.setPosition({1, 4, 0});
    // The way back: (1, 4, 0) less the parent's position is (0, 4, 0), which the turn about y
    // leaves alone and the scale of 2 halves.
    EXPECT_NEAR(length(child.localPosition() - Vec3{0, 2, 0}), 0, 1e-5);
    // Without a second argument, the object keeps its place in the world, so the parent's position
    // and scale move into its local values. With false, as below, the local values stay and the
    // place changes.
    child.setParent(nullptr);
    EXPECT_NEAR(length(child.localPosition() - Vec3{1, 4, 0}), 0, 1e-5);
    EXPECT_NEAR(child.localScale().x, 2, 1e-5);
    child.setParent(&parent, false);
    EXPECT_NEAR(length(child.localPosition() - Vec3{1, 4, 0}), 0, 1e-5);
    // The child is below the parent at this point, so this would close a circle.
    EXPECT_THROW(parent.setParent(&child), Error);
}

TEST_F(Scene, APrefabMayBeAnotherOneWithOtherValues) {
    ContentFolder content{{"Gate.json", R"({"vars": {"tab": 1, "sign": "Gate"}, "components": {"Gate": {"tab": "$tab"}},
                                            "children": [{"name": "$sign ${tab}x $5"}]})"},
                          {"SmallGate.json", R"({"use": "Gate", "vars": {"tab": 7}})"},
                          {"Gates.json", R"({"children": [{"use": "SmallGate", "vars": {"sign": "Small"}},
                                                          {"use": "SmallGate", "vars": {"sing": "Small"}}]})"}};
    LogRecorder log;
    EXPECT_EQ(spawn("SmallGate", scope).get<Gate>()->tab, 7);
    SceneObject& gates = spawn("Gates", scope);
    // An object without a name is called after its prefab. In the name of the inner one, braces
    // part "tab" from the "x" that follows, and "$5" stays as it is. The 7 comes from SmallGate
    // and "Small" from Gates, over the defaults in Gate.
    EXPECT_TRUE(gates.child("SmallGate/Small 7x $5"));
    // An unknown variable is only logged, so spawn() still returns the whole tree.
    EXPECT_TRUE(log.has("SmallGate has no variable 'sing'; did you mean 'sign'?")) << log.text();
}

TEST_F(Scene, PrefabsAreCompleteWhenTheyAwake) {
    ContentFolder content{{"objects/Gate.json", R"({
        "vars": {"seconds": 2, "fog": "Thick"},
        "components": {"Gate": {"_fog": "Visual/Fog", "_seconds": "$seconds", "_onOpen": "UI_Open", "_onTab": ["UI_OpenTab", 4]}},
        "children": [{"name": "Visual", "children": [{"name": "Fog", "components": {"Fog": {}}}, {"name": "$fog fog", "at": [0, 1, 0]}]}]
    })"},
                          {"levels/Gates.json", R"({"children": [
        {"use": "objects/Gate", "name": "First", "vars": {"seconds": 5}, "components": {"Gate": {"_onTab": "UI_Open"}}, "children": [{"name": "Sign"}]},
        {"use": "objects/Gate", "active": false}
    ]})"}};
    SceneObject& gates = spawn("levels/Gates", scope);
    Gate& first = *gates.child("First")->get<Gate>();
    EXPECT_TRUE(first.fogAtAwake);
    // The variable of the user, 5, wins over the default of 2, which the second gate keeps.
    EXPECT_EQ(first._seconds, 5);
    EXPECT_EQ(first._clock->hour, 3);
    EXPECT_TRUE(gates.child("First/Sign"));
    EXPECT_EQ(gates.child("First/Visual/Thick fog")->position().y, 1);
    // The user's "UI_Open" replaces the action with its argument 4 instead of joining it, or tab
    // would not be -1 here and 4 for the second gate.
    first._onTab();
    EXPECT_EQ(first.tab, -1);
    Gate& second = *gates.child("Gate")->get<Gate>();
    EXPECT_EQ(second._seconds, 2);
    second._onTab();
    EXPECT_EQ(second.tab, 4);
    EXPECT_EQ(second.fog()->story, Story{"awake"}) << "an inactive object is not enabled";
}

TEST_F(Scene, AllInAPrefabAwakeThoughOneLeavesAtOnce) {
    ContentFolder content{{"Gates.json", R"({"children": [
        {"name": "Shy", "components": {"Shy": {}}, "children": [{"name": "Inner", "components": {"Fog": {}}}]},
        {"name": "Fog", "components": {"Fog": {}}}, {"components": {"Fog": {}}}]})"}};
    const std::vector<Fog*> fogs = spawn("Gates", scope).allBelow<Fog>();
    // Shy removes its object together with Inner, so its Fog is not among them. The other two must
    // wake although their list of siblings shrank meanwhile.
    ASSERT_EQ(fogs.size(), 2u);
    for (const Fog* fog : fogs) EXPECT_EQ(fog->story, (Story{"awake", "enabled"}));
}

TEST_F(Scene, APrefabThatFailsLeavesNothingBehind) {
    ContentFolder content{
        {"Gates.json", R"({"children": [{"components": {"Fog": {}}}, {"components": {"Broken": {}}}]})"}};
    SceneObject& top = *new SceneObject(scope, "Top");
    EXPECT_THROW(spawn("Gates", scope, &top), Error);
    // Broken throws in Awake, when the tree already exists. Its sibling with the Fog has to go
    // too, whether the prefab was spawned below a parent or, as in the next call, as a root.
    EXPECT_TRUE(top.children().empty());
    EXPECT_THROW(spawn("Gates", scope), Error);
    EXPECT_EQ(sceneRoots().size(), 1u);
}

TEST_F(Scene, APrefabChangesPartsOfOneThatItUses) {
    ContentFolder content{
        {"Knob.json", R"({"vars": {"x": 1, "y": 1}, "at": ["$x", "$y", 0], "children": [{"name": "Sign"}]})"},
        {"Door.json", R"({"children": [{"use": "Knob", "vars": {"x": 2}}, {"name": "Bell"}]})"},
        {"BackDoor.json", R"({"use": "Door"})"},
        {"House.json", R"({"use": "BackDoor", "children": [
            {"name": "Knob", "vars": {"y": 3}, "children": [{"name": "Sign", "active": false}]},
            {"name": "Step"}, {"name": "Step"}]})"}};
    SceneObject& house = spawn("House", scope);
    // "Knob" matches a child that comes from Door and changes it, whereas the two "Step" entries
    // match nothing and are both added, even though they share a name: Knob, Bell, Step, Step.
    EXPECT_EQ(house.children().size(), 4u);
    // x is 2 from Door and y is 3 from House, each over the 1 in Knob.json.
    EXPECT_EQ(house.child("Knob")->localPosition(), (Vec3{2, 3, 0}));
    ASSERT_EQ(house.child("Knob")->children().size(), 1u);
    EXPECT_FALSE(house.child("Knob/Sign")->active());
}

TEST_F(Scene, MistakesInPrefabsAreNamedWithFileAndLine) {
    struct Case {
        const char *text, *message;
    };
    const Case cases[] = {
        {"{\"components\": {\n\"Gate\": {\"_second\": 1}}}",
         "Test0.json:2: Gate has no field '_second'; did you mean '_seconds'?"},
        {R"({"components": {"Gates": {}}})", "there is no component 'Gates'; did you mean 'Gate'?"},
        {R"({"components": {"Gate": {"_fog": "Visual"}}})", "_fog: there is no object 'Visual' from Test2"},
        {R"({"components": {"Gate": {"_fog": "."}}})", "_fog: '.' has no Fog"},
        {R"({"components": {"Gate": {"_onOpen": "UI_Opne"}}})", "has an action 'UI_Opne'; did you mean 'UI_Open'?"},
        {R"({"components": {"Gate": {"_onTab": "UI_OpenTab"}}})", "UI_OpenTab takes one argument"},
        {R"({"use": "Test6"})", "in a circle"},
        {R"({"use": "Tset"})", "Test7.json:1: there is no file 'Tset.json'"},
        {R"({"name": "$titel"})", "there is no variable 'titel'"},
        {R"({"colour": 1})", "an object has no 'colour'"},
        {R"([])", "Test10.json:1: expected an object"},
        {R"({)", "Test11.json"},
        {R"({"children": [{"vars": {"colour": 1}}]})", "'vars' are those of the prefab that 'use' names"},
        {R"({"components": {"Price": {}}})", "'Price' is a class, but no component"},
    };
    int number = 0;
    for (const Case& each : cases) {
        LogRecorder log;
        // The number is the index of the case, and some texts and messages contain it, such as
        // "Test6", which uses itself. Inserting a case in the middle shifts those that follow.
        const std::string name = format("Test{}", number++);
        ContentFolder content{{name + ".json", each.text}};
        // These mistakes are logged and an object still comes back, unlike an error thrown in
        // Awake, which leaves spawn() as an exception.
        SceneObject& object = spawn(name, scope);
        EXPECT_TRUE(log.has(each.message)) << each.text << "\n" << log.text();
        object.destroy();
    }
}

TEST_F(Scene, AssetsAreReadOnceAndReferToOthers) {
    ContentFolder content{
        {"shop/Big.json", R"({"type": "BigPrice", "gold": 3, "next": "shop/Big",
                                "parts": [{"type": "Price", "gold": 1}, {"type": "BigPrice", "parts": []}]})"},
        {"shop/Broken.json",
         R"({"type": "BigPrice", "next": "Nowhere", "parts": [{"type": "Prize"}, {"type": "Fog"}, {"type": "AnyPrice"}]})"}};
    const Asset<BigPrice> big("shop/Big");
    EXPECT_EQ(big->gold, 3);
    EXPECT_EQ(big->parts[0]->gold, 1);
    // The asset names itself as its next, so reading it must not follow that reference without
    // end.
    EXPECT_EQ(big->next->gold, 3);
    EXPECT_EQ(big->name(), "Big");
    LogRecorder log;
    // Each of the three parts has a type that cannot be used, yet the list keeps its length, and
    // the missing "next" does not stop the rest from being read.
    EXPECT_EQ(Asset<BigPrice>("shop/Broken")->parts.size(), 3u);
    EXPECT_TRUE(log.has("there is no class 'Prize'; did you mean 'Price'?")) << log.text();
    EXPECT_TRUE(log.has("'Fog' is no Price"));
    EXPECT_TRUE(log.has("'AnyPrice' is abstract: name a class that derives from it"));
    EXPECT_TRUE(log.has("there is no file 'Nowhere.json'"));
    EXPECT_FALSE(Asset<BigPrice>("Nowhere"));
}

// Comparing with an empty list, rather than asking for empty(), makes a failure print the names
// concerned.
TEST(ContentClasses, HaveNoTwins) { EXPECT_EQ(ContentClass::twins(), std::vector<std::string>()); }
