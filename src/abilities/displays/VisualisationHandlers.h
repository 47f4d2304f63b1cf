#pragma once
#include "abilities/api/AbilityResult.h"
#include "abilities/api/CampaignAbilityVisualiserSettings.h"
#include "core/config/ConfigService.h"
#include "engine/base/scope.h"

// The pieces that a display is made of. A handler is a content class that AbilityVisualisers.json names; it is made
// after all services of the level, and may inject any. For each step, the highest handler that can process a result
// gets it.
//
// A display that is cut short ends where it waits, so what it borrows is held by its locals.

enum class PriorityRanking { Low = 0, Medium = 100, High = 200 };
ENUM(FlyOutShowPoint, Immediate, Resolve)

// What is to be shown.
struct AbilityDisplay {
    ElementId HolderId;
    const BaseAbility* Ability;
    std::shared_ptr<AbilityResult> Result;

    template <class T>
    T* ResultAs() const {  // by class or by interface; null when it is none
        return dynamic_cast<T*>(Result.get());
    }
};

struct AbilityFlyoutData {
    Vec3 Position;  // in the world
    std::string Text;
    LocID LocId;  // in place of the text

    static AbilityFlyoutData Fallback() { return {{}, {}, LocID("Ability_Flyout_uqvfjyr")}; }
};

class IVisualisationHandler : public Living {
public:
    virtual PriorityRanking Priority() const = 0;
    virtual bool CanProcessAbility(const AbilityDisplay& display) const = 0;

protected:
    template <class T>
    static const T& SettingsOf() {  // for the initialiser of a member
        return Inject<ConfigService>()->GetDynamicConfigOrEmpty<T>();
    }
};

class IVisualisationFlyoutHandler : public IVisualisationHandler {
public:
    virtual FlyOutShowPoint GetShowPoint(const AbilityDisplay&) const { return FlyOutShowPoint::Resolve; }
    virtual AbilityFlyoutData GenerateFlyout(const AbilityDisplay& display) const = 0;
};

// Comes first, and by itself.
class IVisualisationActivationHandler : public IVisualisationHandler {
public:
    virtual Task<> DisplaySequenceAsync(AbilityDisplay display) = 0;
};

// Nobody waits for it; it ends with the others.
class IVisualisationHapticsHandler : public IVisualisationHandler {
public:
    virtual Task<> ProcessAbilityHapticsAsync(AbilityDisplay display) = 0;
};

// The animation and the particle effects play together, and one of them may resolve the result at its moment of
// impact. If it has not by its end, the visualiser does so then.
class IVisualisationResolverHandler : public IVisualisationHandler {
public:
    virtual PriorityRanking GetResolvingPriority(const AbilityDisplay& display) const = 0;
    virtual Task<> DisplaySequenceAsync(AbilityDisplay display, bool canResolve) = 0;
};
class IVisualisationAnimationHandler : public IVisualisationResolverHandler {};
class IVisualisationPfxHandler : public IVisualisationResolverHandler {};
