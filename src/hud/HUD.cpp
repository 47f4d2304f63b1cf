#include "hud/HUD.h"

#include <algorithm>

#include "app/api/GameModeMessages.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveMessages.h"
#include "core/text/NumberText.h"
#include "core/time/ITimeService.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/texts.h"
#include "engine/scene/prefab.h"
#include "engine/world/world_view.h"
#include "events/api/ILTEService.h"
#include "hud/CurrencyBarController.h"
#include "hud/FlyOutController.h"
#include "hud/UICounter.h"
#include "hud/api/HudMessages.h"
#include "hud/api/IHudWidget.h"
#include "hud/tabs/EventTab.h"
#include "hud/tabs/HUDButton.h"
#include "hud/tabs/HUDScreens.h"
#include "hud/tabs/TabBadges.h"
#include "level/api/LevelMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/grid/LevelGridShape.h"
#include "level/grid/LevelGridState.h"
#include "level/markers/CrewVisibilityKeeper.h"
#include "level/workers/WorkerFactory.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "rewards/api/StatMessages.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/widgets/FillBar.h"
#include "ui/widgets/LockNote.h"

CONTENT(HUD, BASE(UIPanel), currencyBarController, spawnWorkerButton, purchaseButtonSheen, flyOuts, spawnWorkerCostTxt,
        workerLimitTxt, spawnerLevelTxt, blockedNote, currentSpawnerLevelFillImg, upgradeSpawnerLevelFillImg,
        maxWorkerTextColor, currentLevelGroup, eventGroup, currentLevelTxt, flagsCounter, hudScreens, shopHudButton,
        cardHudButton, mainHudButton, metaWumbleHudButton, lteHudButton, tabBadges, eventTab,
        ACTION(Btn_TrySpawnWorker), ACTION(Btn_CannotSpawnWorker), ACTION(Btn_ShowShopScreen),
        ACTION(Btn_ShowCardCollectionScreen), ACTION(Btn_ShowHUD), ACTION(Btn_ShowRewardWheel), ACTION(Btn_ShowLTE))

static constexpr CurrencyTypes ShownCurrencies[] = {CurrencyTypes::Gold, CurrencyTypes::Elixir, CurrencyTypes::Syrup,
                                                    CurrencyTypes::Gem};

void HUD::OnInit() {
    on([this](const SaveDataLoadedEvent&) { Refresh(); });
    on([this](const CurrencyUpdatedEvent&) { Refresh(); });
    on([this](const StatsUpdatedEvent&) { Refresh(); });
    on([this](const CardsUpdatedEvent&) { Refresh(); });
    on([this](const LevelLoadedEvent&) { OnLevelLoaded(); });
    on([this](const ActiveScopeDisposedEvent&) { _isLevelLoaded = false; });
    on([this](const WorkerCountChangedEvent&) { Refresh(); });
    on([this](const WorkerWaitsForRoomEvent&) { _telling = TellWhyNobodyComes(); });
    on([this](const LoadMiningGameEvent&) { currencyBarController->ReserveAllCurrencyAmount(); });
    on([this](const ToggleCurrencyDisplayEvent& toggle) {
        run(currencyBarController->ToggleCurrencyBar(toggle.CurrencyType, toggle.OnOrOff, toggle.Delay));
    });
    on([this](const TriggerGenericFlyoutEvent& flyout) {
        const Vec2 place = WorldToScreen(flyout.Position);
        _flyOutController->ActivateFlyoutAmount(flyout.FlyoutType, {place.x, place.y, 0}, flyout.Message, flyout.Loc);
    });
    on(&HUD::CurrencyGranted);
    on(Texts::current().onLanguageChanged, [this] {
        _nextWorkerCost.reset();  // The new language may format numbers differently.
        Refresh();
    });
    on(&HUD::SetUICurrencyReserve);
    on(&HUD::ReleaseUICurrencyReserve);
    for (IHudWidget* widget : object().allBelow<IHudWidget>()) _widgets.emplace_back(widget);
    InitTabs();
    _flyOutController->ShowInLevel(*flyOuts);
}

void HUD::OnTurnOn() {
    CheckSystemLockedStates();
    Refresh();
    _timeService->AddBatchTick(callback(&HUD::UpdateTimers));
}

void HUD::OnTurnOff() { _timeService->RemoveBatchTick(callback(&HUD::UpdateTimers)); }

void HUD::UpdateTimers() {
    const auto second = int64_t(TicksToSeconds(_timeService->NowTicks()));
    if (!_isLevelLoaded || std::exchange(_timersSecond, second) == second) return;
    eventTab->UpdateLTETimer();
    for (const Ref<IHudWidget>& widget : _widgets) widget->UpdateTimer();
    tabBadges->UpdateStoreOfferTimer();
}

void HUD::OnLevelLoaded() {
    _isLevelLoaded = true;
    _nextWorkerCost.reset();  // the gold icon may differ in this level
    if (ActiveHudPanelID() != PanelId()) hudScreens->ResetToHUD();
    ShowOpenTab(true);
    _blockTransitions.BeginAnew();

    const bool isInEvent = _activeCampaign->IsEvent();
    currentLevelGroup->setActive(!isInEvent);
    eventGroup->setActive(isInEvent);
    currentLevelTxt->Set({LocID("HUD_Quarry_utnrtyt"), {_campaignProgress->CurrentDisplayLevelName()}});
    eventTab->UpdateLTEState();
    if (isInEvent && _lteService) _totalFlagsInLevel = _lteService->GetTotalFlagInCampaign();
    for (const Ref<IHudWidget>& widget : _widgets) widget->OnLevelLoaded();

    Refresh();
    if (isInEvent) {
        flagsCounter->SetData(CurrencyTypes::Flag);
        RefreshFlagsCurrency(true);
    }
    CheckSystemLockedStates();
    tabBadges->Refresh();
}

void HUD::RefreshFlagsCurrency(bool skipTween) {
    flagsCounter->SetTotalAmount(_playerCurrencies->GetCurrency(CurrencyTypes::Flag), skipTween, _totalFlagsInLevel);
}

void HUD::Refresh() {
    if (!_isLevelLoaded || !_workerFactory) return;
    RefreshCurrencies();
    RefreshHireButton();

    const int occupied = _levelGridState->TotalBaseOccupiedSlots(), limit = _levelGridState->MaxBaseOccupiedLimit();
    // Free workers and the pet can bring the count above the limit.
    workerLimitTxt->setText(format("{}/{}", std::min(occupied, limit), limit));
    workerLimitTxt->setColor(occupied >= limit ? maxWorkerTextColor : Color{1, 1, 1, 1});
    const int level = _workerFactory->CurrentSpawnerLevelIndex() + 1;
    if (std::exchange(_workersLevel, level) != level)
        spawnerLevelTxt->Set({LocID("HUD_WorkersLevel"), {std::to_string(level)}});
}

void HUD::RefreshCurrencies() {
    for (const CurrencyTypes type : ShownCurrencies)
        currencyBarController->SetTotalCurrencyValue(type, _playerCurrencies->GetCurrency(type));
}

void HUD::RefreshHireButton() {
    const double cost = _workerFactory->GetNextWorkerCost();
    const bool canPurchase = _playerCurrencies->CanAfford(CurrencyTypes::Gold, cost) &&
                             _levelGridState->TryGetAvailableSpawnLocation().has_value();
    purchaseButtonSheen->setActive(canPurchase);
    spawnWorkerButton.enabledButton->setInteractable(canPurchase);
    spawnWorkerButton.disabledButton->object().setActive(!canPurchase);
    const float progress = _workerFactory->GetNormalisedSpawnerProgressToNextLevel();
    currentSpawnerLevelFillImg->SetAmount(progress);
    upgradeSpawnerLevelFillImg->SetAmount(
        canPurchase ? _workerFactory->GetNormalisedSpawnerProgressToNextLevelAtNextUpgrade() : progress);

    // Update the price label only when the price changes, because this function runs on every payout.
    if (std::exchange(_nextWorkerCost, cost) == cost) return;
    const auto* looks = _configService->GetDynamicConfig<UICurrencySettings>();
    const std::string icon = looks ? looks->GetCurrency(CurrencyTypes::Gold).CurrencyTextAtlasName : "";
    spawnWorkerCostTxt->setText(SpriteAssetTypes::GetAtlasSprite(icon) + " " + ToAbbreviatedString(cost));
}

void HUD::Btn_TrySpawnWorker() {
    // A moving camera blocks touches, but the player can keep hiring while the camera returns to the crew.
    if (!_nextWorkerCost || !InputService::CanTap(_cameraController->IsMoving())) return;
    _playerCurrencies->Purchase(CurrencyTypes::Gold, *_nextWorkerCost, callback([this, cost = *_nextWorkerCost] {
                                    LookAtCrewFromAfar();
                                    publish(PurchaseWorkerEvent{.CostForPurchase = cost, .ForceSpawn = true});
                                }));
}

// Moves the camera to the crew if the player has scrolled away, to show the new worker or the full crew.
void HUD::LookAtCrewFromAfar() {
    if (!_crewVisibility->IsInSight({LevelGridShape::Columns / 2, _levelGridState->FirstSpawnRow()}))
        publish(MoveCameraToBaseEvent{_levelGridState->CurrentBasePositionZ()});
}

void HUD::Btn_CannotSpawnWorker() {
    publish(CannotSpawnWorkerEvent());
    if (!_levelGridState) return;
    if (!_levelGridState->TryGetAvailableSpawnLocation()) LookAtCrewFromAfar();
    blockedNote->Tell(spawnWorkerButton.enabledButton->object(), WhyNobodyCanBeHired());
}

// Explains why a new worker has to wait for room. Waits until the level is visible, because new workers are often won
// while something covers it.
Task<> HUD::TellWhyNobodyComes() {
    co_await until([this] { return ActiveHudPanelID() == PanelId() && InputService::CanTap(); });
    if (_levelGridState && !_levelGridState->HasFreeSpawnSlots())
        blockedNote->Tell(spawnWorkerButton.enabledButton->object(), WhyNobodyCanBeHired());
}

LocID HUD::WhyNobodyCanBeHired() const {
    const int limit = _levelGridState->MaxBaseOccupiedLimit();
    if (_levelGridState->TotalBaseOccupiedSlots() >= limit) {
        if (_workerFactory->HidesPairsInBoxes()) return LocID("Hire_CrewIsInBoxes");
        return LocID(_workerFactory->TotalOccupiedBaseSlots() < limit ? "Hire_PetFillsCrew" : "Hire_CrewIsFull");
    }
    const bool hasRoom = _levelGridState->TryGetAvailableSpawnLocation().has_value();
    return LocID(hasRoom ? "NotEnoughGold" : "Hire_NoFreePlace");
}

Vec2 HUD::WorldToScreen(Vec3 place) const { return _cameraController->WorldCamera->toScreen(place); }

void HUD::CurrencyGranted(const GrantCurrencyEvent& grant) {
    if (grant.ShowFlyout && !grant.ScreenSpace && !_flyOutController->IsLevelSeen()) {
        GrantCurrencyEvent unseen = grant;
        unseen.ShowFlyout = false;
        return CurrencyGranted(unseen);
    }
    const Vec2 point = grant.ScreenSpace ? Vec2{grant.Pos.x, grant.Pos.y} : WorldToScreen(grant.Pos);
    for (const Ref<IHudWidget>& widget : _widgets) {
        if (widget->TakeCurrency(grant, point)) return Refresh();
    }
    // Must come before SetCollectable, which subtracts the incoming flags.
    if (grant.Type == CurrencyTypes::Flag) RefreshFlagsCurrency(false);
    if (!grant.ShowFlyout) return;
    if (grant.Type == CurrencyTypes::Flag && _activeCampaign->IsEvent()) {
        flagsCounter->SetCollectable(grant.Amount, point, _totalFlagsInLevel);
        publish(UICurrencySpawnedEvent{CurrencyTypes::Flag});
    } else {
        currencyBarController->GrantUICurrency(grant.Type, grant.Amount, true, point, false);
    }
    Refresh();
}

void HUD::SetUICurrencyReserve(const SetUICurrencyReserveEvent& message) {
    currencyBarController->SetReserveCurrencyAmount(message.CurrencyType, message.CurrencyAmount);
}

void HUD::ReleaseUICurrencyReserve(const ReleaseReserveHudCurrencyEvent& message) {
    const Vec2 point = message.UseWorldSpace ? WorldToScreen(message.Pos) : Vec2{message.Pos.x, message.Pos.y};
    const bool flies = message.ShowFlyout && (!message.UseWorldSpace || _flyOutController->IsLevelSeen());
    currencyBarController->GrantUICurrency(message.CurrencyType, message.Amount, flies, point, true);
    Refresh();
}
