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

// Owns the four screens behind the tabs, and slides each in from the side on which its tab lies. While one is up, the
// level's buttons are hidden, its camera is off and it takes no touches.
class HUDScreens : public Component {
public:
    PanelID ActivePanel() const { return _active ? _active->id : TollmarkPanelIds::HUD; }
    bool IsSliding() const;

    void InitScreens();  // once, when they are awake
    void ShowHUDScreens(PanelID id);
    void HideHUDScreens();  // back to the level
    void ResetToHUD();      // the same at once
    void OnStartLevel();

    void ScrollShopGroup(ShopGroups group, bool overTime);
    Task<> ScrollShopGroupOverTime(ShopGroups group, float seconds, float offset);

protected:
    void Awake() override;

    Ref<CanvasGroup> mainHudUI, contentGroup, backgroundGroup;
    Ref<HUDTabScreen> shopScreen, cardCollectionScreen, metaWumbleCollectionScreen, lteScreen;
    Ref<AddressableImage> _background;
    Ref<Panorama> _backgroundGradient;  // the land
    Ref<Image> _forgroundGradient, _backgroundCoverGradient;
    Timing intro, outro, introBackgroundFade, outroBackgroundFade;

private:
    struct Tab {
        PanelID id;
        Ref<HUDTabScreen> screen;
        int place;  // from the middle tab, which has no screen; the left ones are negative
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
