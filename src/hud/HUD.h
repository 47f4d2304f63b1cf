#pragma once
#include <optional>

#include "core/application/FromLevel.h"
#include "engine/base/scope.h"
#include "hud/api/IHudTabs.h"
#include "ui/panels/UIPanel.h"

class Button;
class CameraController;
class ConfigService;
class CurrencyBarController;
class FillBar;
class FlyOutController;
class IPlayerDataService;
class Label;
class LevelGridState;
class WorkerFactory;
enum class CurrencyTypes;
struct GrantCurrencyEvent;
struct ReleaseReserveHudCurrencyEvent;
struct SetUICurrencyReserveEvent;

// The bright one and the one in its place while it cannot be used.
struct EnabledDisabledButtonInfo {
    Ref<Button> enabledButton, disabledButton;
    FIELDS(enabledButton, disabledButton)
};

// What lies over the level while it is played: the currency bar, and the button that hires workers.
class HUD : public UIPanel, public IHudTabs {
public:
    PanelID ActiveHudPanelID() const override { return PanelId(); }  // the tab that is open; there is only one yet
    void Btn_TrySpawnWorker();
    void Btn_CannotSpawnWorker();
    void Btn_ShowLTE();

protected:
    void OnInit() override;
    void OnTurnOn() override { Refresh(); }

    Ref<CurrencyBarController> currencyBarController;
    Ref<FlyOutController> flyOutController;
    EnabledDisabledButtonInfo spawnWorkerButton;
    Ref<SceneObject> purchaseButtonSheen;
    Ref<Label> spawnWorkerCostTxt, workerLimitTxt, spawnerLevelTxt;
    Ref<FillBar> currentSpawnerLevelFillImg;
    Color maxWorkerTextColor;

private:
    void Refresh();
    void RefreshCurrencies();
    void RefreshHireButton();
    void GiveWorkerWhenStuck();
    void CurrencyGranted(const GrantCurrencyEvent& grant);
    void SetUICurrencyReserve(const SetUICurrencyReserveEvent& message);
    void ReleaseUICurrencyReserve(const ReleaseReserveHudCurrencyEvent& message);
    Vec2 WorldToScreen(Vec3 place) const;

    std::optional<double> _nextWorkerCost;  // as the button shows it
    // Of the level that is being played.
    bool _isLevelLoaded = false;  // until then its services have no save
    FromLevel<WorkerFactory> _workerFactory;
    FromLevel<LevelGridState> _levelGridState;
    Inject<CameraController> _cameraController;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
};
