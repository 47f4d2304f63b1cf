#pragma once
#include "core/types/OfferTypes.h"
#include "engine/animation/tween.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "hud/api/HudPanelIds.h"
#include "presentation/api/InputBlocks.h"

class AddressableImage;
class CameraController;
class CanvasGroup;
class ConfigService;
class HUDTabScreen;
class Image;
class Panorama;

// Shows the four screens behind the HUD's tabs, and slides them in and out. While a screen covers the level, the level
// takes no touches, its HUD elements are hidden and its camera is off.
class HUDScreens : public Component {
public:
    PanelID ActivePanel() const { return _active ? _active->id : TollmarkPanelIds::HUD; }
    bool IsSliding() const;

    void InitScreens();  // Call this once, when the screens are awake.
    void ShowHUDScreens(PanelID id);
    void HideHUDScreens();  // Slides back to the level.
    void ResetToHUD();      // Returns to the level without animation.
    void OnStartLevel();

    void ScrollShopGroup(ShopGroups group, bool overTime);
    Task<> ScrollShopGroupOverTime(ShopGroups group, float seconds, float offset);

protected:
    void Awake() override;

    Ref<CanvasGroup> mainHudUI, contentGroup, backgroundGroup;
    Ref<HUDTabScreen> shopScreen, cardCollectionScreen, metaWumbleCollectionScreen, lteScreen;
    Ref<AddressableImage> _background;
    Ref<Panorama> _backgroundGradient;  // a landscape behind the screens
    Ref<Image> _forgroundGradient, _backgroundCoverGradient;
    Timing intro, outro, introBackgroundFade, outroBackgroundFade;

private:
    struct Tab {
        PanelID id;
        Ref<HUDTabScreen> screen;
        int place;  // the tab's offset from the level tab in the middle; negative to the left
        Motion slide, fade;
    };
    void LoadBackground();
    Task<> PrepareScreens();
    void SlideIn(Tab& tab, int side);
    void SlideOut(Tab& tab, int side);
    void FadeOwnBackground(Tab& tab, const Timing& timing, float from, float to);
    void FadeBackground(const Timing& timing, float to);
    void SwitchCamera(bool isOn);
    void CloseContent();

    std::vector<Tab> _tabs;
    Tab* _active = nullptr;
    Motion _backgroundFade;
    InputBlockerHolder _touchBlock;
    bool _hasSwitchedCameraOff = false;
    Inject<CameraController> _cameraController;
    Inject<ConfigService> _configService;
};
