#pragma once
#include "core/application/InjectFromLevel.h"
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
struct ChestRewardPreview;
template <class Id>
struct ChestRarityPool;

// A row for one possible reward, with its chance or amount (widget rewards/OddsRow).
class ChestProbabilityItem : public Component {
public:
    Ref<UILocLabelTextMesh> ItemNameText, ItemProbabilityText;
};

// A group of rows: a chest's currencies, or its cards or Wumbles of one rarity (widget rewards/OddsGroup).
class ChestProbabilityType : public Component {
public:
    void ShowCurrencies();
    template <class Id, class NameOf>
    void ShowRarity(LocStruct heading, LocID kind, const ChestRarityPool<Id>& pool, NameOf nameOf);
    void AddRow(LocStruct name, std::string_view value);

protected:
    Ref<UILocLabelTextMesh> TypeGroupNameText, AmountToGetText, RewardTypeText;
    Ref<SceneObject> notes;  // the parent of AmountToGetText and RewardTypeText
    Ref<PooledItems> rows;
};

// Shows the odds of a chest: the chance of each card and Wumble.
class AllChestProbabilityPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowAllChestProbabilitiesPopupEvent& chest);

protected:
    Ref<PooledItems> groups;
    Ref<ScrollView> scrollView;

private:
    void AddCurrencies(const UIShowAllChestProbabilitiesPopupEvent& chest, const ChestRewardPreview& preview);
    void AddCards(const ChestParameters& chest, const ChestRewardPreview& preview);
    void AddWumbles(const ChestParameters& chest, const ChestRewardPreview& preview);

    Inject<ConfigService> _configService;
    InjectFromLevel<ChestFactory> _chestFactory;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<IMetaWumbleInfo> _metaWumbles;
};
