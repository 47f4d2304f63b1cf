#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/scene/scene.h"
#include "rewards/refills/EventSalesDeadline.h"

class ActiveCampaign;
class Button;
class CardInstance;
class ConfigService;
class SystemUnlockingService;
class UILocLabelTextMesh;

// Returns a card's value as display text, such as "x4" or "+20%".
std::string CardValueText(const CardInstance& card, double value);

// Shows the effect and cost of a card's next level, with the upgrade button (widget rewards/CardUpgradeDetails). For a
// card that the player does not own, shows how to get it.
class CardUpgradeDetailsUI : public Component {
public:
    void SetCardData(CardInstance& card, const std::string& source, const std::string& configOverride = "",
                     bool hideUpgradeOption = false);
    void UpdateUI();
    void UI_UpgradeCard();  // upgrades the card; if copies or currency are missing, offers them for gems first
    void ShowShopPanel();
    Callback<> OnUpgraded;

protected:
    void Awake() override;

    Ref<UILocLabelTextMesh> incomeModifierText, upgradeRequirementText, statUpgradedText, visitStoreText, lockedText;
    Ref<Button> visitStoreButton, upgradeButton;
    Ref<SceneObject> upgradableGroup, notOwnedGroup, lockedGroup, maxLevelGroup;
    Color upgradedValueColor;

private:
    void ShowValues(bool withNext);
    void ShowRequirements();
    void ShowHowToGetIt();
    void Upgrade();

    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    EventSalesDeadline _salesDeadline;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    Ref<CardInstance> _card;
    std::string _source, _configOverride;
    bool _hideUpgradeState = false;
};
