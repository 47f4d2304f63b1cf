#include "hud/tabs/HUDScreens.h"

#include <algorithm>
#include <utility>

#include "core/config/ConfigService.h"
#include "core/time/GameStateMessages.h"
#include "engine/base/error.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"
#include "engine/canvas/image.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelMessages.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "shop/api/IShopScreen.h"
#include "ui/HUDTabScreen.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(HUDScreens, mainHudUI, contentGroup, backgroundGroup, shopScreen, cardCollectionScreen,
        metaWumbleCollectionScreen, lteScreen, _background, _backgroundGradient, _forgroundGradient,
        _backgroundCoverGradient, intro, outro, introBackgroundFade, outroBackgroundFade)

static constexpr double PreparingSeconds = 0.25;
static constexpr float ShopScrollSeconds = 0.3f;

static int SideOf(int place) { return place < 0 ? -1 : 1; }

static void ShowGroup(CanvasGroup& group, bool isShown) {
    group.setAlpha(isShown ? 1 : 0);
    group.setBlocksTouches(isShown);
}

void HUDScreens::Awake() {
    using namespace TollmarkPanelIds;
    _tabs = {{SHOP_HUD_PANEL, shopScreen, -2, {}, {}},
             {CARD_COLLECTION_HUD_PANEL, cardCollectionScreen, -1, {}, {}},
             {METAWUMBLE_HUD_PANEL, metaWumbleCollectionScreen, 1, {}, {}},
             {LTE, lteScreen, 2, {}, {}}};
    CloseContent();
    on([this](const LevelLoadedEvent&) { LoadBackground(); });
    on(Screen::current().onResized, &HUDScreens::LoadBackground);
}

void HUDScreens::InitScreens() {
    for (const Tab& tab : _tabs) tab.screen->OnInit();
}

void HUDScreens::LoadBackground() {
    const auto* screens = _configService->GetDynamicConfig<UIScreensSettings>();
    const auto* popups = _configService->GetDynamicConfig<UIPopupsSettings>();
    if (!screens || !popups) return;
    // The landscape replaces the plain background, which would otherwise show through while both fade. In a narrow
    // window, the middle column would cover the whole landscape, so the landscape is hidden.
    const bool hasLand = !screens->ScreenBackgroundGradientId.empty();
    const Rectangle& column = Rectangle::of(_backgroundCoverGradient->object());
    const bool isWide = Screen::current().size().x > column.size().x * column.canvas()->restingUnit();
    _background->object().setActive(!hasLand);
    _background->SetSprite(popups->BackgroundSpriteId);
    _backgroundGradient->object().setActive(hasLand && isWide);
    _backgroundGradient->setSprite(screens->ScreenBackgroundGradientId);
    if (isWide) _backgroundGradient->prefetch();
    _forgroundGradient->setColor(screens->ScreenForgroundGradientColor);
    _backgroundCoverGradient->setColor(screens->ScreenBackgroundGradientCoverColor);
}

void HUDScreens::OnStartLevel() {
    ResetToHUD();
    run(PrepareScreens());
}

// Activates the card collection briefly while it is invisible, so that its cards are laid out before its tab is opened.
// The splash screen still covers the game, so the images of the collection and the backdrop are also prepared here.
Task<> HUDScreens::PrepareScreens() {
    backgroundGroup->object().setActive(true);
    ShowGroup(*contentGroup, false);
    contentGroup->object().setActive(true);
    cardCollectionScreen->object().setActive(true);
    for (const Tab& tab : _tabs) tab.screen->OnLevelStarted();
    co_await seconds(PreparingSeconds);
    if (!_active && !IsSliding()) CloseContent();
}

bool HUDScreens::IsSliding() const {
    return std::ranges::any_of(_tabs, [](const Tab& tab) { return tab.slide.running(); });
}

void HUDScreens::ShowHUDScreens(PanelID id) {
    const auto next = std::ranges::find(_tabs, id, &Tab::id);
    if (next == _tabs.end()) throw Error("'{}' is no tab of the HUD", id.ToString());
    Tab* previous = std::exchange(_active, &*next);
    if (previous == _active) return;
    if (previous) {
        const int side = SideOf(next->place - previous->place);
        SlideIn(*next, side);
        SlideOut(*previous, -side);
        previous->screen->OnExit();
        return;
    }
    CloseContent();
    _touchBlock = InputService::GetInputBlockerHolder();
    mainHudUI->setBlocksTouches(false);
    ShowGroup(*contentGroup, true);
    contentGroup->object().setActive(true);
    FadeBackground(introBackgroundFade, 1);
    _backgroundFade.then([this] { mainHudUI->setAlpha(0); });  // the backdrop covers the HUD now
    SlideIn(*next, SideOf(next->place));
}

void HUDScreens::HideHUDScreens() {
    if (!_active) return;
    Tab& tab = *_active;
    ShowGroup(*mainHudUI, true);
    SwitchCamera(true);
    FadeBackground(outroBackgroundFade, 0);
    SlideOut(tab, SideOf(tab.place));
    tab.screen->OnExit();
    _active = nullptr;
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::MainGameplay});
}

void HUDScreens::ResetToHUD() {
    ShowGroup(*mainHudUI, true);
    SwitchCamera(true);
    if (Tab* tab = std::exchange(_active, nullptr)) tab->screen->OnExit();
    CloseContent();
}

void HUDScreens::CloseContent() {
    for (Tab& tab : _tabs) {
        tab.slide.stop();
        tab.screen->object().setActive(false);
    }
    contentGroup->object().setActive(false);
    _backgroundFade.stop();
    backgroundGroup->setAlpha(0);
    backgroundGroup->object().setActive(false);
    _touchBlock = {};
}

void HUDScreens::SlideIn(Tab& tab, int side) {
    Rectangle& area = *tab.screen->object().rectangle();
    const Vec2 start{area.wayOut() * float(side), 0};
    area.setAnchoredPosition(start);
    tab.slide.stop();
    tab.slide = tween(*this, intro, start, Vec2(), [&area](Vec2 place) { area.setAnchoredPosition(place); });
    tab.slide.then([this, &tab] {
        SwitchCamera(!_active);
        tab.screen->OnSeen();
    });
    FadeOwnBackground(tab, introBackgroundFade, 0, 1);
    tab.screen->PreActiveEnter();
    area.object().setActive(true);
    tab.screen->OnEnter();
}

void HUDScreens::SlideOut(Tab& tab, int side) {
    Rectangle& area = *tab.screen->object().rectangle();
    tab.slide.stop();
    tab.slide = tween(*this, outro, area.anchoredPosition(), Vec2{area.wayOut() * float(side), 0},
                      [&area](Vec2 place) { area.setAnchoredPosition(place); });
    tab.slide.then([this, &tab] {
        tab.screen->object().setActive(false);
        if (!_active) CloseContent();
        tab.screen->OnExited();
    });
    FadeOwnBackground(tab, outroBackgroundFade, 1, 0);
}

void HUDScreens::FadeOwnBackground(Tab& tab, const Timing& timing, float from, float to) {
    const auto show = [&tab](float alpha) {
        for (const Ref<CanvasGroup>& group : tab.screen->UniqueBackgroundGroups) group->setAlpha(alpha);
    };
    show(from);
    tab.fade.stop();
    tab.fade = tween(*this, timing, from, to, show);
}

void HUDScreens::FadeBackground(const Timing& timing, float to) {
    backgroundGroup->object().setActive(true);
    _backgroundFade.stop();
    _backgroundFade =
        tween(*this, timing, backgroundGroup->alpha(), to, [this](float alpha) { backgroundGroup->setAlpha(alpha); });
}

// The camera counts how often it has been switched off, so calls to switch it off and on must be balanced.
void HUDScreens::SwitchCamera(bool isOn) {
    if (std::exchange(_hasSwitchedCameraOff, !isOn) == !isOn) return;
    if (isOn)
        _cameraController->ActivateCamera();
    else
        _cameraController->DeactivateCamera();
}

void HUDScreens::ScrollShopGroup(ShopGroups group, bool overTime) {
    auto* shop = shopScreen->object().get<IShopScreen>();
    if (shop) run(overTime ? shop->ScrollToGroupOverTime(group, ShopScrollSeconds, 0) : shop->ScrollToGroup(group));
}

Task<> HUDScreens::ScrollShopGroupOverTime(ShopGroups group, float seconds, float offset) {
    if (auto* shop = shopScreen->object().get<IShopScreen>())
        co_await shop->ScrollToGroupOverTime(group, seconds, offset);
}
