#include "collections/ui/wumbles/MetaWumbleUpgradeButtonUI.h"

#include <cctype>

#include "analytics/api/UpgradedItemAnalyticEvent.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/ui/wumbles/WumbleLooks.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "core/config/ConfigService.h"
#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "engine/canvas/button.h"
#include "localisation/LocManager.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/ShortfallMessages.h"
#include "shop/api/NotEnoughMessages.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UISettings.h"

CONTENT(MetaWumbleUpgradeButtonUI, upgradeRequirementText, upgradeButton, ACTION(UI_UpgradeCard))

static void ReportWumbleUpgrade(const MetaWumbleInstance& wumble, int startLevel) {
    const MetaWumbleData& data = wumble.Data;
    const int level = wumble.WumbleLevel();
    const std::string currency = LowerCaseName(data.CurrencyToUpgrade);
    publish(UpgradedItemAnalyticEvent{
        .ObjectID = data.name(),
        .ObjectType = "magicWumble",
        .ObjectName = LocManager::GetTextViaLocHashID(data.DisplayName, LocLanguages::English),
        .ObjectRarity = std::string(enumName(data.RarityType)),
        .UpgCost = {{"shards", wumble.GetTotalUpgradeCostMetaWumbles(startLevel, level)},
                    {currency, wumble.GetTotalUpgradeCostCurrency(startLevel, level)}},
        .UpgStartLv = startLevel,
        .UpgEndLv = level});
}

void MetaWumbleUpgradeButtonUI::Awake() {
    on([this](const MissingResourcesPurchasedEvent& bought) {
        if (bought.Asker == this && running() && _wumble) UpdateMetaWumble();
    });
}

void MetaWumbleUpgradeButtonUI::Init(MetaWumbleInstance& wumble, std::string purchaseSource) {
    _wumble = &wumble;
    _purchaseSource = std::move(purchaseSource);
}

void MetaWumbleUpgradeButtonUI::Reset() {
    _wumble = nullptr;
    OnUpgraded = {};
}

void MetaWumbleUpgradeButtonUI::SetupUpgradeCosts() {
    if (!_wumble) return;
    const MetaWumbleData& data = _wumble->Data;
    const bool hasCopies = _wumble->HasEnoughMetaWumblesToUpgrade();
    upgradeButton->setInteractable(_wumble->CanUpgrade() || (data.CanResourceBridge && !_salesDeadline.HasPassed() &&
                                                             (data.CanResourceBridgeMetaWumbles || hasCopies)));

    const auto& looks = _configService->GetGlobalConfig<UISettings>();
    std::string costs;
    const auto add = [&](const std::string& icon, const std::string& amount, bool isEnough) {
        costs += (costs.empty() ? "" : " ") + looks.CostText(icon, amount, isEnough);
    };
    if (const int copies = _wumble->GetNextUpgradeCostMetaWumble(); copies > 0) {
        add(RarityLookOf(data, *_configService).RarityTextAtlasName,
            ToNormalSeparatorString(_wumble->Amount()) + "/" + ToNormalSeparatorString(copies), hasCopies);
    }
    if (const int price = _wumble->GetNextUpgradeCostCurrency(); price > 0) {
        add(_configService->NeedDynamicConfig<UICurrencySettings>()
                .GetCurrency(data.CurrencyToUpgrade)
                .CurrencyTextAtlasName,
            ToNormalSeparatorString(price), _wumble->HasEnoughCurrencyToUpgrade());
    }
    upgradeRequirementText->SetTextDirectly(costs);
}

void MetaWumbleUpgradeButtonUI::UI_UpgradeCard() {
    if (!_wumble) return;
    if (_wumble->HasEnoughMetaWumblesToUpgrade() && _wumble->HasEnoughCurrencyToUpgrade()) return UpdateMetaWumble();
    publish(UIShowNotEnoughResourcesPopupEvent{
        .Asker = this,
        .MissingMetaWumbleCount = MetaWumbleCopies{_wumble->Id(), _wumble->GetMissingMetaWumblesToUpgrade()},
        .MissingCurrencyCount = _wumble->GetMissingCurrencyToUpgrade(),
        .MissingCurrency = _wumble->Data.CurrencyToUpgrade,
        .PurchaseSource = _purchaseSource});
}

void MetaWumbleUpgradeButtonUI::UpdateMetaWumble() {
    const Ref<MetaWumbleInstance> wumble = _wumble;
    const int startLevel = wumble->WumbleLevel();
    publish(UpgradeMetaWumbleEvent{.MetaWumbleID = wumble->Id()});
    if (wumble->WumbleLevel() == startLevel) return;
    ReportWumbleUpgrade(*wumble, startLevel);
    publish(UIShowMetaWumbleUpgradePopupEvent{wumble->Id(), OnUpgradeFinished});
    OnUpgraded();
}
