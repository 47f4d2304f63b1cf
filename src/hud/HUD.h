#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "engine/base/scope.h"
#include "hud/api/IHudTabs.h"
#include "ui/panels/UIPanel.h"

class ActiveCampaign;
class Button;
class CameraController;
class CampaignProgress;
class ConfigService;
class CrewVisibilityKeeper;
class CurrencyBarController;
class EventTab;
class FillBar;
class FlyOutController;
class HUDButton;
class HUDScreens;
class IHudWidget;
class ILTEService;
class ITimeService;
class Label;
class LevelGridState;
class LockNote;
class PlayerCurrencies;
class SystemUnlockingService;
class TabBadges;
class UICounter;
class UILocLabelTextMesh;
class WorkerFactory;
enum class CurrencyTypes;
enum class ShopGroups;
struct GrantCurrencyEvent;
struct LocID;
struct ReleaseReserveHudCurrencyEvent;
struct SetUICurrencyReserveEvent;

// A button, and an invisible button that covers it while it is disabled. Tapping the invisible button explains why.
struct EnabledDisabledButtonInfo {
    Ref<Button> enabledButton, disabledButton;
    FIELDS(enabledButton, disabledButton)
};

// The HUD over a level: the currency bar, the hire button, and the tabs with their screens. Features add their own side
// buttons and other widgets; see HudPlace.
class HUD : public UIPanel, public IHudTabs {
public:
    PanelID ActiveHudPanelID() const override;
    HUDScreens& Screens() const;
    void ShowShopScreen(ShopGroups group, bool overTime);

    void Btn_TrySpawnWorker();
    void Btn_CannotSpawnWorker();
    void Btn_ShowShopScreen();
    void Btn_ShowCardCollectionScreen();
    void Btn_ShowHUD();
    void Btn_ShowRewardWheel();  // Opens the Wumbles tab, not the wheel.
    void Btn_ShowLTE();

protected:
    void OnInit() override;
    void OnTurnOn() override;
    void OnTurnOff() override;

    Ref<CurrencyBarController> currencyBarController;
    EnabledDisabledButtonInfo spawnWorkerButton;
    Ref<LockNote> blockedNote;  // explains why no worker can be hired
    Ref<SceneObject> purchaseButtonSheen, flyOuts;
    Ref<Label> spawnWorkerCostTxt, workerLimitTxt;
    Ref<FillBar> currentSpawnerLevelFillImg, upgradeSpawnerLevelFillImg;
    Color maxWorkerTextColor;

    // `currentLevelGroup` is shown in campaign levels, `eventGroup` in event levels.
    Ref<SceneObject> currentLevelGroup, eventGroup;
    Ref<UILocLabelTextMesh> currentLevelTxt, spawnerLevelTxt;
    Ref<UICounter> flagsCounter;

    Ref<HUDScreens> hudScreens;
    Ref<HUDButton> shopHudButton, cardHudButton, mainHudButton, metaWumbleHudButton, lteHudButton;
    Ref<TabBadges> tabBadges;
    Ref<EventTab> eventTab;

private:
    void InitTabs();
    void OnLevelLoaded();
    void UpdateTimers();
    void CheckSystemLockedStates();
    HUDButton& ButtonOf(PanelID tab) const;
    bool TryOpenTab(PanelID tab);
    Task<> ShowScreen(PanelID tab);
    Task<> ChangeScreen(PanelID tab);
    void ShowOpenTab(bool force);

    void Refresh();
    void RefreshFlagsCurrency(bool skipTween);
    void RefreshCurrencies();
    void RefreshHireButton();
    void LookAtCrewFromAfar();
    Task<> TellWhyNobodyComes();
    LocID WhyNobodyCanBeHired() const;
    void CurrencyGranted(const GrantCurrencyEvent& grant);
    void SetUICurrencyReserve(const SetUICurrencyReserveEvent& message);
    void ReleaseUICurrencyReserve(const ReleaseReserveHudCurrencyEvent& message);
    Vec2 WorldToScreen(Vec3 place) const;

    std::optional<double> _nextWorkerCost;  // the price shown on the hire button; empty if the label is out of date
    int _workersLevel = 0;                  // the level of new workers, as shown on the HUD
    PanelID _openTab;                       // the tab whose button is shown as open
    PanelID _nextTab;                       // the most recently requested tab
    std::optional<ShopGroups> _nextGroup;   // the shop section requested while another tab was opening
    InputBlockerCount _blockTransitions;    // above 0 while the tab is changing
    std::vector<Ref<IHudWidget>> _widgets;
    int64_t _timersSecond = 0;
    Task<> _telling;
    // These members belong to the current level.
    bool _isLevelLoaded = false;  // if false, the level's services may not have their save data
    InjectFromLevel<WorkerFactory> _workerFactory;
    InjectFromLevel<LevelGridState> _levelGridState;
    InjectFromLevel<CrewVisibilityKeeper> _crewVisibility;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    InjectFromLevel<ILTEService> _lteService;
    int _totalFlagsInLevel = 0;

    Inject<ITimeService> _timeService;
    Inject<CameraController> _cameraController;
    Inject<FlyOutController> _flyOutController;
    Inject<ConfigService> _configService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
};
