#include <utility>

#include "abilities/api/AbilitiesPanelIds.h"
#include "abilities/api/AbilityMessages.h"
#include "abilities/api/AbilityPopupMessages.h"
#include "abilities/displays/DisplaySettings.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/config/GlobalElementRegister.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/effects/animators/AnimatorPfxRestrictions.h"
#include "presentation/input/GameStateService.h"
#include "ui/api/IOverlayPanel.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanelService.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/rigs/PetWumbleRenderGroup.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Shows a Wumble as it uses an ability or breaks a magic obstacle. Closes automatically, or when the player taps it.
// The player can keep playing in the meantime. A new request replaces the current one. Each request's `OnComplete` is
// called once, even if the popup is closed early.
class AbilityActivationPopup : public UIPanel, public IOverlayPanel {
public:
    void OnShowPopup(const UIShowAbilityActivationPopupEvent& request);
    bool TakesBackKey() const override { return false; }

protected:
    Ref<SceneObject> _abilityInfoRoot;
    Ref<UILocLabelTextMesh> _abilityTitleDisplay;
    Ref<AddressableImage> _abilityIconDisplay, _backgroundImageDisplay;
    Ref<CharacterImage> _modelViewDisplay;
    Ref<TweenAnimator> _sequenceAnimator;
    float _postSequenceDelayDuration = 0;

private:
    const GlobalElementRegister& Elements() const { return object().scope().get<GlobalElementRegister>(); }
    void ShowWumble(const MetaWumbleData& wumble);
    void ShowAbility(ElementId abilityId);
    Task<> ShowActivationMomentAsync(CancelToken token);
    Task<> KeepEffectsOutOfTheWorld();

    Inject<ConfigService> _configService;
    Inject<GameStateService> _gameState;
    Task<> _display;
    Callback<> _onComplete;
};

void AbilityActivationPopup::OnShowPopup(const UIShowAbilityActivationPopupEvent& request) {
    const auto* wumble = Elements().TryGetElement<MetaWumbleData>(request.WumbleId);
    if (!wumble) {
        logError(
            "[AbilityActivationPopup] Failed to find the Meta Wumble with the ID '{}' for activation moment display",
            request.WumbleId.ToString());
        return request.OnComplete();
    }
    ShowWumble(*wumble);
    ShowAbility(request.AbilityId);
    const Callback<> replaced = std::exchange(_onComplete, request.OnComplete);
    publish(MagicWumbleAbilityActivationAudioTriggerEvent{wumble->RarityType});
    _display = ShowActivationMomentAsync(request.CancellationToken);
    replaced();
}

void AbilityActivationPopup::ShowWumble(const MetaWumbleData& wumble) {
    const auto& settings = _configService->GetDynamicConfigOrEmpty<PanelActivationSettings>();
    _modelViewDisplay->SetRigPrefab(wumble.WumblePedestalAddress);
    _modelViewDisplay->Show(wumble.CharacterVisualElement(), NameHash(settings.ActivationMomentAnimationTrigger));
    for (const BackgroundRarityMapping& background : settings.BackgroundRarities) {
        if (background.Rarity == wumble.RarityType)
            return _backgroundImageDisplay->SetSprite(background.BackgroundImageAddress);
    }
}

void AbilityActivationPopup::ShowAbility(ElementId abilityId) {
    const auto* ability = Elements().TryGetElement<BaseAbility>(abilityId);
    _abilityInfoRoot->setActive(ability);
    if (ability) {
        _abilityTitleDisplay->Set(ability->Title);
        _abilityIconDisplay->SetSprite(ability->Icon);
    } else if (abilityId.IsValid()) {
        logError("[AbilityActivationPopup] Failed to find an ability with the ID '{}' for display",
                 abilityId.ToString());
    }
}

// Closes the popup and answers the request even if an error occurs, because the game may not save before the answer.
Task<> AbilityActivationPopup::ShowActivationMomentAsync(CancelToken token) {
    const Task<> restricting = KeepEffectsOutOfTheWorld();
    try {
        PanelService().Show(PanelId());
        _sequenceAnimator->Play();
        const auto isCutShort = [&] {
            const bool isInLevel = _gameState->CurrentGameState() == GameStateTypes::MainGameplay;
            return token.cancelled() || !IsShown() || !isInLevel;  // the player may have opened another screen
        };
        co_await until([&] { return !_sequenceAnimator->IsAnimating() || isCutShort(); });
        WaitForSeconds delay(_postSequenceDelayDuration);
        if (!isCutShort()) co_await until([&] { return delay.over() || isCutShort(); });
    } catch (const std::exception& error) {
        logException(error, "AbilityActivationPopup");
    }
    UI_ClosePopup_Cancel();
    std::exchange(_onComplete, {})();
}

// While this task is alive, the popup's model plays no particle effects in the level.
Task<> AbilityActivationPopup::KeepEffectsOutOfTheWorld() {
    co_await until([this] { return _modelViewDisplay->Rig() && _modelViewDisplay->Rig()->GetAnimator(); });
    const DisposableRestriction restriction(*_modelViewDisplay->Rig()->GetAnimator());
    co_await until([] { return false; });
}
}  // namespace

CONTENT(AbilityActivationPopup, BASE(UIPanel), _abilityInfoRoot, _abilityTitleDisplay, _abilityIconDisplay,
        _modelViewDisplay, _backgroundImageDisplay, _sequenceAnimator, _postSequenceDelayDuration)
OPENED_BY(AbilityActivationPopup, POPUP_ABILITY_ACTIVATION, UIShowAbilityActivationPopupEvent)
