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

// One thing that a chest can give, with its chance or its amount (widget rewards/OddsRow).
class ChestProbabilityItem : public Component {
public:
    Ref<UILocLabelTextMesh> ItemNameText, ItemProbabilityText;
};

// The currencies of a chest, or what it has of one rarity (widget rewards/OddsGroup).
class ChestProbabilityType : public Component {
public:
    void ShowCurrencies();
    template <class Id, class NameOf>
    void ShowRarity(LocStruct heading, LocID kind, const ChestRarityPool<Id>& pool, NameOf nameOf);
    void AddRow(LocStruct name, std::string_view value);

protected:
    Ref<UILocLabelTextMesh> TypeGroupNameText, AmountToGetText, RewardTypeText;
    Ref<SceneObject> notes;  // holds AmountToGetText and RewardTypeText
    Ref<PooledItems> rows;
};

// The odds of a chest: how likely each card and Wumble is to be inside.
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
