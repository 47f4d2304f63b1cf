#pragma once
#include "core/application/FromLevel.h"
#include "localisation/LocStruct.h"
#include "rewards/api/ChestPopupMessages.h"
#include "ui/panels/UIPanel.h"

class CardService;
class ChestFactory;
class ConfigService;
class IMetaWumbleInfo;
class PooledItems;
class ScrollView;
class UILocLabelTextMesh;
enum class CardRarityTypes;

// One thing that a chest can give, with its chance or its amount (widget rewards/OddsRow).
class ChestProbabilityItem : public Component {
public:
    Ref<UILocLabelTextMesh> ItemNameText, ItemProbabilityText;
};

// The currencies of a chest, or what it has of one rarity (widget rewards/OddsGroup).
class ChestProbabilityType : public Component {
public:
    void ShowCurrencies();
    // All of these names have the same chance, and so many different ones are drawn.
    void ShowRarity(LocStruct heading, LocID kind, const std::vector<LocStruct>& names, size_t different);
    void ShowChance(float chance);  // that there is one of them at all, in place of how many kinds
    void AddRow(LocStruct name, std::string_view value);

protected:
    Ref<UILocLabelTextMesh> TypeGroupNameText, AmountToGetText, RewardTypeText;
    Ref<SceneObject> notes;  // around the last two
    Ref<PooledItems> rows;
};

// The odds of a chest. How many it gives of a rarity comes from a trial roll, and so may differ at each opening.
class AllChestProbabilityPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowAllChestProbabilitiesPopupEvent& chest);

protected:
    Ref<PooledItems> groups;
    Ref<ScrollView> scrollView;

private:
    struct Trial;
    void AddCurrencies(const Trial& trial);
    void AddCards(const Trial& trial);
    std::vector<LocStruct> CardsInText(const OrderedMap<LocID, float>& chances, CardRarityTypes rarity,
                                       const Trial& trial) const;
    void AddWumbles(const Trial& trial);

    Inject<ConfigService> _configService;
    FromLevel<ChestFactory> _chestFactory;
    FromLevel<CardService> _cardService;
    FromLevel<IMetaWumbleInfo> _metaWumbles;
};
