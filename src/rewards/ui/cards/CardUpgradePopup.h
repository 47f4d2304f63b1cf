#pragma once
#include "core/application/FromLevel.h"
#include "engine/animation/tween.h"
#include "presentation/camera/WorldCover.h"
#include "ui/panels/UIPanel.h"

class AddressableImage;
class CanvasGroup;
class CardInstance;
class CardService;
class CardUI;
class ConfigService;
class IPetOutfitReveal;
class IPetOutfits;
class Image;
class ParticleSystem;
class RarityMarker;
class TweenAnimator;
class UILocLabelTextMesh;
struct UIShowCardUpgradePopupEvent;

// Upgrades a card, reports that, and shows its old level and value turn into the new ones. A tap cuts it short, unless
// the upgrade has unlocked an outfit, which is presented next. What the card service refuses is not shown.
class CardUpgradePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowCardUpgradePopupEvent& request);
    void TapToSkip() { _wasTapped = true; }

protected:
    void OnShown() override;
    void OnHideCalled() override;

    Ref<CardUI> cardUI;
    Ref<RarityMarker> rarityMarker;
    Ref<UILocLabelTextMesh> cardDisplayText, cardLevelText, cardValueText;
    Ref<CanvasGroup> tapToCloseCanvasGroup;
    Ref<TweenAnimator> bonusValueTweenAnimator, cardUITweenAnimator;
    Ref<ParticleSystem> newValueParticle;
    Ref<AddressableImage> backgroundImage;
    Ref<Image> backgroundGradientImage;
    Ref<Rectangle> cardGroup, outfitGroup;
    Color newValueColor;
    double delayUpdateCardData = 0.4;

private:
    void ResetPages();
    void SetGeneratorData(Color valueColor);
    void ShowNewValues();
    Task<> StartUpgradeSequence();
    Task<> ShowUpgrade();
    Task<bool> IsSkippedWithin(double length);
    Task<> WaitForTap();
    Task<> ShowOutfit(IPetOutfitReveal* reveal);
    bool HasOutfit() const;

    Inject<ConfigService> _configService;
    Inject<CameraController> _cameraController;
    FromLevel<CardService> _cardService;
    FromLevel<IPetOutfits> _outfits;
    Ref<CardInstance> _card;
    Callback<> _onFinished;
    WorldCover _worldCover;
    Task<> _sequence;
    Motion _motion;
    bool _wasTapped = false;
};
