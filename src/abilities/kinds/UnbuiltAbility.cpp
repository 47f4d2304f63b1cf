#include "abilities/api/UnbuiltAbility.h"

#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "core/text/NumberText.h"

namespace {
class UnbuiltProcessor : public TypedAbilityProcessor<UnbuiltAbility, AbilityResult> {
    bool CanActivateOn(const AnyCause&, int) override { return false; }
    std::shared_ptr<AbilityResult> Gather(const AnyCause&, int) override { return nullptr; }
    void Resolve(AbilityResult&) override {}
};
}  // namespace

CONTENT(UnbuiltAbility, BASE(BaseAbility), Values, Pattern)
CONTENT(UnbuiltProcessor)

std::string UnbuiltAbility::GetScalableDisplayValue(int level) const {
    return Pattern.empty() ? DurationAtLevel(Values, level, {}) : ToPatternString(Values.GetValues(level), Pattern);
}
