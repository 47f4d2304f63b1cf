#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/text/TypeLocIds.h"
#include "engine/scene/prefab.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/cards/CardUpgradeDetailsUI.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/settings/UICurrencySettings.h"

namespace {
// Automates a building immediately if its card has the required level. Otherwise the popup opens, shows what is missing
// and offers to upgrade the card.
class FactoryAutomatePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowFactoryAutomatePopupEvent& message);
    void Btn_Automate();

protected:
    void OnHideCalled() override;

    Ref<CardUI> cardUI;
    Ref<CardUpgradeDetailsUI> cardUpgradeDetailsUI;
    Ref<UILocLabelTextMesh> automateTitleText, automateLevelRequirementText, automateRarityRequirementText,
        automateMessageText;
    Ref<SceneObject> automateRarityRequirementTick, automateLevelRequirementTick, automateButton;

private:
    bool CanAutomate() const;
    void Automate();
    void SetGeneratorData(const IncomeGeneratorInstance& generator);
    void CheckRequirementsMet();

    Inject<ConfigService> _configService;
    InjectFromLevel<IIncomeGeneratorInfoProvider> _generators;
    InjectFromLevel<CardService> _cardService;
    GridVector _idPos;
    Ref<CardInstance> _requiredCard;
    int _requiredLevel = 0;
};
}  // namespace

CONTENT(FactoryAutomatePopup, BASE(UIPanel_Popup), cardUI, cardUpgradeDetailsUI, automateTitleText,
        automateLevelRequirementText, automateRarityRequirementText, automateMessageText, automateRarityRequirementTick,
        automateLevelRequirementTick, automateButton, ACTION(Btn_Automate))
OPENED_BY(FactoryAutomatePopup, POPUP_FACTORY_AUTOMATE, UIShowFactoryAutomatePopupEvent)

void FactoryAutomatePopup::OnShowPopup(const UIShowFactoryAutomatePopupEvent& message) {
    const IncomeGeneratorInstance* generator = _generators ? _generators->TryGetInstanceWithID(message.IdPos) : nullptr;
    if (!generator) return;
    _idPos = message.IdPos;
    _requiredCard = generator->Cards.GetAutomationCard();
    _requiredLevel = generator->LevelData().RequiredCardLevel;
    if (CanAutomate()) return Automate();
    SetGeneratorData(*generator);
    ShowPopup();
}

bool FactoryAutomatePopup::CanAutomate() const {
    return _requiredCard && _requiredCard->OwnsCard() && _requiredCard->CardLevel() >= _requiredLevel;
}

void FactoryAutomatePopup::SetGeneratorData(const IncomeGeneratorInstance& generator) {
    const UICurrency& gold = _configService->NeedDynamicConfig<UICurrencySettings>().GetCurrency(CurrencyTypes::Gold);
    automateMessageText->Set({LocID("Automate_Message"), {gold.CurrencyDisplayName}});
    automateTitleText->Set({LocID("Automate_Title"), {generator.Settings.BuildingName}});
    automateLevelRequirementText->Set({LocID("Automate_Level"), {std::to_string(_requiredLevel)}});
    automateRarityRequirementText->Set(CardRarityLocIds(generator.LevelData().RequiredCardRarity));
    if (!_requiredCard) return;
    CheckRequirementsMet();
    cardUpgradeDetailsUI->SetCardData(*_requiredCard, "FactoryAutomation");
    cardUpgradeDetailsUI->OnUpgraded = callback(&FactoryAutomatePopup::CheckRequirementsMet);
}

void FactoryAutomatePopup::CheckRequirementsMet() {
    if (!_requiredCard) return;
    cardUI->SetCardData(*_requiredCard);
    automateRarityRequirementTick->setActive(_requiredCard->OwnsCard());
    automateLevelRequirementTick->setActive(CanAutomate());
    cardUpgradeDetailsUI->object().setActive(!CanAutomate());
    automateButton->setActive(CanAutomate());
}

void FactoryAutomatePopup::Btn_Automate() {
    Automate();
    UI_ClosePopup_Cancel();
}

void FactoryAutomatePopup::Automate() {
    if (_requiredCard) _requiredCard->CardSeen();
    _cardService->RefreshLastSeenNewCards();
    publish(CardsUpdatedEvent());
    publish(AutomateFactoryFromUIEvent{_idPos});
}

void FactoryAutomatePopup::OnHideCalled() { cardUpgradeDetailsUI->OnUpgraded = {}; }
