#pragma once
#include "engine/base/scope.h"
#include "level/buildings/IIncomeGeneratorView.h"
#include "level/ui/views/FloatingView.h"
#include "level/ui/views/ImageFillAnimator.h"

class Button;
class ConfigService;
class Label;
class LockNote;
class ParticleSystem;
class ShowForDuration;
class TweenAnimator;
class UILocLabelTextMesh;
struct BoosterAllowEffectsEvent;

// The UI around an income building: income and cycle progress above, level and upgrade/automate buttons below. It is
// refreshed whenever any building pays, so it rewrites only the texts that have changed.
class WsIncomeGeneratorUI : public ToggleableView<IIncomeGeneratorView> {
public:
    void SetOnClaimedCallback(const Callback<Vec3>& onClaimed) override { onCollectClicked = onClaimed; }
    void SetOnUpgradeCallback(const Callback<int, Vec3>& onUpgrade) override { onUpgradeClicked = onUpgrade; }
    void SetOnUpgradeFailCallback(const Callback<>& onFail) override { onUpgradeClickedFailure = onFail; }
    void SetIdPos(GridVector idPos) override;

    void Refresh(const IncomeGeneratorInstance& generator, double currentFunds, bool freeCoinMode,
                 double boost) override;
    void SetIncomeFill(float share) override;
    void SetIncomeFillCapped(bool capped) override;
    void PlayIncomeCrit(double critAmount) override;
    void HideIncomeCrit() override;

    void Btn_TryUpgradeIncomeGenerator();
    void Btn_DisabledIncomeGeneratorUpgradeBtnClicked();
    void Btn_TryCollectIncomeGenerator();
    void Btn_Automate();
    void ShowBoostGlow(bool show) { boostGlow->setActive(show); }

protected:
    void Awake() override;
    void Update() override;

    Ref<Label> incomeTxt, bonusCritText;
    Ref<Image> incomeBackgroundImage, incomeFillImg;
    Ref<SceneObject> progressBlock, endlessSpinner, normalSpinner, collectButton, boostGlow;
    Ref<ParticleSystem> collectParticles, critParticles;
    Ref<TweenAnimator> critTweenAnimator;
    Ref<ShowForDuration> boostEffect;
    Color boostActiveColour, boostInactiveColour, numBoosterActivation, incomeBackgroundColour;

    Ref<Button> upgradeButton;
    Ref<SceneObject> disabledUpgradeButton, fullUpgradeEffect;
    Ref<LockNote> tooDearNote;
    Ref<UILocLabelTextMesh> currentLevelTxt, numUpgradeLevelsTxt;
    Ref<Label> totalUpgradeCostTxt, upgradeMultiplierTxt;
    Ref<Image> currentLevelFillImg, upgradeLevelFillImg;
    Ref<TweenAnimator> upgradeTweenAnimator;
    Ref<ParticleSystem> upgradeParticles;
    Color numUpgradeLevelsPurchasable, numUpgradeLevelsNonPurchasable;

    Ref<SceneObject> automateMarker, readyToAutomateMarker, automatedMarker, canUpgradeGroup, hasEnoughCardsGroup;
    bool canShowCardUpgrades = true;

private:
    void ShowIncome(double boost);
    void ShowAutomation();
    void ShowUpgrade(double currentFunds, bool freeCoinMode);
    void OnCardUpdated(const std::string& cardId);
    void ShowCardHints();
    void OpenCard();
    bool CardsAreUnlocked() const;
    void OnBoosterAllowEffects(const BoosterAllowEffectsEvent& allowed);
    void Flash(Color colour, double delay);

    Inject<ConfigService> _configService;
    Callback<Vec3> onCollectClicked;
    Callback<int, Vec3> onUpgradeClicked;
    Callback<> onUpgradeClickedFailure;
    GridVector _idPos;
    Ref<const IncomeGeneratorInstance> _generator;
    std::string _goldSign;

    // The currently displayed values. -1 forces the text to be rewritten.
    double _income = -1, _totalUpgradeCost = -1;
    int _levelIndex = -1, _numPossibleUpgrades = -1;

    bool _canUpgradeToNextMilestone = false;
    double _collectParticleTimer = 0;
    ImageFillAnimator _cycle;
    Motion _flash;
};
