#include "abilities/api/AbilityUtility.h"

#include <gtest/gtest.h>

#include "abilities/api/DragonsBreathAbility.h"
#include "abilities/api/NervousPaceAbility.h"
#include "abilities/api/SodaWaveAbility.h"
#include "abilities/framework/DummyAbilityService.h"

namespace {
// Two kinds trigger, and each is shown for a second.
struct Abilities : DummyAbilityService, IAbilityVisualiser {
    std::optional<TriggerResult> TryTriggerAbility(const std::type_info& type, const ITriggerContext*) override {
        if (type == typeid(BaseAbility)) return {};
        triggered += type == typeid(SodaWaveAbility) ? "soda " : "breath ";
        return TriggerResult();
    }
    Task<> AssumeResponsibilityForResultAsync(TriggerResult, Callback<>, CancelToken) override { co_await seconds(1); }
    std::string triggered;
};
}  // namespace

TEST(AbilityUtility, LetsEachWaitForTheOneBeforeUntilItIsCancelled) {
    for (const bool isCancelled : {false, true}) {
        Game game;
        Scope scope("Level");
        scope.service<Abilities, IAbilityService, IAbilityVisualiser>();
        scope.service<AbilityUtility>();
        Cancellation cancellation;
        run(scope.get<AbilityUtility>().TryTriggerAbilitieSequenceAsync(
            {&typeid(BaseAbility), &typeid(SodaWaveAbility), &typeid(DragonsBreathAbility)}, nullptr, cancellation));
        game.run(0.9);
        EXPECT_EQ(scope.get<Abilities>().triggered, "soda ");
        if (isCancelled) cancellation.cancel();
        game.run(0.2);
        EXPECT_EQ(scope.get<Abilities>().triggered, isCancelled ? "soda " : "soda breath ");
    }
}
