#include "ads/api/IIncomeBoostsService.h"
#include "core/save/CampaignProgress.h"
#include "engine/scene/prefab.h"
#include "level/api/ActivatableSettings.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/ObstacleMessages.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/ui/popups/BaseActivatePopup.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/ui/chests/ChestContentsPreviewUI.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Activates a building and grants a chest, which usually contains the building's automation card if the player does not
// own it yet. The obstacle on the building must be broken first, which can also happen while the popup is open.
class FactoryActivatePopup : public RewardingActivatePopup {
public:
    void OnShowPopup(const UIShowFactoryActivatePopupEvent& message);

protected:
    void OnInit() override;
    ActivationObjectTypes ActivationObjectType() const override { return ActivationObjectTypes::Factory; }
    bool IsActivated() const override;
    Task<> GiveActivationReward(SaveLock lock, RewardResultsList) override;

    Ref<UILocLabelTextMesh> _factoryNameTxt;
    Ref<AddressableImage> _factoryImage;
    Ref<ChestContentsPreviewUI> _chestContentsPreviewUI;
    Ref<SceneObject> activatePopup, activateMessage;

private:
    void LetActivate(bool isFree);
    IncomeGeneratorInstance* FactoryAt(GridVector cell) const;

    InjectFromLevel<IIncomeGeneratorInfoProvider> _factories;
    InjectFromLevel<IIncomeBoostsService> _incomeBoosts;
};
}  // namespace

CONTENT(FactoryActivatePopup, BASE(RewardingActivatePopup), _factoryNameTxt, _factoryImage, _chestContentsPreviewUI,
        activatePopup, activateMessage)
OPENED_BY(FactoryActivatePopup, POPUP_FACTORY_ACTIVATE, UIShowFactoryActivatePopupEvent)

IncomeGeneratorInstance* FactoryActivatePopup::FactoryAt(GridVector cell) const {
    return _factories ? _factories->TryGetInstanceWithID(cell) : nullptr;
}

void FactoryActivatePopup::OnInit() {
    on([this](const ObstacleCompleteEvent& broken) {
        if (broken.idPos == idPos) LetActivate(true);
    });
}

void FactoryActivatePopup::LetActivate(bool isFree) {
    activatePopup->setActive(isFree);
    activateMessage->setActive(!isFree);
}

void FactoryActivatePopup::OnShowPopup(const UIShowFactoryActivatePopupEvent& message) {
    if (const IncomeGeneratorInstance* factory = FactoryAt(message.IdPos)) {
        LetActivate(factory->ReadyForActivation());
        _factoryNameTxt->Set(factory->Settings.BuildingName);
        _factoryImage->SetSprite(factory->Cards.AutomationCardData().CardIconAddress);
        ChestParameters chest = Payout().ChestOf(*factory);
        chest.ProgressionLevel = _campaignProgress->CurrentRewardProgressionIncrementedLevel();
        _chestContentsPreviewUI->ShowChestContentsForCurrentStage(chest);
    }
    ShowFor(message.IdPos);
}

bool FactoryActivatePopup::IsActivated() const {
    const IncomeGeneratorInstance* factory = FactoryAt(idPos);
    return factory && factory->IsActivated();
}

Task<> FactoryActivatePopup::GiveActivationReward(SaveLock lock, RewardResultsList) {
    const GridVector cell = idPos;
    const Ref<IncomeGeneratorInstance> factory = FactoryAt(cell);
    if (!factory || !_chestFactory) co_return;
    factory->GetStateData()->AbilitiesWait = true;
    RewardResultsList results;
    Payout().GrantFor(*factory, results);
    co_await ShowRewards(std::move(results));

    if (factory && _incomeBoosts && _incomeBoosts->IsBoostActive(IncomeBoostTypes::WatchAd_FactoryIncomeBoost))
        publish(BoosterAllowEffectsEvent{factory->IdPos()});
    // Each ability that is triggered here holds its own save lock until it has taken effect.
    if (factory) factory->LetAbilitiesRespond();
    UnlockAndSave(lock, "ActivateFactory", cell);
}
