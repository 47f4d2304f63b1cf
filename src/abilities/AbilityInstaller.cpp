#include "abilities/AbilityInstaller.h"

#include "abilities/api/AbilityUtility.h"
#include "abilities/displays/AbilityVisualiser.h"
#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityPersistentListener.h"
#include "abilities/framework/AbilityService.h"
#include "abilities/framework/MakeInScope.h"
#include "abilities/framework/ModelCache.h"
#include "abilities/framework/ObstacleSearch.h"
#include "core/config/GlobalElementRegister.h"
#include "engine/base/error.h"
#include "engine/base/log.h"

namespace {
// Creates the persistent listeners of all abilities, once all services that they may inject exist.
class AbilityListeners : public LivingObject, public Startable {
public:
    void Start() override {
        for (const BaseAbility* ability : _elements->ForRegisteredAssetsOfType<BaseAbility>()) {
            if (ability->PersistentListener) Make(*ability);
        }
    }

private:
    void Make(const BaseAbility& ability) {
        AbilityPersistentListener* listener = nullptr;
        try {
            listener = MakeInScope<AbilityPersistentListener>(ability.PersistentListener, *_scope);
            if (!listener) throw Error("It is no AbilityPersistentListener");
            listener->AssignAbilityData(ability);
        } catch (const std::exception& error) {
            if (listener) listener->end();
            logError("[AbilityInstaller] Unable to create an instance of '{}' for '{}'\n{}",
                     ability.PersistentListener.ToString(), ability.ToString(), error.what());
        }
    }

    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
};
}  // namespace

void InstallAbilities(Scope& scope) {
    scope.eager<AbilityListeners>();
    scope.eager<AbilityVisualiser, IAbilityVisualiser>();
    scope.eager<AbilityService, IAbilityService>();
    scope.eager<AbilityUtility>();
    scope.service<AbilityEffects>();
    scope.service<ObstacleSearch>();
    scope.service<ModelCache>();
}
