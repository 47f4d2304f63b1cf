// Tests the ability service and the visualiser with a fake ability that only records which of its parts are called.
#include <utility>

#include "abilities/framework/AbilityService.h"

#include <gtest/gtest.h>

#include "abilities/AbilityInstaller.h"
#include "abilities/api/AbilityMessages.h"
#include "abilities/displays/VisualisationHandlers.h"
#include "abilities/framework/AbilityPersistentListener.h"
#include "abilities/framework/AbilityProcessor.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/SaveMessages.h"
#include "core/save/handed_sections.h"
#include "core/time/ITimeService.h"
#include "engine/base/error.h"
#include "support/content_folder.h"
#include "support/heard.h"
#include "support/log_recorder.h"

namespace {
struct Script {
    std::string diary;
    bool hasLuck = true, castThrows = false;
    PriorityRanking castResolving = PriorityRanking::Medium;
    float activationCooldown = 0;
};
PerGame<Script> script;
void note(std::string_view what) { script->diary.append(script->diary.empty() ? "" : " ").append(what); }

struct ProbeAbility : BaseAbility {
    std::string GetScalableDisplayValue(int) const override { return ""; }
};
struct ProbeResult : AbilityResult {
    int level = 0;
    Json GetAbilityData() const override { return level; }
};
class ProbeProcessor : public TypedAbilityProcessor<ProbeAbility, ProbeResult, AnyCause, HauntLevelData> {
    bool DoesTick(int) override { return script->hasLuck; }
    std::shared_ptr<ProbeResult> Gather(const AnyCause&, int level) override {
        const auto result = std::make_shared<ProbeResult>();
        result->level = level;
        result->ActivationCustomCooldownTime = script->activationCooldown;
        return result;
    }
    void Resolve(ProbeResult& result) override { note(format("effect{}", result.level)); }
};
class ProbeListener : public TypedAbilityPersistentListener<ProbeAbility, HauntLevelData> {
    void OnAbilitySaveDataUpdate() override { note(format("records{}", _abilitySaveData.size())); }
};

template <class Step>
struct ProbeHandler : Step {
    PriorityRanking Priority() const override { return PriorityRanking::Medium; }
    bool CanProcessAbility(const DisplayedAbility&) const override { return true; }
};
struct ProbePopup : ProbeHandler<IVisualisationActivationHandler> {
    Task<> DisplaySequenceAsync(DisplayedAbility) override {
        note("popup");
        co_await seconds(1);
    }
};
struct LowProbePopup : ProbePopup {
    PriorityRanking Priority() const override { return PriorityRanking::Low; }
    Task<> DisplaySequenceAsync(DisplayedAbility) override { co_return note("wrong"); }
};
struct ProbeCast : ProbeHandler<IVisualisationAnimationHandler> {
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return script->castResolving; }
    Task<> DisplaySequenceAsync(DisplayedAbility, bool) override {
        co_await seconds(1);
        if (script->castThrows) throw Error("The cast has failed");
        note("cast");
    }
};
struct ProbeSparks : ProbeHandler<IVisualisationPfxHandler> {
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return PriorityRanking::Medium; }
    Task<> DisplaySequenceAsync(DisplayedAbility, bool) override {
        co_await seconds(2);
        note("sparks");
    }
};
struct ProbeHaptics : ProbeHandler<IVisualisationHapticsHandler> {
    Task<> ProcessAbilityHapticsAsync(DisplayedAbility) override { co_return note("haptics"); }
};

struct ProbeHolder : IAbilityHolder {
    explicit ProbeHolder(int id, int level = 0, int unlockLevel = 0) : id(id), level(level), unlockLevel(unlockLevel) {}
    ElementId Id() const override { return id; }
    int Level() const override { return level; }
    int AbilityCount() const override { return 2; }
    bool IsAbilityUnlocked(int) const override { return level >= unlockLevel; }
    const BaseAbility* GetAbility(int index) const override {
        return index ? Asset<BaseAbility>("GameData/Probe").get() : nullptr;
    }
    int id, level, unlockLevel;
};

struct ProbeClock : LivingObject, ITimeService {
    void AddBatchTick(const Callback<>&) override {}
    void RemoveBatchTick(const Callback<>&) override {}
    void StopTickOnUpdate() override {}
    double SecondsSinceLastFrame() const override { return 0; }
    void set(double seconds) { _nowTicks = (DateTime::Of(2026, 3, 4, 12) + TimeSpan::FromSeconds(seconds)).Ticks(); }
};

// A level with a fake ability. The parameters are JSON fields to add to the ability's asset and to the visualiser
// settings.
struct ProbeLevel : LivingObject {
    explicit ProbeLevel(const std::string& abilityFields = R"("SupportedVisualisationMethods": "None")",
                        const std::string& visualiserFields = R"("AnimationSequenceCooldown": 10)")
        : content({{"GameData/Probe.json", R"({"type": "ProbeAbility", "Id": 3, "Processor": "ProbeProcessor",
                        "AutomaticTriggers": [{"_eventType": "TriggerSplashEvent"}], )" +
                                               abilityFields + "}"},
                   {"Visualisers.json", R"({"type": "CampaignAbilityVisualiserSettings",
                        "ActivationVisualisers": ["LowProbePopup", "ProbePopup"], "AnimationVisualisers": ["ProbeCast"],
                        "PfxVisualisers": ["ProbeSparks"], "HapticVisualisers": ["ProbeHaptics"], )" +
                                            visualiserFields + "}"}}) {
        root.eager<ActiveCampaign>();
        root.eager<ConfigService>();
        root.eager<GlobalElementRegister>();
        root.eager<ProbeClock, ITimeService>();
        root.build();
        root.get<ConfigService>().AddDynamicScriptables({Asset<CampaignAbilityVisualiserSettings>("Visualisers")},
                                                        ConfigService::DEFAULT_ID);
        root.get<ProbeClock>().set(0);
        InstallAbilities(*scope);
        scope->build();
        HandedSections save;
        save.add(saved);
        save.handOut();
        on([this](const SaveGameLockStateChangeEvent& change) {
            locks += change.LockStateRequested == LockStateTypes::LockSaveData ? 1 : -1;
        });
    }
    ~ProbeLevel() override { end(); }

    IAbilityService& service() { return scope->get<IAbilityService>(); }
    std::optional<TriggerResult> ask() { return service().TryTriggerAbility(typeid(ProbeAbility), nullptr); }
    Task<> show(CancelToken token = {}) {
        return scope->get<IAbilityVisualiser>().AssumeResponsibilityForResultAsync(
            *ask(), callback([] { note("complete"); }), token);
    }
    void noteStates() {
        on([](const AbilityVisualisationStateUpdatedEvent& update) { note(enumName(update.State)); });
    }
    std::string trigger(double seconds = 0) {
        publish(TriggerSplashEvent{});
        game.run(seconds);
        return diary();
    }
    static std::string diary() { return std::exchange(script->diary, ""); }

    Game game;
    ContentFolder content;
    LogRecorder log;
    ProbeHolder holder{7};
    Scope root{"Root"};
    std::unique_ptr<Scope> scope = std::make_unique<Scope>("Level", &root);
    Record<AbilityMapDataContainer> saved;
    int locks = 0;
};
}  // namespace

CONTENT(ProbeAbility, BASE(BaseAbility))
CONTENT(ProbeProcessor)
CONTENT(ProbeListener)
CONTENT(ProbePopup)
CONTENT(LowProbePopup)
CONTENT(ProbeCast)
CONTENT(ProbeSparks)
CONTENT(ProbeHaptics)

TEST(AbilityService, FollowsItsHoldersAndTheirLevels) {
    ProbeLevel level;
    const Heard<ActiveAbilitiesUpdatedEvent> updates;
    ProbeHolder late(8, 1, 3);
    level.service().ActivateHolders({&level.holder, &late});
    level.service().ActivateHolder(level.holder);
    EXPECT_EQ(updates.all.size(), 1u);
    EXPECT_EQ(level.trigger(), "effect0");

    for (const auto& [newLevel, effects] : {std::pair(3, "effect0 effect3"), {5, "effect0 effect5"}, {2, "effect0"}}) {
        late.level = newLevel;
        publish(AbilityHolderLevelChangedEvent{8, 0, newLevel});
        EXPECT_EQ(level.trigger(), effects);
    }
    EXPECT_EQ(level.service().TryGetHolderLevel(8), 2);

    level.service().DeactivateHolder(level.holder);
    EXPECT_EQ(level.trigger(), "");
    EXPECT_EQ(level.service().TryGetHolderLevel(7), std::nullopt);
    EXPECT_EQ(updates.all.size(), 2u);
    EXPECT_EQ(level.saved->AbilitySaveData.size(), 2u) << "records stay";
    EXPECT_EQ(LogRecorder::text(), "");
}

TEST(AbilityService, CountsACooldownFromTheResolveAndForcesOnlyTheChance) {
    ProbeLevel level(
        R"("Prerequisites": {"SimplePrerequisites": [{"type": "AbilityCooldownCondition", "_cooldown": 10}]})");
    ProbeHolder second(8);
    level.service().ActivateHolders({&level.holder, &second});
    const auto first = level.ask();
    level.root.get<ProbeClock>().set(5);
    first->Result->Resolve();
    first->Result->Resolve();
    EXPECT_EQ(level.diary(), "effect0");
    EXPECT_EQ(level.ask()->HolderId, 8);

    script->hasLuck = false;
    level.service().SetAbilityForceTrigger(level.holder, 1, true);
    level.root.get<ProbeClock>().set(14);
    EXPECT_FALSE(level.ask());
    level.root.get<ProbeClock>().set(15);
    EXPECT_EQ(level.ask()->HolderId, 7);
    EXPECT_FALSE(level.ask()) << "forced once, resolved or not";
}

TEST(AbilityService, ResolvesAfterItsHolderHasGoneButNotAfterTheLevel) {
    ProbeLevel level;
    level.service().ActivateHolder(level.holder);
    const auto first = level.ask(), second = level.ask();
    level.service().DeactivateHolder(level.holder);
    first->Result->Resolve();
    EXPECT_EQ(level.diary(), "effect0");
    level.scope.reset();
    second->Result->Resolve();
    EXPECT_FALSE(second->Result->IsResolved());
}

TEST(AbilityService, SkipsOrReplacesRecordsOfAWrongClass) {
    ProbeLevel level(R"("PersistentListener": "ProbeListener")");
    auto& records = level.saved->AbilitySaveData;
    records[GetAbilityInstanceId(5, 3)] = nullptr;
    records[GetAbilityInstanceId(6, 3)] = Record<HauntLevelData>();
    records[GetAbilityInstanceId(6, 4)] = Record<HauntLevelData>();
    records[GetAbilityInstanceId(7, 3)] = Record<SplashLevelData>();
    publish(SaveDataLoadedEvent{});
    EXPECT_TRUE(level.log.has("Unable to process the save data 'SplashLevelData'"));

    ProbeHolder known(6);
    const Saved<AbilityLevelData> kept = records[GetAbilityInstanceId(6, 3)];
    level.service().ActivateHolders({&level.holder, &known});
    EXPECT_EQ(level.diary(), "records1 records2");
    EXPECT_EQ(records[GetAbilityInstanceId(6, 3)], kept);
    EXPECT_TRUE(level.log.has("Creating new save data object"));
}

TEST(AbilityService, NamesMistakesInContent) {
    ProbeLevel level(R"("PersistentListener": "ProbeCast")", R"("FlyoutVisualisers": ["ProbeCast"])");
    EXPECT_TRUE(level.log.has("Unable to create an instance of 'ProbeCast' for 'Probe (ID: 3)'"));
    EXPECT_TRUE(level.log.has("'ProbeCast' as IVisualisationFlyoutHandler"));
    Asset<BaseAbility>("GameData/Probe")->Processor = {};
    level.service().ActivateHolder(level.holder);
    EXPECT_TRUE(level.log.has("there is no processor assigned"));
    EXPECT_EQ(level.service().GetActiveHolders().size(), 1u);

    EventAutomaticTriggerGenerator trigger;
    EXPECT_FALSE(fromJson(trigger, R"({"_eventType": "NobodysEvent"})", {"Probe"}));
}

TEST(AbilityVisualiser, PlaysTheStepsThatAnAbilitySupportsInTheirOrder) {
    const struct {
        const char* steps;
        PriorityRanking castResolving;
        const char* diary;
    } rows[] = {
        {"All", PriorityRanking::High, "Starting popup haptics cast effect0 sparks Finishing"},
        {"All", PriorityRanking::Medium, "Starting popup haptics cast sparks effect0 Finishing"},
        {"Animation", PriorityRanking::Low, "Starting cast effect0 Finishing"},
        {"Activation", PriorityRanking::Low, "Starting popup effect0 Finishing"},
        {"ParticleEffects | Haptics", PriorityRanking::High, "haptics sparks effect0"},
        {"Flyout | Haptics", PriorityRanking::High, "effect0"},
    };
    for (const auto& row : rows) {
        ProbeLevel level(format(R"("SupportedVisualisationMethods": "{}")", row.steps),
                         R"("AnimationSequenceCooldown": 0)");
        const Heard<SaveGameEvent> saves;
        level.noteStates();
        script->castResolving = row.castResolving;
        level.service().ActivateHolder(level.holder);
        EXPECT_EQ(level.trigger(4), row.diary) << row.steps;
        EXPECT_EQ(level.locks, 0);
        ASSERT_EQ(saves.all.size(), 1u);
        EXPECT_EQ(saves.all[0].Source, "ResolveAbility_3");
    }
}

TEST(AbilityVisualiser, HoldsCastsAndPopupsBackDuringTheirCooldowns) {
    ProbeLevel level(R"("SupportedVisualisationMethods": "Activation | Animation")");
    script->activationCooldown = 15;
    level.service().ActivateHolder(level.holder);
    EXPECT_EQ(level.trigger(11), "popup effect0") << "no cast in the first ten seconds";
    EXPECT_EQ(level.trigger(5), "cast effect0");
    EXPECT_EQ(level.trigger(3), "popup effect0");
    Asset<BaseAbility>("GameData/Probe")->ForceVisualisations = VisualisationTypes::Animation;
    EXPECT_EQ(level.trigger(3), "cast effect0");
}

TEST(AbilityVisualiser, WaitsForItsDelayAndForThoseWhoMakeRoom) {
    struct Slow : LivingObject {
        Slow() { on(&Slow::MakeRoom); }
        Task<> MakeRoom(AbilityVisualisationStateUpdatedEvent) { co_await seconds(1); }
    };
    ProbeLevel level(R"("SupportedVisualisationMethods": "Activation")",
                     R"("AbilityDelays": [{"key": "GameData/Probe", "value": 2}])");
    const Slow slow;
    level.service().ActivateHolder(level.holder);
    EXPECT_EQ(level.trigger(2.9), "");
    EXPECT_EQ(level.locks, 1);
    level.game.run(0.3);
    EXPECT_EQ(level.diary(), "popup");
}

TEST(AbilityVisualiser, ResolvesOnceHoweverADisplayEnds) {
    for (const std::string_view end : {"cancelled", "throws", "abandoned", "level ends"}) {
        ProbeLevel level(R"("SupportedVisualisationMethods": "Animation")", R"("AnimationSequenceCooldown": 0)");
        level.service().ActivateHolder(level.holder);
        script->castThrows = end == "throws";
        Cancellation cancellation;
        Task<> shown = level.show(cancellation);
        level.game.run(0.5);
        if (end == "cancelled") cancellation.cancel();
        if (end == "abandoned") shown.cancel();
        if (end == "level ends") level.scope.reset();
        level.game.run(1);

        EXPECT_EQ(level.diary(), end == "level ends"  ? ""
                                 : end == "abandoned" ? "cast effect0 complete"
                                                      : "effect0 complete")
            << end;
        EXPECT_EQ(level.locks, 0) << end;
        if (end == "throws") EXPECT_THROW(shown.result(), Error);
    }
}
