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
    Ref<SceneObject> hierarchyParent;  // the parent of the effects that play when icons arrive
    FIELDS(hierarchyParent)
};

// Shows how much of a currency the player has, and counts up to it. Currency that flies in is added only when its icons
// arrive.
class UICounter : public Component {
public:
    UICounter();

    void SetData(CurrencyTypes currency);
    void SetTotalAmount(double value, bool skipTween = false, double maxValue = -1);  // Sets the balance.
    // Lets an amount fly in from a point of the screen. The caller also has to pass the new balance to SetTotalAmount.
    void SetCollectable(double value, Vec2 screenPoint, double maxValue = -1);
    void ResetFlyout();  // Hides all rising amounts, and the effects of icons that arrive at this counter.

    Event<double> OnAmountUpdated;  // called with the amount that is shown now
    std::string GetValue(double value) const;
    void PlayHitFx();
    // The effects that play when icons arrive, by their prefabs. Each is made when first needed, and then reported by
    // OnParticleSystemAdded, so that a widget can recolour it.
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
    double _maxValue = -1;  // -1: there is no maximum, and only the amount is shown
    float _lerpTimer = 0;
    bool _ticking = false;
    bool _isRaised = false;  // whether _targetValue has risen in this frame
    int _totalFlyOuts = 0;
    std::map<std::string, Ref<ParticleSystem>> _pooledPFXObjects;

    Inject<FlyOutController> _flyOutController;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
};
