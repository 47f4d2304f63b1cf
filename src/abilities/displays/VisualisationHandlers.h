#pragma once
#include "abilities/api/AbilityResult.h"
#include "abilities/api/CampaignAbilityVisualiserSettings.h"
#include "core/config/ConfigService.h"
#include "engine/base/scope.h"

// An ability's presentation has several parts, such as the popup, the animation and the haptics. Each part is played by
// a handler. If several handlers support the ability, the one with the highest priority is used.
// AbilityVisualisers.json lists the handler classes. Handlers are created after all services of the level, so they can
// inject any of them.
//
// A presentation can be cancelled at any co_await, so handlers must hold whatever they borrow in local RAII objects.

enum class PriorityRanking { Low = 0, Medium = 100, High = 200 };
ENUM(FlyOutShowPoint, Immediate, Resolve)

// A triggered ability, as it is passed to the handlers.
struct DisplayedAbility {
    ElementId HolderId;
    const BaseAbility* Ability;
    std::shared_ptr<AbilityResult> Result;

    template <class T>
    T* ResultAs() const {  // returns null if the result is not a T
        return dynamic_cast<T*>(Result.get());
    }
};

struct AbilityFlyoutData {
    Vec3 Position;  // in world space
    std::string Text;
    LocID LocId;  // if set, used instead of Text

    static AbilityFlyoutData Fallback() { return {{}, {}, LocID("Ability_Flyout_uqvfjyr")}; }
};

class IVisualisationHandler : public LivingObject {
public:
    virtual PriorityRanking Priority() const = 0;
    virtual bool CanProcessAbility(const DisplayedAbility& display) const = 0;

protected:
    // Returns the campaign's settings of this type. Call this only in a member initialiser, because it injects a
    // service.
    template <class T>
    static const T& SettingsOf() {
        return Inject<ConfigService>()->GetDynamicConfigOrEmpty<T>();
    }
};

class IVisualisationFlyoutHandler : public IVisualisationHandler {
public:
    virtual FlyOutShowPoint GetShowPoint(const DisplayedAbility&) const { return FlyOutShowPoint::Resolve; }
    virtual AbilityFlyoutData GenerateFlyout(const DisplayedAbility& display) const = 0;
};

// Shows the activation popup, while the other parts of the presentation play.
class IVisualisationActivationHandler : public IVisualisationHandler {
public:
    virtual Task<> DisplaySequenceAsync(DisplayedAbility display) = 0;
};

// Plays haptic feedback. The task is cancelled when the other parts of the presentation have ended.
class IVisualisationHapticsHandler : public IVisualisationHandler {
public:
    virtual Task<> ProcessAbilityHapticsAsync(DisplayedAbility display) = 0;
};

// Base class for the animation and particle handlers, which run at the same time. Only one of the two gets
// `canResolve`. That handler can resolve the result at the moment of impact; otherwise the result is resolved when the
// handler has finished.
class IVisualisationResolverHandler : public IVisualisationHandler {
public:
    virtual PriorityRanking GetResolvingPriority(const DisplayedAbility& display) const = 0;
    virtual Task<> DisplaySequenceAsync(DisplayedAbility display, bool canResolve) = 0;
};
class IVisualisationAnimationHandler : public IVisualisationResolverHandler {};
class IVisualisationPfxHandler : public IVisualisationResolverHandler {};
