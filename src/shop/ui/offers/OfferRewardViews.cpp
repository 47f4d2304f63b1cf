#include "shop/ui/offers/OfferRewardViews.h"

#include <algorithm>
#include <utility>

#include "collections/api/MetaWumbleRewards.h"
#include "collections/ui/wumbles/MetaWumbleUI.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/CampaignProgress.h"
#include "core/text/NumberText.h"
#include "engine/base/log.h"
#include "engine/base/need.h"
#include "engine/canvas/layout_group.h"
#include "engine/scene/prefab.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/CurrencyUIReward.h"
#include "rewards/ui/RewardLook.h"
#include "rewards/ui/WorkerUIReward.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "shop/offers/OfferData.h"

CONTENT(OfferRewardElement, _tile, _infoButton, ACTION(UI_ShowInfo))
CONTENT(OfferRewardIcons, _elements, _scales)
CONTENT(OfferRewardTiles, _worker, _card, _wumble, _chest, _currency, _twoCurrencies, singleChestScaleOverride,
        doubleChestSpacingNormal, doubleChestSpacingOverride)

static void ExplainOffered(const RewardData& reward) { ExplainReward(reward, {.Source = "OfferUI"}); }

void OfferRewardElement::InitReward(const RewardHolder& reward) {
    _reward = reward.RewardData;
    _tile->Show(ScaledLookOf(*_reward));
    _infoButton->setActive(CanExplain(*_reward));
}

void OfferRewardElement::UI_ShowInfo() { ExplainOffered(*_reward); }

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
    const bool hasPair = count > 3 || (count == 3 && CanShareATile(rewards[1]) && CanShareATile(rewards[2]));
    const size_t singles = count > 3 ? 2 : hasPair ? 1 : count;
    for (size_t i = 0; i < singles; ++i) CreateReward(rewards[i], count, offerID);
    if (hasPair) {
        const auto& rows = Add(_twoCurrencies).get<MultiCurrencyRewardUI>()->AllCurrencies;
        ShowPlainly(*rows[0], *rewards[singles].RewardData);
        ShowPlainly(*rows[1], *rewards[singles + 1].RewardData);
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
        case RewardTypes::Chest: {
            const RewardChest& chest = *reward.GetRewardType<RewardChest>();
            ChestCardUI& view = need(Add(_chest).get<ChestCardUI>());
            view.SetRarityImageGroup(count <= 2);
            return view.ShowChestCardContent(chest.ToOpen(), chest.Amount);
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
            return view.AllowCardTap(callback([copies](CardUI&) { ExplainOffered(*copies); }), true);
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
            return view.AllowCardTap(callback([copies](ElementId) { ExplainOffered(*copies); }), true);
        }
        default: return ShowPlainly(need(Add(_currency).get<CurrencyUIReward>()), *reward.RewardData);
    }
}

void OfferRewardTiles::ShowPlainly(CurrencyUIReward& view, const RewardData& reward) {
    const RewardLook look = ScaledLookOf(reward);
    const auto* currency = dynamic_cast<const RewardCurrency*>(&reward);
    view.SetCurrencyData(TitleOf(reward), look.Icon,
                         currency ? "+" + ToNormalSeparatorString(currency->Amount) : look.Amount);
}
