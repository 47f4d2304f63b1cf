#pragma once
#include "core/application/FromLevel.h"
#include "core/types/GridVector.h"
#include "ui/panels/UIPanel.h"

class CardInstance;
class CardService;
class CardUI;
class CardUpgradeDetailsUI;
class ConfigService;
class IIncomeGeneratorInfoProvider;
class IncomeGeneratorInstance;
class UILocLabelTextMesh;
struct UIShowFactoryAutomatePopupEvent;

// Automates a building at once when its card is good enough. Only otherwise it is shown: then it says what is missing,
// and lets the player upgrade the card.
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
    FromLevel<IIncomeGeneratorInfoProvider> _generators;
    FromLevel<CardService> _cardService;
    GridVector _idPos;
    Ref<CardInstance> _requiredCard;
    int _requiredLevel = 0;
};
