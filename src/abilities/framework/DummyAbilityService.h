#pragma once
#include "abilities/api/IAbilityService.h"

// The ability service of mini-games, where no ability ever triggers.
class DummyAbilityService : public LivingObject, public IAbilityService {
public:
    void ActivateHolder(IAbilityHolder&) override {}
    void ActivateHolders(const std::vector<IAbilityHolder*>&) override {}
    void DeactivateHolder(IAbilityHolder&) override {}
    std::span<IAbilityHolder* const> GetActiveHolders() const override { return {}; }
    std::optional<int> TryGetHolderLevel(ElementId) const override { return {}; }
    std::optional<TriggerResult> TryTriggerAbility(const std::type_info&, const ITriggerContext*) override {
        return {};
    }
    bool SetAbilityForceTrigger(const IAbilityHolder&, int, bool) override { return false; }
};
