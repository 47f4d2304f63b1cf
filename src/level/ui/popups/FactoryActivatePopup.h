#pragma once
#include "level/ui/popups/BaseActivatePopup.h"

class AddressableImage;
class ChestContentsPreviewUI;
class IIncomeBoostsService;
class IIncomeGeneratorInfoProvider;
class IncomeGeneratorInstance;
class UILocLabelTextMesh;

// Activates a building that has been dug free, also meanwhile, and pays a chest with the card that automates it.
class FactoryActivatePopup : public RewardingActivatePopup {
public:
    void OnShowPopup(const UIShowFactoryActivatePopupEvent& message);

protected:
    void OnInit() override;
    ActivationObjectTypes ActivationObjectType() const override { return ActivationObjectTypes::Factory; }
    Task<> GiveActivationReward(SaveLock lock, RewardResultsList) override;

    Ref<UILocLabelTextMesh> _factoryNameTxt;
    Ref<AddressableImage> _factoryImage;
    Ref<ChestContentsPreviewUI> _chestContentsPreviewUI;
    Ref<SceneObject> activatePopup, activateMessage;

private:
    void LetActivate(bool isFree);
    IncomeGeneratorInstance* FactoryAt(GridVector cell) const;

    FromLevel<IIncomeGeneratorInfoProvider> _factories;
    FromLevel<IIncomeBoostsService> _incomeBoosts;
};
