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
    Ref<SceneObject> hierarchyParent;  // where the effect of an arrival is placed
    FIELDS(hierarchyParent)
};

// Shows how much of a currency the player has, and counts up to it. What flies in is held back until its icons arrive.
class UICounter : public Component {
public:
    UICounter();

    void SetData(CurrencyTypes currency);
    void SetTotalAmount(double value, bool skipTween = false, double maxValue = -1);  // the balance
    // An amount flies in from a point of the screen. The owner then gives the balance that has it.
    void SetCollectable(double value, Vec2 screenPoint, double maxValue = -1);
    void ResetFlyout();  // hides what is left of arrivals

    Event<double> OnAmountUpdated;  // what is shown now
    std::string GetValue(double value) const;
    void PlayHitFx();
    // The effects of arrivals by their templates, for whoever gives them another look. Each is made when first needed.
    const std::map<std::string, Ref<ParticleSystem>>& PooledPFXObjects() const { return _pooledPFXObjects; }
    Event<ParticleSystem&> OnParticleSystemAdded;

    void UI_ShowLTERewardsAndLeaderboardPopup();

protected:
    Ref<AddressableImage> counterImage;
    Ref<Label> counterTxt;
    float lerpTime = 0.5f;
    bool formatValue = false;  // in short: 2.34M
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
    double _targetValue = 0, _currentValue = -1, _totalAmount = 0;  // nothing is shown yet
    double _totalCollectable = 0;                                   // still in flight
    double _maxValue = -1;                                          // without one, only the amount is shown
    float _lerpTimer = 0;
    bool _ticking = false;
    bool _isRaised = false;  // the amount to count to has risen in this frame
    int _totalFlyOuts = 0;
    std::map<std::string, Ref<ParticleSystem>> _pooledPFXObjects;

    Inject<FlyOutController> _flyOutController;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
};
