#pragma once
#include <map>

#include "core/types/CurrencyTypes.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/math/curve.h"
#include "engine/scene/scene.h"

class AddressableImage;
class ConfigService;
class FlyOutController;
class ITimeService;
class Label;
class ParticleSystem;
struct UICurrency;

struct CurrencyPFXInspectorObjects {
    Ref<SceneObject> hierarchyParent;  // parent of the particle effects that play when icons arrive
    FIELDS(hierarchyParent)
};

// Shows the player's balance of a currency, and counts up when it rises. Amounts that fly in are added only when their
// icons arrive.
class UICounter : public Component {
public:
    UICounter();

    void SetData(CurrencyTypes currency);
    // Sets the balance. If `maxValue` is given, it is shown after the balance, as in "3/10".
    void SetTotalAmount(double value, bool skipTween = false, double maxValue = -1);
    // Flies an amount in from a point on the screen. The caller must also pass the new balance to SetTotalAmount.
    void SetCollectable(double value, Vec2 screenPoint, double maxValue = -1);
    void ResetFlyout();  // Removes the floating amounts of all counters, and this counter's particle effects.

    Event<double> OnAmountUpdated;  // called with the newly displayed amount
    std::string GetValue(double value) const;
    void PlayHitFx();
    // The particle effects that play when icons arrive, by prefab address. Each is created on demand, and then passed
    // to OnParticleSystemAdded, so that a widget can recolour it.
    const std::map<std::string, Ref<ParticleSystem>>& PooledPFXObjects() const { return _pooledPFXObjects; }
    Event<ParticleSystem&> OnParticleSystemAdded;

    void UI_ShowLTERewardsAndLeaderboardPopup();

protected:
    Ref<AddressableImage> counterImage;
    Ref<Label> counterTxt;
    float lerpTime = 0.5f;
    bool formatValue = false;  // whether amounts are abbreviated, such as 2.34M
    Curve lerpCurve;
    bool updateSprite = true;
    bool forceMainCampaign = false;
    CurrencyPFXInspectorObjects _currencyPFXInspectorObjects;

private:
    void SetTarget(double value, bool skipTween);
    void UpdateCounter();
    void Show(double value);
    void SetMaximum(double value);
    void Write();
    Task<> FlyIn(double value, int icons, Vec2 screenPoint);
    void PlayPFX();

    CurrencyTypes _currencyType = CurrencyTypes::Gold;
    const UICurrency* _uiCurrency = nullptr;
    double _targetValue = 0, _currentValue = -1, _totalAmount = 0;  // _currentValue is -1 until an amount is shown
    double _totalCollectable = 0;                                   // the amount that is still flying in
    double _maxValue = -1;  // the maximum, shown after the amount; -1 if there is none
    float _lerpTimer = 0;
    bool _ticking = false;
    bool _isRaised = false;  // whether _targetValue has risen since the previous update
    int _totalFlyOuts = 0;
    std::map<std::string, Ref<ParticleSystem>> _pooledPFXObjects;

    Inject<FlyOutController> _flyOutController;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
};
