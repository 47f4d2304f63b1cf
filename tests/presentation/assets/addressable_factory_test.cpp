#include "presentation/assets/AddressableFactory.h"

#include <gtest/gtest.h>

#include "engine/base/scope.h"
#include "engine/canvas/canvas.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

class Bell : public LivingObject {
public:
    int rings = 0;
};

struct CrateView : DynamicMonoManager {
    Inject<Bell> bell;
    Vec3 seenAt;
    void OnEnable() override {
        ++bell->rings;
        seenAt = object().position();
    }
};
CONTENT(CrateView)

// Spawns other objects when it is enabled, and returns them to their pool when it is disabled.
struct DressedView : DynamicMonoManager {
    std::vector<DynamicMonoManager*> clothes;
    void OnEnable() override {
        for (int i = 0; i < 20; ++i)
            clothes.push_back(spawn("objects/Crate", object().scope(), &object()).get<CrateView>());
    }
    void OnDisable() override {
        for (DynamicMonoManager* each : std::exchange(clothes, {})) AddressableFactory::ReturnPooledAsset(each, true);
    }
};
CONTENT(DressedView)

struct Addressables : testing::Test {
    Game game;
    LogRecorder log;
    ContentFolder content{
        {"objects/Crate.json",
         R"({"scale": 2, "components": {"CrateView": {}}, "children": [{"name": "Lid", "at": [0, 1, 0],
            "children": [{"name": "Glow", "active": false}]}]})"},
        {"objects/Puff.json", R"({"components": {"ParticleSystem": {}}})"},
        {"objects/Dressed.json", R"({"components": {"DressedView": {}}})"},
        {"objects/Broken.json", R"({"components": {"CrateView": {}}, "children": [{}]})"},
        {"widgets/Badge.json", R"({"components": {"Rectangle": {"anchor": [0, 0, 1, 1]}}})"},
        {"leaf.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60"/>)"}};
    Scope root{"Root"};

    Addressables() { root.service<Bell>(); }

    DynamicMonoManager* load(const std::string& address, Scope& scope, SceneObject* parent = nullptr, Vec3 at = {}) {
        return AddressableFactory::GetPooledAsset(address, scope, parent, at);
    }
};

TEST_F(Addressables, AnInstanceIsUsedAgainAndComesBackClean) {
    AddressableFactory::PreSpawnAsset("objects/Crate", root, 1);
    EXPECT_EQ(root.get<Bell>().rings, 0) << "one copy ahead, unseen";
    SceneObject& shelf = *new SceneObject(root, "Shelf");
    shelf.setPosition({3, 0, 5});

    DynamicMonoManager* crate = load("objects/Crate", root, &shelf, {3, 0, 5});
    ASSERT_TRUE(crate);
    EXPECT_EQ(crate->object().name, "Crate");
    EXPECT_EQ(crate->object().position(), (Vec3{3, 0, 5}));
    EXPECT_EQ(crate->GetReference<CrateView>()->seenAt, (Vec3{3, 0, 5})) << "in its place before it is switched on";
    EXPECT_EQ(root.get<Bell>().rings, 1);

    SceneObject* lid = crate->object().child("Lid");
    lid->setLocalPosition({0, 9, 0});
    lid->setLocalRotation(Quat::fromEuler({90, 0, 0}));
    lid->child("Glow")->setActive(true);
    crate->object().setLocalScale({5, 5, 5});
    AddressableFactory::ReturnPooledAsset(crate);
    AddressableFactory::ReturnPooledAsset(crate);
    EXPECT_FALSE(crate->object().activeInHierarchy());
    EXPECT_LT(crate->object().position().y, -1000);

    DynamicMonoManager* second = load("objects/Crate", root, nullptr, {1, 0, 1});
    EXPECT_EQ(second, crate);
    EXPECT_EQ(lid->localPosition(), (Vec3{0, 1, 0}));
    EXPECT_EQ(lid->localRotation(), Quat());
    EXPECT_FALSE(lid->child("Glow")->active());
    EXPECT_EQ(second->object().localScale(), (Vec3{2, 2, 2}));
    EXPECT_EQ(second->object().position(), (Vec3{1, 0, 1}));
    EXPECT_NE(load("objects/Crate", root), crate) << "returned twice, it is still there only once";
    EXPECT_EQ(log.text(), "");
}

TEST_F(Addressables, WhatIsReturnedInASwitchedOffParentCanBeHadFromTheNextFrameOn) {
    SceneObject& shelf = *new SceneObject(root, "Shelf");
    for (const bool forced : {false, true}) {
        DynamicMonoManager* crate = load("objects/Crate", root, &shelf);
        shelf.setActive(false);
        AddressableFactory::ReturnPooledAsset(crate, forced);
        DynamicMonoManager* other = load("objects/Crate", root);
        EXPECT_EQ(other == crate, forced);
        if (!forced) {
            game.frame(0.1);
            EXPECT_EQ(load("objects/Crate", root), crate);
        }
        shelf.setActive(true);
        AddressableFactory::ClearPools();
    }
}

TEST_F(Addressables, AnInstanceMayReturnOthersWithItself) {
    DynamicMonoManager* dressed = load("objects/Dressed", root);
    EXPECT_EQ(dressed->object().children().size(), 20u);
    AddressableFactory::ReturnPooledAsset(dressed);
    EXPECT_TRUE(dressed->object().children().empty());
    EXPECT_EQ(load("objects/Dressed", root), dressed);
}

TEST_F(Addressables, InstancesEndWithTheScopeWhoseServicesTheyUse) {
    SceneObject& hud = *new SceneObject(root, "Hud");
    Ref<DynamicMonoManager> guest, own;
    {
        Scope level("Level", &root);
        level.service<Bell>();
        guest = load("objects/Crate", level, &hud);
        own = load("objects/Crate", level);
        EXPECT_EQ(level.get<Bell>().rings, 2);
        AddressableFactory::ReturnPooledAsset(own.get());
    }
    EXPECT_FALSE(guest);
    EXPECT_FALSE(own);
    EXPECT_TRUE(hud.children().empty());
    EXPECT_TRUE(load("objects/Crate", root));
}

TEST_F(Addressables, AnInstanceMayReturnOthersWhileItsScopeEnds) {
    SceneObject& hud = *new SceneObject(root, "Hud");
    {
        Scope level("Level", &root);
        level.service<Bell>();
        load("objects/Dressed", level, &hud);
        load("objects/Crate", level, &hud);
    }
    EXPECT_TRUE(hud.children().empty());
}

TEST_F(Addressables, OneThatIsAttachedTakesThePlaceOfItsParent) {
    SceneObject& shelf = *new SceneObject(root, "Shelf");
    shelf.setPosition({3, 0, 5});
    shelf.setLocalRotation(Quat::fromEuler({0, 90, 0}));
    DynamicMonoManager* crate = AddressableFactory::AttachPooledAsset("objects/Crate", shelf);
    ASSERT_TRUE(crate);
    EXPECT_EQ(crate->object().parent(), &shelf);
    EXPECT_EQ(crate->object().localRotation(), Quat());
    EXPECT_EQ(crate->GetReference<CrateView>()->seenAt, (Vec3{3, 0, 5}));
}

TEST_F(Addressables, ClearedPoolsKeepWhatHangsElsewhere) {
    SceneObject& shelf = *new SceneObject(root, "Shelf");
    const Ref<DynamicMonoManager> kept = load("objects/Crate", root, &shelf), loose = load("objects/Crate", root);
    AddressableFactory::ClearPools();
    EXPECT_TRUE(kept);
    EXPECT_FALSE(loose);
}

TEST_F(Addressables, MistakesAreNamedAndGiveNothing) {
    EXPECT_FALSE(load("", root));
    AddressableFactory::PreLoadAsset({});
    EXPECT_TRUE(AddressableFactory::PreLoadSprite(""));
    EXPECT_EQ(log.text(), "");
    EXPECT_TRUE(AddressableFactory::PreLoadSprite("leaf"));
    EXPECT_FALSE(load("Crat", root));
    EXPECT_TRUE(log.has("MissingItem: Crat"));
    EXPECT_FALSE(AddressableFactory::PreLoadSprite("tree"));
    EXPECT_TRUE(log.has("There is no picture 'tree'"));

    Scope bare("Bare");
    EXPECT_FALSE(load("objects/Broken", bare));
    EXPECT_TRUE(log.has("AddressableFactory Spawning error [Bare] Bell is not registered")) << log.text();
    EXPECT_TRUE(log.has("MissingItem: objects/Broken"));
}

TEST_F(Addressables, AnInstanceKnowsItsOwnComponents) {
    DynamicMonoManager *crate = load("objects/Crate", root),
                       *puff = load("objects/Puff", root, crate->object().child("Lid"));
    ParticleSystem* particles = nullptr;
    EXPECT_TRUE(puff->TryGetProxyReference(particles));
    EXPECT_EQ(&particles->object(), &puff->object());
    EXPECT_FALSE(crate->TryGetProxyReference(particles)) << "it belongs to the instance inside";
    auto& added = crate->object().child("Lid")->add<ParticleSystem>();
    EXPECT_EQ(crate->GetReference<ParticleSystem>(), &added);
    crate->object().child("Lid")->destroy();
    EXPECT_EQ(crate->GetReference<ParticleSystem>(), nullptr);
}

TEST_F(Addressables, AWidgetFromAPoolFillsItsElement) {
    auto& canvas = *new SceneObject(root, "Canvas");
    canvas.add<Canvas>();
    for (int i = 0; i < 2; ++i) {
        DynamicMonoManager* badge = load("Badge", root, &canvas);
        canvas.get<Canvas>()->layOut();
        EXPECT_EQ(badge->object().rectangle()->size(), (Vec2{1080, 1920}));
        AddressableFactory::ReturnPooledAsset(badge);
    }
}
