#include "hud/HUD.h"

#include "app/api/GameModeMessages.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/text/NumberText.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/template.h"
#include "engine/world/world_view.h"
#include "hud/CurrencyBarController.h"
#include "hud/FlyOutController.h"
#include "hud/api/HudMessages.h"
#include "level/api/LevelMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/grid/LevelGridState.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "rewards/api/StatMessages.h"
#include "ui/TollmarkPanelIds.h"
#include "ui/panels/UIPanelService.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/widgets/FillBar.h"

CONTENT(HUD, BASE(UIPanel), currencyBarController, flyOutController, spawnWorkerButton, purchaseButtonSheen,
        spawnWorkerCostTxt, workerLimitTxt, spawnerLevelTxt, currentSpawnerLevelFillImg, maxWorkerTextColor,
        ACTION(Btn_TrySpawnWorker), ACTION(Btn_CannotSpawnWorker))

static constexpr CurrencyTypes ShownCurrencies[] = {CurrencyTypes::Gold, CurrencyTypes::Elixir, CurrencyTypes::Syrup,
                                                    CurrencyTypes::Gem};

void HUD::OnInit() {
    on([this](const SaveDataLoadedEvent&) { Refresh(); });
    on([this](const CurrencyUpdatedEvent&) { Refresh(); });
    on([this](const StatsUpdatedEvent&) { Refresh(); });
    on([this](const LevelLoadedEvent&) {
        _isLevelLoaded = true;
        _nextWorkerCost.reset();  // the gold of this level may have another icon
        Refresh();
    });
    on([this](const ActiveScopeDisposedEvent&) { _isLevelLoaded = false; });
    on([this](const WorkerCountChangedEvent&) {
        GiveWorkerWhenStuck();
        Refresh();
    });
    on([this](const LoadMiningGameEvent&) { currencyBarController->ReserveAllCurrencyAmount(); });
    on([this](const ToggleCurrencyDisplayEvent& toggle) {
        run(currencyBarController->ToggleCurrencyBar(toggle.CurrencyType, toggle.OnOrOff, toggle.Delay));
    });
    on([this](const TriggerGenericFlyoutEvent& flyout) {
        const Vec2 place = WorldToScreen(flyout.Position);
        flyOutController->ActivateFlyoutAmount(flyout.FlyoutType, {place.x, place.y, 0}, flyout.Message, flyout.Loc);
    });
    on(&HUD::CurrencyGranted);
    on(&HUD::SetUICurrencyReserve);
    on(&HUD::ReleaseUICurrencyReserve);
}

void HUD::Refresh() {
    if (!_isLevelLoaded || !_workerFactory) return;
    RefreshCurrencies();
    RefreshHireButton();

    const int occupied = _levelGridState->TotalBaseOccupiedSlots(), limit = _levelGridState->MaxBaseOccupiedLimit();
    workerLimitTxt->setText(format("{}/{}", occupied, limit));
    workerLimitTxt->setColor(occupied >= limit ? maxWorkerTextColor : Color{1, 1, 1, 1});
    spawnerLevelTxt->setText(format("LVL {}", _workerFactory->CurrentSpawnerLevelIndex() + 1));
    currentSpawnerLevelFillImg->SetAmount(_workerFactory->GetNormalisedSpawnerProgressToNextLevel());
}

void HUD::RefreshCurrencies() {
    for (const CurrencyTypes type : ShownCurrencies)
        currencyBarController->SetTotalCurrencyValue(type, _playerDataService->GetCurrency(type));
}

void HUD::RefreshHireButton() {
    const double cost = _workerFactory->GetNextWorkerCost();
    const bool canPurchase = _playerDataService->CanAfford(CurrencyTypes::Gold, cost) &&
                             _levelGridState->TryGetAvailableSpawnLocation().has_value();
    purchaseButtonSheen->setActive(canPurchase);
    spawnWorkerButton.enabledButton->setInteractable(canPurchase);
    spawnWorkerButton.disabledButton->object().setActive(!canPurchase);

    if (std::exchange(_nextWorkerCost, cost) == cost) return;  // every payout comes here
    const auto* looks = _configService->GetDynamicConfig<UICurrencySettings>();
    const std::string icon = looks ? looks->GetCurrency(CurrencyTypes::Gold).CurrencyTextAtlasName : "";
    spawnWorkerCostTxt->setText(SpriteAssetTypes::GetAtlasSprite(icon) + " " + ToAbbreviatedString(cost));
}

// A full base in which no two workers could merge would be the end: one more comes that makes a pair.
void HUD::GiveWorkerWhenStuck() {
    if (!_isLevelLoaded || !_workerFactory) return;
    if (_levelGridState->TotalBaseOccupiedSlots() < _levelGridState->MaxBaseOccupiedLimit()) return;
    if (_workerFactory->TotalActiveWorkers() == 0 || _workerFactory->HasAnyToMerge(-1)) return;
    publish(PurchaseWorkerEvent{.ForceSpawn = true, .SpawnLevel = _workerFactory->GetLowestActiveWorkerLevelIndex()});
}

void HUD::Btn_TrySpawnWorker() {
    if (!_nextWorkerCost || !InputService::CanTap()) return;
    _playerDataService->Purchase(CurrencyTypes::Gold, *_nextWorkerCost, callback([cost = *_nextWorkerCost] {
                                     publish(PurchaseWorkerEvent{.CostForPurchase = cost, .ForceSpawn = true});
                                 }));
}

void HUD::Btn_CannotSpawnWorker() { publish(CannotSpawnWorkerEvent()); }

void HUD::Btn_ShowLTE() {
    if (InputService::CanTap()) PanelService().Show(TollmarkPanelIds::LTE);
}

Vec2 HUD::WorldToScreen(Vec3 place) const { return _cameraController->WorldCamera->toScreen(place); }

void HUD::CurrencyGranted(const GrantCurrencyEvent& grant) {
    if (!grant.ShowFlyout) return;
    const Vec2 point = grant.ScreenSpace ? Vec2{grant.Pos.x, grant.Pos.y} : WorldToScreen(grant.Pos);
    currencyBarController->GrantUICurrency(grant.Type, grant.Amount, true, point, false);
    Refresh();
}

void HUD::SetUICurrencyReserve(const SetUICurrencyReserveEvent& message) {
    currencyBarController->SetReserveCurrencyAmount(message.CurrencyType, message.CurrencyAmount);
    currencyBarController->SetTotalCurrencyValue(message.CurrencyType,
                                                 _playerDataService->GetCurrency(message.CurrencyType), true);
    Refresh();
}

void HUD::ReleaseUICurrencyReserve(const ReleaseReserveHudCurrencyEvent& message) {
    const Vec2 point = message.UseWorldSpace ? WorldToScreen(message.Pos) : Vec2{message.Pos.x, message.Pos.y};
    currencyBarController->GrantUICurrency(message.CurrencyType, message.Amount, message.ShowFlyout, point, true);
    Refresh();
}
