// The part of HUD that switches between its tabs.
#include <utility>

#include "core/config/ActiveCampaign.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/canvas/group.h"
#include "events/api/LTEMessages.h"
#include "hud/HUD.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "hud/tabs/HUDButton.h"
#include "hud/tabs/HUDScreens.h"
#include "hud/tabs/TabBadges.h"
#include "level/api/MiningGameMessages.h"
#include "level/grid/LevelGridState.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/input/InputService.h"
#include "ui/TollmarkUIPanelService.h"

static constexpr std::pair<PanelID, SystemUnlockingTypes> TabSystems[] = {
    {TollmarkPanelIds::SHOP_HUD_PANEL, SystemUnlockingTypes::Store},
    {TollmarkPanelIds::CARD_COLLECTION_HUD_PANEL, SystemUnlockingTypes::CardsScreen},
    {TollmarkPanelIds::METAWUMBLE_HUD_PANEL, SystemUnlockingTypes::MetaWumbles},
    {TollmarkPanelIds::LTE, SystemUnlockingTypes::LTE}};
static constexpr double RestAfterTabChange = 0.1;

void HUD::InitTabs() {
    on([this](const LevelStartedEvent&) {
        object().setActive(true);
        hudScreens->OnStartLevel();
    });
    on([this](const SystemsUpdatedEvent&) { CheckSystemLockedStates(); });
    on([this](const UIShowShopEvent& request) { ShowShopScreen(request.group, request.OverTime); });
    on([this](const UIHUDEvent&) { TryOpenTab(TollmarkPanelIds::HUD); });
    on([this](const LTEScreenOpenEvent& request) {
        if (request.ForceShow) return Btn_ShowLTE();
        run(object().scope().get<TollmarkUIPanelService>().WaitForPopups(callback(&HUD::Btn_ShowLTE)));
    });
    hudScreens->InitScreens();
    ShowOpenTab(true);
}

PanelID HUD::ActiveHudPanelID() const { return hudScreens->ActivePanel(); }

HUDScreens& HUD::Screens() const { return *hudScreens; }

HUDButton& HUD::ButtonOf(PanelID tab) const {
    if (tab == TollmarkPanelIds::SHOP_HUD_PANEL) return *shopHudButton;
    if (tab == TollmarkPanelIds::CARD_COLLECTION_HUD_PANEL) return *cardHudButton;
    if (tab == TollmarkPanelIds::METAWUMBLE_HUD_PANEL) return *metaWumbleHudButton;
    return tab == TollmarkPanelIds::LTE ? *lteHudButton : *mainHudButton;
}

void HUD::CheckSystemLockedStates() {
    if (!_unlocks) return;
    for (const auto& [tab, system] : TabSystems) {
        const bool waitsAtHome = _activeCampaign->IsEvent() && _unlocks->CheckIsForceLocked(system);
        ButtonOf(tab).LockButton(!_unlocks->CheckIsUnlocked(system),
                                 waitsAtHome ? 0 : _unlocks->GetUnlockLevel(system));
    }
}

void HUD::Btn_ShowShopScreen() { ShowShopScreen(ShopGroups::Top, false); }
void HUD::Btn_ShowCardCollectionScreen() { TryOpenTab(TollmarkPanelIds::CARD_COLLECTION_HUD_PANEL); }

// Opens the level tab. If it is already open, moves the camera back to the workers' base.
void HUD::Btn_ShowHUD() {
    const bool isThere = ActiveHudPanelID() == TollmarkPanelIds::HUD;
    if (TryOpenTab(TollmarkPanelIds::HUD) && isThere && _levelGridState)
        publish(MoveCameraToBaseEvent{_levelGridState->CurrentBasePositionZ()});
}

void HUD::Btn_ShowRewardWheel() { TryOpenTab(TollmarkPanelIds::METAWUMBLE_HUD_PANEL); }
void HUD::Btn_ShowLTE() { TryOpenTab(TollmarkPanelIds::LTE); }

void HUD::ShowShopScreen(ShopGroups group, bool overTime) {
    const bool isSliding = _blockTransitions > 0, isThere = ActiveHudPanelID() == TollmarkPanelIds::SHOP_HUD_PANEL;
    if (isSliding && !isThere) _nextGroup = group;
    if (TryOpenTab(TollmarkPanelIds::SHOP_HUD_PANEL) || (isSliding && isThere))
        hudScreens->ScrollShopGroup(group, overTime);
}

bool HUD::TryOpenTab(PanelID tab) {
    if (_blockTransitions > 0) _nextTab = tab;
    if (_blockTransitions > 0 || !InputService::CanTap(true)) return false;
    if (ButtonOf(tab).GetLockedState()) {
        ButtonOf(tab).TellWhereItOpens();
        return false;
    }
    run(ShowScreen(tab));
    return true;
}

// Opens a tab, then the tab that was requested during the transition, if any.
Task<> HUD::ShowScreen(PanelID tab) {
    _nextTab = tab;
    co_await ChangeScreen(tab);
    const auto group = std::exchange(_nextGroup, {});
    if (!_isLevelLoaded) co_return;
    if (_nextTab != tab && !TryOpenTab(_nextTab)) co_return;
    if (group && _nextTab == TollmarkPanelIds::SHOP_HUD_PANEL) hudScreens->ScrollShopGroup(*group, false);
}

Task<> HUD::ChangeScreen(PanelID tab) {
    const InputBlockerHolder transition(_blockTransitions);
    {
        const InputBlockerHolder touches = InputService::GetInputBlockerHolder();
        if (NoteAppearance()) object().get<CanvasGroup>()->appear(Sight::Unasked);
        PanelService().ShowOnly(PanelId());
        HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
        if (tab == PanelId())
            hudScreens->HideHUDScreens();
        else
            hudScreens->ShowHUDScreens(tab);
        ShowOpenTab(false);
    }
    tabBadges->Refresh();
    if (hudScreens->IsSliding()) co_await until([this] { return !hudScreens->IsSliding(); });
    if (tab != PanelId()) co_await seconds(RestAfterTabChange);
}

void HUD::ShowOpenTab(bool force) {
    const PanelID before = std::exchange(_openTab, ActiveHudPanelID());
    if (before != _openTab) ButtonOf(before).CloseButton(force);
    ButtonOf(_openTab).OpenButton(force);
}
