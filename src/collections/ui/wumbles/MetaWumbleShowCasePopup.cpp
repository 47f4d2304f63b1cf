#include "collections/api/CollectionsPanelIds.h"
#include "collections/ui/wumbles/AbilityViews.h"
#include "collections/ui/wumbles/WumbleLooks.h"
#include "collections/ui/wumbles/WumbleStage.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/text/TypeLocIds.h"
#include "engine/scene/prefab.h"
#include "events/api/ILTEService.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/widgets/AddressableImage.h"

// Promotes an event by showing the Wumble that can be won there, if the player does not have it yet. A button enters
// the event.
class MetaWumbleShowCasePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowMagicWumbleShowCasePopupEvent& request) {
        const MetaWumbleInstance* wumble = _wumbles ? _wumbles->GetWumbleInstance(request.WumbleID) : nullptr;
        const LTESettings* event = _configService->GetDynamicConfig<LTESettings>(request.LTEID);
        if (!wumble || wumble->IsOwned() || !_lteService) return;
        wumbleDisplayNameTitle->Set(wumble->Data.DisplayName);
        rarityNameTitle->Set({LocID("Wumble_Rarity_xfwfida"), {MetaWumbleRarityLocIds(wumble->Data.RarityType)}});
        MagicWumbleMiniAbilityUI::ShowAll(*abilities, *wumble);
        std::optional<int> flag;
        if (event) flag = wumble->FlagThatWakes(*event, _lteService->GetFlagAlreadyCollected());
        unlockTitle->Set(event ? EventHintOf(flag, *event) : wumble->Data.Description);
        ShowFlag(flag, request.LTEID);
        stage->Show(wumble->Data, "RewardClaim");
        _onSeen = request.OnSeen;
        ShowPopup();
    }

    void GoToLTE() {
        UI_ClosePopup_Cancel();
        publish(EnterLTERequest());
    }

protected:
    void OnSeen() override { _onSeen(); }
    void OnHidden() override { stage->Clear(); }

    Ref<WumbleStage> stage;
    Ref<UILocLabelTextMesh> wumbleDisplayNameTitle, rarityNameTitle, unlockTitle, flagAmountText;
    Ref<PooledItems> abilities;
    Ref<SceneObject> flagGroup;
    Ref<AddressableImage> flagAmountImage;

private:
    void ShowFlag(std::optional<int> flag, const std::string& eventId) {
        flagGroup->setActive(flag.has_value());
        if (!flag) return;
        const auto& currencies = _configService->GetDynamicConfigOrEmpty<UICurrencySettings>(eventId);
        flagAmountImage->SetSprite(currencies.GetCurrency(CurrencyTypes::Flag).CurrencySpriteId);
        flagAmountText->SetTextDirectly(std::to_string(*flag));
    }

    Callback<> _onSeen;
    Inject<ConfigService> _configService;
    InjectFromLevel<MetaWumbleService> _wumbles;
    InjectFromLevel<ILTEService> _lteService;
};
CONTENT(MetaWumbleShowCasePopup, BASE(UIPanel_Popup), stage, wumbleDisplayNameTitle, rarityNameTitle, unlockTitle,
        flagAmountText, abilities, flagGroup, flagAmountImage, ACTION(GoToLTE))
OPENED_BY(MetaWumbleShowCasePopup, MAGICWUMBLES_SHOWCASEPOPUP, UIShowMagicWumbleShowCasePopupEvent)
