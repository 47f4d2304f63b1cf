#include "ui/TollmarkUIPanelService.h"

#include <algorithm>
#include <ranges>

#include "abilities/api/AbilitiesPanelIds.h"
#include "core/application/AndroidBackButtonService.h"
#include "core/config/ConfigService.h"
#include "core/time/GameStateMessages.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"
#include "engine/particles/canvas_particle_painter.h"
#include "engine/platform/options.h"
#include "hud/api/HudPanelIds.h"
#include "hud/api/IHudTabs.h"
#include "level/api/LevelMessages.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/api/FadeMessages.h"
#include "presentation/input/GameStateService.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "ui/api/IOverlayPanel.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanelSettings.h"

TollmarkUIPanelService::TollmarkUIPanelService()
    : UIPanelService(Inject<ConfigService>()->GetGlobalConfig<UIPanelSettings>()) {
    PanelOpenTrigger::ListenForAll(*this);
    on(&TollmarkUIPanelService::PlayEndLevelCelebration);
    on([this](const LevelLoadedEvent&) { ShowUI_WorldSpace(); });
    _androidBackButtonService->OnBackButtonUsed = callback(&TollmarkUIPanelService::OnBackButtonUsed);
}

void TollmarkUIPanelService::Start() {
    UIPanelService::Start();
    if (!_options->panel.empty()) run(WaitForPopups(callback([this] { Show(PanelID(_options->panel)); })));
}

const UIPanelReference* TollmarkUIPanelService::FrontPanel() const {
    const auto takesKey = [this](const UIPanelReference& panel) {
        if (!ActivePanels().Contains(panel.panelID)) return false;
        const auto* overlay = GetPanel<IOverlayPanel>(panel.panelID);
        return !overlay || overlay->TakesBackKey();
    };
    const auto frontToBack = _settings.PanelTemplates | std::views::reverse;
    const auto top = std::ranges::find_if(frontToBack, takesKey);
    return top == frontToBack.end() ? nullptr : &*top;
}

void TollmarkUIPanelService::OnBackButtonUsed() {
    const UIPanelReference* front = FrontPanel();
    if (!front) return;
    UIPanel& panel = *GetPanel(front->panelID);
    // A panel that has just opened by itself ignores the back key at first: the player meant whatever was there before.
    const bool isMeant = CanvasGroup::useOf(panel.object()) != CanvasGroup::Use::Never;
    if (front->backKeyCloses && isMeant) panel.UI_Leave();
    if (front->panelID != TollmarkPanelIds::HUD) return;
    switch (_gameStateService->CurrentGameState()) {
        case GameStateTypes::Store:
        case GameStateTypes::CardCollection:
        case GameStateTypes::LTE:
        case GameStateTypes::MetaWumbleCollection: return publish(UIHUDEvent());
        case GameStateTypes::MainGameplay: Show(TollmarkPanelIds::POPUP_EXIT); break;
        default: break;
    }
}

Task<> TollmarkUIPanelService::WaitForPopups(Callback<> afterPopup) {
    const auto isFree = [this] { return _gameStateService->CurrentGameState() == GameStateTypes::MainGameplay; };
    if (!isFree()) co_await until(isFree);
    afterPopup();
}

bool TollmarkUIPanelService::IsLevelSeen(std::vector<PanelID>* seen) const {
    using namespace TollmarkPanelIds;
    static const std::vector<PanelID> allowed{HUD, FTUE_DARKENATOR, FTUE_DIALOGUE, POPUP_ABILITY_ACTIVATION};
    return NotShowingPanels(allowed, seen);
}

Task<> TollmarkUIPanelService::WaitUntilLevelIsSeen(Scope& scope) {
    const auto* panels = scope.find<TollmarkUIPanelService>();
    std::vector<PanelID> seen;
    const auto isSeen = [&] { return !panels || panels->IsLevelSeen(&seen); };
    if (!isSeen()) co_await until(isSeen);
}

PanelID TollmarkUIPanelService::GetHudActivePanel() const {
    const auto* hud = GetPanel<IHudTabs>(TollmarkPanelIds::HUD);
    return hud ? hud->ActiveHudPanelID() : TollmarkPanelIds::HUD;
}

bool TollmarkUIPanelService::NotShowingPanels(const std::vector<PanelID>& allowed, std::vector<PanelID>* seen) const {
    const auto isAllowed = [&](PanelID id) { return std::ranges::count(allowed, id) > 0; };
    if (GetPanel(TollmarkPanelIds::HUD) && !isAllowed(GetHudActivePanel())) return false;
    const auto other = std::ranges::find_if_not(ActivePanels(), isAllowed);
    if (other != ActivePanels().end()) {
        if (seen && !std::ranges::count(*seen, *other)) seen->push_back(*other);
        return false;
    }
    if (!seen) return true;
    if (std::ranges::any_of(*seen, [this](PanelID id) { return PanelIsActive(id); })) return false;
    seen->clear();
    return true;
}

static void SetCanvasesActive(bool active, std::initializer_list<CanvasSpace> spaces) {
    for (Canvas* canvas : findAll<Canvas>()) {
        if (canvas->object().get<CanvasParticlePainter>()) continue;  // particle effects in the world are not UI
        if (std::ranges::count(spaces, canvas->space())) canvas->setEnabled(active);
    }
}

void TollmarkUIPanelService::ShowUI_All() { SetCanvasesActive(true, {CanvasSpace::Screen, CanvasSpace::World}); }
void TollmarkUIPanelService::HideUI_All() { SetCanvasesActive(false, {CanvasSpace::Screen, CanvasSpace::World}); }
void TollmarkUIPanelService::ShowUI_ScreenSpace() { SetCanvasesActive(true, {CanvasSpace::Screen}); }
void TollmarkUIPanelService::HideUI_ScreenSpace() { SetCanvasesActive(false, {CanvasSpace::Screen}); }
void TollmarkUIPanelService::ShowUI_WorldSpace() { SetCanvasesActive(true, {CanvasSpace::World}); }
void TollmarkUIPanelService::HideUI_WorldSpace() { SetCanvasesActive(false, {CanvasSpace::World}); }

void TollmarkUIPanelService::ReturnFromCelebration() {
    publish(FadeScreenOutEvent{.Duration = 0.2f, .Color = {1, 1, 1, 1}});
    ShowOnly(TollmarkPanelIds::HUD);
    ShowUI_All();
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::MainGameplay});
    publish(ReturnedFromCelebrationEvent());
}

void TollmarkUIPanelService::PlayEndLevelCelebration(const PlayEndLevelCelebrationEvent&) {
    HideUI_WorldSpace();
    Hide(TollmarkPanelIds::HUD);
}
