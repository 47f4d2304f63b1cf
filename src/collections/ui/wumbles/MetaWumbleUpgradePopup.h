#pragma once
#include "collections/ui/wumbles/AbilityViews.h"
#include "collections/ui/wumbles/WumbleStage.h"
#include "core/application/FromLevel.h"
#include "engine/animation/clip_event.h"
#include "ui/panels/UIPanel.h"

class MetaWumbleService;
class TweenAnimator;
struct UIShowMetaWumbleUpgradePopupEvent;

// Celebrates a Wumble's new level. It opens on the old values; a treat is knocked until it has run through its
// pictures, and opens on the new ones. The treat's clips call OnJubbleHit and UpdateWumbleValues.
class MetaWumbleUpgradePopup : public UIPanel_Popup, public ClipListener {
public:
    void OnShowPopup(const UIShowMetaWumbleUpgradePopupEvent& request);
    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    void OnShowCalled() override;
    void OnHideCalled() override;
    void OnHidden() override { stage->Clear(); }

    Ref<WumbleStage> stage;
    Ref<PooledItems> abilityParent;
    Ref<UILocLabelTextMesh> wumbleDisplayNameText, wumbleLevelText;
    Ref<TweenAnimator> wumbleLevelTweenAnimator;
    Ref<Animator> animator;
    Ref<AddressableImage> jubbleImage;
    Ref<ParticleSystem> currencyAppearSprite, shardAppearSprite;
    Ref<SceneObject> continueGroup;  // from when the new values are seen
    Color valueChangeTempColor;
    WumbleStage::Spin hitSpin{360, 0.3, 1}, openSpin{1440, 1, 3, Ease::Linear, 1.1f};

private:
    void UpdateWumbleData(int holderLevel, bool isUpgraded);
    void OnJubbleHit();
    void UpdateWumbleValues();

    Inject<ConfigService> _configService;
    FromLevel<MetaWumbleService> _wumbles;
    Ref<MetaWumbleInstance> _wumble;
    Callback<> _onFinished;
    std::vector<std::string> _treatPictures;
    size_t _hitCount = 0;
    TextPulse _levelPulse;
};
