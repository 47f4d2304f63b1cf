#include "abilities/api/AbilityUtility.h"

#include <gtest/gtest.h>

#include "abilities/api/AbilityResult.h"
#include "abilities/api/DragonsBreathAbility.h"
#include "abilities/api/NervousPaceAbility.h"
#include "abilities/api/SodaWaveAbility.h"
#include "abilities/framework/DummyAbilityService.h"
#include "core/save/handed_sections.h"

namespace {
struct Effect : AbilityResult {
    Json GetAbilityData() const override { return {}; }
};

// Fakes the ability service and the visualiser. Dragon's Breath never triggers. Other abilities play for one second,
// and take effect halfway through.
struct Abilities : DummyAbilityService, IAbilityVisualiser {
    std::optional<TriggerResult> TryTriggerAbility(const std::type_info& type, const ITriggerContext*) override {
        if (type == typeid(DragonsBreathAbility)) return {};
        triggered += type == typeid(SodaWaveAbility) ? "wave " : "pace ";
        return TriggerResult{{}, {}, std::make_shared<Effect>()};
    }
    Task<> AssumeResponsibilityForResultAsync(TriggerResult shown, Callback<>, CancelToken) override {
        co_await seconds(0.5);
        shown.Result->Resolve();
        co_await seconds(0.5);
    }
    std::string triggered;
};
}  // namespace

TEST(AbilityUtility, KeepsEachTurnUntilItsEffectAndLetsItWaitForTheOneBefore) {
    using enum AbilityTurns;
    Game game;
    Scope scope("Level");
    scope.service<Abilities, IAbilityService, IAbilityVisualiser>();
    scope.service<AbilityUtility>();
    auto& utility = scope.get<AbilityUtility>();
    const Saved<AbilityMapDataContainer> save(new AbilityMapDataContainer);
    HandedSections sections;
    sections.add(save);
    sections.handOut();
    utility.Promise({SodaWave, DragonsBreath});
    run(utility.TryTriggerAbilitieSequenceAsync());
    utility.Promise({NervousPace});
    run(utility.TryTriggerAbilitieSequenceAsync());  // called again while the first sequence is still running
    const struct {
        double until;
        std::vector<AbilityTurns> waiting;
        const char* triggered;
    } steps[] = {{0.4, {SodaWave, DragonsBreath, NervousPace}, "wave "},
                 {0.9, {DragonsBreath, NervousPace}, "wave "},
                 {1.4, {NervousPace}, "wave pace "},
                 {1.9, {}, "wave pace "},
                 {4, {}, "wave pace "}};
    double now = 0;
    for (const auto& step : steps) {
        SCOPED_TRACE(step.until);
        game.run(step.until - std::exchange(now, step.until));
        EXPECT_EQ(save->Turns, step.waiting);
        EXPECT_EQ(scope.get<Abilities>().triggered, step.triggered);
    }
}
