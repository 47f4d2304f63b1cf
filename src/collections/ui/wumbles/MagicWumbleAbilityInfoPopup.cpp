#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "engine/animation/animator.h"
#include "engine/animation/clip_event.h"
#include "engine/base/scope.h"
#include "engine/scene/prefab.h"
#include "engine/world/showcase.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/rigs/PetWumbleRewardRenderTextureController.h"

// A small scene that demonstrates an ability in a loop (views/wumbles/AbilityPreview). The events of its animation clip
// trigger the Wumble's animations.
class AbilityPreview : public Component, public ClipListener {
public:
    void OnClipEvent(Animator&, const ClipEvent& event, float) override { _wumble->setTrigger(NameHash(event.name)); }

protected:
    Ref<Animator> _wumble;
};
CONTENT(AbilityPreview, "wumble", _wumble)

// Describes an ability, and shows its preview scene if there is one.
class MagicWumbleAbilityInfoPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowAbilityInfoPopupEvent& request) {
        abilityInfoTitle->Set(request.Title);
        abilityInfoDescription->Set(request.Description);
        abilityValueMeaning->Set({request.ValueMeaning, {request.Value}});
        abilityValueMeaning->object().setActive(bool(request.ValueMeaning));
        StartPreview(request.UrlAddress);
        ShowPopup();
    }

protected:
    void OnHidden() override {
        if (_preview) _preview->destroy();
    }

    Ref<SceneObject> videoUIGroup;
    Ref<ShowcaseImage> videoPlayer;
    Ref<UILocLabelTextMesh> abilityInfoTitle, abilityInfoDescription, abilityValueMeaning;

private:
    void StartPreview(const std::string& address) {
        if (_preview) _preview->destroy();
        std::string problem;
        if (!address.empty() && !ContentFiles::find(address, ".json", problem).empty())
            _preview = &spawn(address, object().scope(),
                              &object().scope().get<PetWumbleRewardRenderTextureController>().object());
        Showcase* showcase = _preview ? _preview->get<Showcase>() : nullptr;
        videoPlayer->setShowcase(showcase);
        videoUIGroup->setActive(showcase);
    }

    Ref<SceneObject> _preview;
};
CONTENT(MagicWumbleAbilityInfoPopup, BASE(UIPanel_Popup), videoUIGroup, videoPlayer, abilityInfoTitle,
        abilityInfoDescription, abilityValueMeaning)
OPENED_BY(MagicWumbleAbilityInfoPopup, MAGICWUMBLES_ABILITYINFOPOPUP, UIShowAbilityInfoPopupEvent)
