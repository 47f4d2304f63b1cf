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

// Shows what a sub-offer gives. OfferRewardIcons is the form for little room, and OfferRewardTiles the form for more
// room.
class OfferRewardsView : public Component {
public:
    virtual void Show(const std::vector<RewardHolder>& rewards, const std::string& offerID) = 0;
};

// One reward as a picture and an amount (widget shop/offers/Reward). A tap explains the reward, if there is an
// explanation.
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

// Shows the rewards as a row of small pictures. A long row is scaled down.
class OfferRewardIcons : public OfferRewardsView {
public:
    void Show(const std::vector<RewardHolder>& rewards, const std::string& offerID) override;

protected:
    std::vector<Ref<OfferRewardElement>> _elements;
    std::vector<float> _scales;  // the row's scale for one reward, for two, and so on
};

// Shows the rewards on up to three large tiles side by side. The last tile may hold two currencies or items.
class OfferRewardTiles : public OfferRewardsView {
public:
    void Show(const std::vector<RewardHolder>& rewards, const std::string& offerID) override;

protected:
    AssetReference _worker, _card, _wumble, _chest, _currency, _twoCurrencies;
    float singleChestScaleOverride = 1;
    // The space between the tiles. The override is for an offer of just two chests.
    float doubleChestSpacingNormal = 0, doubleChestSpacingOverride = 0;

private:
    SceneObject& Add(const AssetReference& tile);
    void CreateReward(const RewardHolder& reward, size_t count, const std::string& offerID);
    void ShowPlainly(CurrencyUIReward& view, const RewardData& reward);

    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<MetaWumbleService> _wumbleService;
    std::vector<Ref<SceneObject>> _allShownRewards;
};
