#pragma once
#include "abilities/api/AbilityResult.h"
#include "abilities/api/CampaignAbilityVisualiserSettings.h"
#include "core/config/ConfigService.h"
#include "engine/base/scope.h"

// Each step of an ability's display is shown by a handler. AbilityVisualisers.json names the classes of the handlers.
// They are made after all services of the level, and may inject any of them. If several handlers can show a step, the
// one with the highest priority does.
//
// A display that is cut short ends in the middle of a wait, so it must keep whatever it borrows in local variables.

enum class PriorityRanking { Low = 0, Medium = 100, High = 200 };
ENUM(FlyOutShowPoint, Immediate, Resolve)

// An ability that has triggered, as its handlers get it.
struct DisplayedAbility {
    ElementId HolderId;
    const BaseAbility* Ability;
    std::shared_ptr<AbilityResult> Result;

    template <class T>
    T* ResultAs() const {  // T is a class or an interface; returns null if the result is no T
        return dynamic_cast<T*>(Result.get());
    }
};

struct AbilityFlyoutData {
    Vec3 Position;  // a place in the world
    std::string Text;
    LocID LocId;  // if it is set, it replaces Text

    static AbilityFlyoutData Fallback() { return {{}, {}, LocID("Ability_Flyout_uqvfjyr")}; }
};

class IVisualisationHandler : public LivingObject {
public:
    virtual PriorityRanking Priority() const = 0;
    virtual bool CanProcessAbility(const DisplayedAbility& display) const = 0;

protected:
    template <class T>
    static const T& SettingsOf() {  // returns the settings; initialise a member with them
        return Inject<ConfigService>()->GetDynamicConfigOrEmpty<T>();
    }
};

class IVisualisationFlyoutHandler : public IVisualisationHandler {
public:
    virtual FlyOutShowPoint GetShowPoint(const DisplayedAbility&) const { return FlyOutShowPoint::Resolve; }
    virtual AbilityFlyoutData GenerateFlyout(const DisplayedAbility& display) const = 0;
};

// Shows the activation popup. The other steps play beside it.
class IVisualisationActivationHandler : public IVisualisationHandler {
public:
    virtual Task<> DisplaySequenceAsync(DisplayedAbility display) = 0;
};

// Lets the device vibrate. The vibrations end when the other steps are over.
class IVisualisationHapticsHandler : public IVisualisationHandler {
public:
    virtual Task<> ProcessAbilityHapticsAsync(DisplayedAbility display) = 0;
};

// Shows the animation or the particle effects, which play together. One of the two gets `canResolve`, and may resolve
// the result at its moment of impact. At the latest, the result is resolved when that display ends.
class IVisualisationResolverHandler : public IVisualisationHandler {
public:
    virtual PriorityRanking GetResolvingPriority(const DisplayedAbility& display) const = 0;
    virtual Task<> DisplaySequenceAsync(DisplayedAbility display, bool canResolve) = 0;
};
class IVisualisationAnimationHandler : public IVisualisationResolverHandler {};
class IVisualisationPfxHandler : public IVisualisationResolverHandler {};
