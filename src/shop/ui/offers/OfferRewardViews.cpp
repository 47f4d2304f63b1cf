#include "shop/ui/offers/OfferRewardViews.h"

#include <algorithm>
#include <utility>

#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/ui/wumbles/MetaWumbleUI.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/ConfigService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/PlayerLevels.h"
#include "core/text/NumberText.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/need.h"
#include "engine/canvas/layout_group.h"
#include "engine/scene/template.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/ui/CurrencyUIReward.h"
#include "rewards/ui/RewardLook.h"
#include "rewards/ui/WorkerUIReward.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "ui/settings/UICurrencySettings.h"

CONTENT(OfferRewardElement, _tile, _infoButton, ACTION(UI_ShowInfo))
CONTENT(OfferRewardIcons, _elements, _scales)
CONTENT(OfferRewardTiles, _worker, _card, _wumble, _chest, _currency, _twoCurrencies, singleChestScaleOverride,
        doubleChestSpacingNormal, doubleChestSpacingOverride)

static void ExplainOfferedCard(const RewardSpecificCard& card) {
    publish(UIShowCardInfoPopupEvent{.CardID = card.CardID, .HideUpgradeOption = true, .Source = "OfferUI"});
}

static void ExplainOfferedWumble(const RewardSpecificMetaWumble& wumble) {
    publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = wumble.MetaWumbleID, .HideUpgradeOption = true});
}

void OfferRewardElement::InitReward(const RewardHolder& reward) {
    _reward = reward;
    const RewardTypes kind = reward.RewardType;
    if (kind == RewardTypes::Consumable) {
        const DisplayValues items = ScaledItemsOf(*reward.GetRewardType<RewardConsumable>());
        _tile->Show({items.Icon, items.DisplayText()});
    } else {
        _tile->Show(LookOf(*reward.RewardData));
    }
    _infoButton->setActive(kind == RewardTypes::Chest || kind == RewardTypes::SpecificCard ||
                           kind == RewardTypes::SpecificMetaWumble);
}

void OfferRewardElement::UI_ShowInfo() {
    if (_reward.RewardType == RewardTypes::SpecificCard)
        return ExplainOfferedCard(*_reward.GetRewardType<RewardSpecificCard>());
    if (_reward.RewardType == RewardTypes::SpecificMetaWumble)
        return ExplainOfferedWumble(*_reward.GetRewardType<RewardSpecificMetaWumble>());
    publish(UIShowChestInfoPopupEvent{{.ChestType = _reward.GetRewardType<RewardChest>()->ChestType,
                                       .ProgressionLevel = _playerLevels->CurrentRewardProgressionLevel()}});
}

void OfferRewardIcons::Show(const std::vector<RewardHolder>& rewards, const std::string&) {
    for (size_t i = 0; i < _elements.size(); ++i) {
        _elements[i]->object().setActive(i < rewards.size());
        if (i < rewards.size()) _elements[i]->InitReward(rewards[i]);
    }
    const float scale = rewards.size() - 1 < _scales.size() ? _scales[rewards.size() - 1] : 1;
    object().setLocalScale({scale, scale, 1});
}

void OfferRewardTiles::Show(const std::vector<RewardHolder>& rewards, const std::string& offerID) {
    for (const Ref<SceneObject>& tile : std::exchange(_allShownRewards, {})) tile->destroy();
    const size_t count = rewards.size();
    const auto isChest = [&](size_t i) { return rewards[i].RewardType == RewardTypes::Chest; };
    const auto fitsRow = [&](size_t i) {
        return rewards[i].RewardType == RewardTypes::DirectCurrency || rewards[i].RewardType == RewardTypes::Consumable;
    };
    const bool hasPair = count > 3 || (count == 3 && fitsRow(1) && fitsRow(2));
    const size_t singles = count > 3 ? 2 : hasPair ? 1 : count;
    for (size_t i = 0; i < singles; ++i) CreateReward(rewards[i], count, offerID);
    if (hasPair) {
        const auto& rows = Add(_twoCurrencies).get<MultiCurrencyRewardUI>()->AllCurrencies;
        SetCurrencyReward(*rows[0], rewards[singles]);
        SetCurrencyReward(*rows[1], rewards[singles + 1]);
    }

    const float spacing =
        count == 2 && isChest(0) && isChest(1) ? doubleChestSpacingOverride : doubleChestSpacingNormal;
    object().get<LayoutGroup>()->setSpacing(spacing);
    float width = spacing;
    for (const Ref<SceneObject>& tile : _allShownRewards) width += tile->rectangle()->size().x + spacing;
    const float largest = count == 1 && isChest(0) ? singleChestScaleOverride : 1;
    const float scale = std::min(largest, object().rectangle()->size().x / width);
    object().setLocalScale({scale, scale, 1});
}

SceneObject& OfferRewardTiles::Add(const AssetReference& tile) {
    return *_allShownRewards.emplace_back(&spawn(tile.Address, object().scope(), &object()));
}

void OfferRewardTiles::CreateReward(const RewardHolder& reward, size_t count, const std::string& offerID) {
    switch (reward.RewardType) {
        case RewardTypes::Worker:
            return Add(_worker).get<WorkerUIReward>()->SetWorkerReward(*reward.GetRewardType<RewardWorker>());
        case RewardTypes::DirectCurrency:
        case RewardTypes::Consumable: return SetCurrencyReward(need(Add(_currency).get<CurrencyUIReward>()), reward);
        case RewardTypes::Chest: {
            const RewardChest& chest = *reward.GetRewardType<RewardChest>();
            ChestCardUI& view = need(Add(_chest).get<ChestCardUI>());
            view.SetRarityImageGroup(count <= 2);
            return view.ShowChestCardContent(chest.ChestType, _playerLevels->CurrentRewardProgressionLevel(),
                                             chest.Amount);
        }
        case RewardTypes::SpecificCard: {
            const auto* copies = reward.GetRewardType<RewardSpecificCard>();
            CardUI& view = *Add(_card).getBelow<CardUI>();
            if (CardInstance* card = _cardService->GetCardInstance(copies->CardID)) {
                view.SetCardData(*card, false, "", true);
                view.AllowAutoRefresh = true;
                view.SetCardRewardAmount(copies->CardAmount);
            } else {
                logError("Offer Reward {} cant find card reward {}", offerID, copies->CardID);
            }
            return view.AllowCardTap(callback([copies](CardUI&) { ExplainOfferedCard(*copies); }), true);
        }
        case RewardTypes::SpecificMetaWumble: {
            const auto* copies = reward.GetRewardType<RewardSpecificMetaWumble>();
            MetaWumbleUI& view = *Add(_wumble).getBelow<MetaWumbleUI>();
            if (MetaWumbleInstance* wumble = _wumbleService->GetWumbleInstance(copies->MetaWumbleID)) {
                MetaWumbleUI::Look look;
                look.HideLockState = true;
                view.SetMetaWumbleData(*wumble, look);
                view.AllowAutoRefresh = true;
                view.SetCardRewardAmount(copies->Amount);
                view.Show3DRender();
            } else {
                logError(
                    "Offer Reward {} cant find card reward {}", offerID,
                    ServiceUtilities::GetServiceItem<GlobalElementRegister>().GetElementName(copies->MetaWumbleID));
            }
            return view.AllowCardTap(callback([copies](ElementId) { ExplainOfferedWumble(*copies); }), true);
        }
        default: throw Error("An offer cannot show a reward of the kind {}", RewardKind::NameOf(reward.RewardType));
    }
}

void OfferRewardTiles::SetCurrencyReward(CurrencyUIReward& view, const RewardHolder& reward) {
    if (reward.RewardType == RewardTypes::Consumable)
        return view.SetConsumableData(ScaledItemsOf(*reward.GetRewardType<RewardConsumable>()));
    const RewardCurrency& currency = *reward.GetRewardType<RewardCurrency>();
    const UICurrency& look = _configService->NeedDynamicConfig<UICurrencySettings>().GetCurrency(currency.CurrencyType);
    view.SetCurrencyData(look.CurrencyDisplayName, LookOf(currency).Icon,
                         "+" + ToNormalSeparatorString(currency.Amount));
}
