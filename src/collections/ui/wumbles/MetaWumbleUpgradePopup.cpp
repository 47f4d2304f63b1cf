#include <algorithm>
#include <utility>

#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/ui/wumbles/AbilityViews.h"
#include "collections/ui/wumbles/WumbleLooks.h"
#include "collections/ui/wumbles/WumbleStage.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/config/ValueDefinition.h"
#include "engine/animation/animator.h"
#include "engine/animation/clip_event.h"
#include "engine/canvas/label.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Celebrates a Wumble's new level. First shows the old stats and a treat that breaks open after several hits. Then the
// new stats appear. Events in the treat's animation clips trigger OnJubbleHit and UpdateWumbleValues.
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
    Ref<SceneObject> continueGroup;  // hidden until the new stats are shown
    Color valueChangeTempColor;
    WumbleStage::Spin hitSpin{360, 0.3, 1}, openSpin{1440, 1, 3, Ease::Linear, 1.1f};

private:
    void UpdateWumbleData(int holderLevel, bool isUpgraded);
    void OnJubbleHit();
    void UpdateWumbleValues();

    Inject<ConfigService> _configService;
    InjectFromLevel<MetaWumbleService> _wumbles;
    Ref<MetaWumbleInstance> _wumble;
    Callback<> _onFinished;
    std::vector<std::string> _treatPictures;
    size_t _hitCount = 0;
    TextColorPulse _levelPulse;
};
}  // namespace

CONTENT(MetaWumbleUpgradePopup, BASE(UIPanel_Popup), stage, abilityParent, wumbleDisplayNameText, wumbleLevelText,
        wumbleLevelTweenAnimator, animator, jubbleImage, currencyAppearSprite, shardAppearSprite, continueGroup,
        valueChangeTempColor, hitSpin, openSpin)
OPENED_BY(MetaWumbleUpgradePopup, MAGICWUMBLES_UPGRADE, UIShowMetaWumbleUpgradePopupEvent)

void MetaWumbleUpgradePopup::OnShowPopup(const UIShowMetaWumbleUpgradePopupEvent& request) {
    MetaWumbleInstance* wumble = _wumbles ? _wumbles->GetWumbleInstance(request.WumbleID) : nullptr;
    if (!wumble) return;
    _wumble = wumble;
    _onFinished = request.OnFinished;
    const MetaWumbleData& data = wumble->Data;
    const MetaWumbleRarityGroup& rarity = RarityLookOf(data, *_configService);
    const UICurrency& currency =
        _configService->NeedDynamicConfig<UICurrencySettings>().GetCurrency(data.CurrencyToUpgrade);
    currencyAppearSprite->settings.sprite =
        data.CurrencyValuesDefinitions ? currency.CurrencySpriteId : rarity.IconSpriteIdNoOutline;
    shardAppearSprite->settings.sprite = rarity.IconSpriteIdNoOutline;

    wumbleDisplayNameText->Set(data.DisplayName);
    _levelPulse.Finish();
    wumbleLevelText->TextMesh().setColor({});
    UpdateWumbleData(wumble->Level() - 1, false);
    continueGroup->setActive(false);

    _treatPictures.clear();
    for (const UpgradeJubbleImages& each : rarity.AllUpgradeJubbleImages)
        _treatPictures.push_back(each.UpgradeJubbleImage);
    _hitCount = 0;
    if (!_treatPictures.empty()) jubbleImage->SetSprite(_treatPictures.front());
    stage->Show(data, "RewardClaim");
    ShowPopup();
}

void MetaWumbleUpgradePopup::OnShowCalled() {
    animator->play("Jubble Appear");
    currencyAppearSprite->play();
    shardAppearSprite->play();
}

void MetaWumbleUpgradePopup::UpdateWumbleData(int holderLevel, bool isUpgraded) {
    wumbleLevelText->Set(LevelText(holderLevel + 1));
    abilityParent->Fill(_wumble->Data.Abilities, [&](MagicWumbleAbilityUI& row, const UnlockableAbility& ability) {
        row.SetupAbility(ability, holderLevel + 1, *_wumble);
        row.SetupValue(std::max(holderLevel, ability.UnlockLevel), holderLevel,
                       isUpgraded && holderLevel >= ability.UnlockLevel);
        row.SetTapCallback(isUpgraded);
        if (isUpgraded) row.OnUpgraded();
    });
}

void MetaWumbleUpgradePopup::OnClipEvent(Animator&, const ClipEvent& event, float) {
    if (!_wumble) return;
    if (event.name == "OnJubbleHit") OnJubbleHit();
    if (event.name == "UpdateWumbleValues") UpdateWumbleValues();
}

void MetaWumbleUpgradePopup::OnJubbleHit() {
    wumbleLevelTweenAnimator->Play();
    _levelPulse.Play(*this, *wumbleLevelText, valueChangeTempColor);
    for (int i = 0; i < abilityParent->Count(); ++i) abilityParent->At<MagicWumbleAbilityUI>(i).OnHit();
    using enum ImpactFeedbackStyle;
    HapticsService::PlayHaptic(_hitCount < 2 ? Light : _hitCount < 4 ? Medium : Heavy);

    const bool opens = ++_hitCount >= _treatPictures.size();
    if (!opens) jubbleImage->SetSprite(_treatPictures[_hitCount]);
    animator->play(opens ? "Jubble Open" : "Jubble Hit");
    stage->PlaySpinSequence(opens ? openSpin : hitSpin);
}

void MetaWumbleUpgradePopup::UpdateWumbleValues() {
    UpdateWumbleData(_wumble->Level(), true);
    stage->Cheer();
    _levelPulse.Finish();
    wumbleLevelText->TextMesh().setColor(valueChangeTempColor);
    wumbleLevelTweenAnimator->Play();
    continueGroup->setActive(true);
}

void MetaWumbleUpgradePopup::OnHideCalled() {
    _wumble = nullptr;
    std::exchange(_onFinished, {})();
}
