#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "presentation/assets/AssetReference.h"
#include "rewards/api/RewardData.h"

class CardService;
class CurrencyUIReward;
class MetaWumbleService;
class RewardTile;

// Base class of views that show a sub-offer's rewards. OfferRewardIcons is the compact version, and OfferRewardTiles
// the large one.
class OfferRewardsView : public Component {
public:
    virtual void Show(const std::vector<RewardHolder>& rewards, const std::string& offerID) = 0;
};

// Shows the icon and amount of one reward (widget shop/offers/Reward). A tap opens an explanation, if there is one.
class OfferRewardElement : public Component {
public:
    void InitReward(const RewardHolder& reward);
    void UI_ShowInfo();

protected:
    Ref<RewardTile> _tile;
    Ref<SceneObject> _infoButton;

private:
    std::shared_ptr<const RewardData> _reward;
};

// Shows the rewards as a row or column of small icons. `_scales` can shrink the view if there are many rewards.
class OfferRewardIcons : public OfferRewardsView {
public:
    void Show(const std::vector<RewardHolder>& rewards, const std::string& offerID) override;

protected:
    std::vector<Ref<OfferRewardElement>> _elements;
    std::vector<float> _scales;  // the view's scale for one reward, two rewards, and so on
};

// Shows the rewards on up to three large tiles side by side. The last tile may hold two currencies or items.
class OfferRewardTiles : public OfferRewardsView {
public:
    void Show(const std::vector<RewardHolder>& rewards, const std::string& offerID) override;

protected:
    AssetReference _worker, _card, _wumble, _chest, _currency, _twoCurrencies;
    float singleChestScaleOverride = 1;
    // The spacing between tiles. The override applies to offers of exactly two chests.
    float doubleChestSpacingNormal = 0, doubleChestSpacingOverride = 0;

private:
    SceneObject& Add(const AssetReference& tile);
    void CreateReward(const RewardHolder& reward, size_t count, const std::string& offerID);
    void ShowPlainly(CurrencyUIReward& view, const RewardData& reward);

    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<MetaWumbleService> _wumbleService;
    std::vector<Ref<SceneObject>> _allShownRewards;
};
