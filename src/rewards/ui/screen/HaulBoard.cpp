#include <algorithm>

#include "collections/api/MetaWumbleRewards.h"
#include "core/config/ConfigService.h"
#include "engine/animation/tween.h"
#include "engine/base/need.h"
#include "engine/canvas/layout_group.h"
#include "engine/scene/prefab.h"
#include "rewards/api/ChestMessages.h"
#include "rewards/api/RewardScreenPieces.h"
#include "rewards/kinds/RewardKind.h"
#include "ui/lists/GridFit.h"
#include "ui/lists/PooledItems.h"
#include "ui/widgets/tiles/RewardTile.h"

namespace {
// Shows many rewards at once on the reward screen. Rewards of the same currency, item, card or Wumble share one tile.
// The tiles appear one after another. A tap shows all of them.
class HaulBoard : public Component, public IRewardScreenPiece {
public:
    void Setup(const RewardResults& results, bool forceMainGame) override;
    bool IsReady() const override { return !_appearing.running(); }
    void Hurry() override;
    void CleanUpSequence() override { _appearing = {}; }

protected:
    void Awake() override { on(_room->rectangle()->onResized, &HaulBoard::FitTiles); }

    Ref<SceneObject> _room;
    Ref<PooledItems> _tiles;

private:
    static constexpr double TilePause = 0.04;  // seconds

    void FitTiles();
    Task<> Appear();
    Task<> _appearing;
};

using Rewards = std::vector<std::shared_ptr<const RewardData>>;

void AddTo(Rewards& sum, const std::shared_ptr<const RewardData>& reward) {
    for (auto& each : sum) {
        if (each->RewardType() != reward->RewardType()) continue;
        if (auto both = RewardKind::Of(*each).SumOf(*each, *reward)) {
            each = std::move(both);
            return;
        }
    }
    sum.push_back(reward);
}

Rewards SumOf(const RewardResultsList& all) {
    OrderedMap<CurrencyTypes, double> currencies;
    OrderedMap<ElementId, int> items, wumbles;
    OrderedMap<std::string, int> cards;
    Rewards sum;
    for (const auto& each : all) {
        const RewardKind& kind = RewardKind::Of(*each->RewardGiven);
        const auto* chest = dynamic_cast<const ChestLoot*>(each.get());
        const auto* bag = dynamic_cast<const ConsumableRewardResults*>(each.get());
        const auto earned = kind.CurrencyIn(*each);
        const RewardedCopies copies = kind.CopiesIn(*each);
        for (const CardCopies& card : copies.Cards) cards[card.Id] += card.Amount;
        for (const MetaWumbleCopies& wumble : copies.MetaWumbles) wumbles[wumble.Id] += wumble.Amount;
        if (chest) {
            for (const auto& [currency, amount] : chest->CurrencyRewards) currencies[currency] += amount;
        } else if (bag) {
            for (size_t i = 0; i < bag->VariantIds.size(); ++i) items[bag->VariantIds[i]] += bag->Quantities.at(i);
        } else if (earned) {
            currencies[earned->Type] += earned->Amount;
        } else if (copies.Cards.empty() && copies.MetaWumbles.empty()) {
            AddTo(sum, each->RewardGiven);
        }
    }
    for (const auto& [id, count] : items) sum.push_back(std::make_shared<RewardConsumable>(id, count));
    for (const auto& [currency, amount] : currencies) sum.push_back(std::make_shared<RewardCurrency>(currency, amount));
    for (const auto& [id, count] : wumbles) sum.push_back(std::make_shared<RewardSpecificMetaWumble>(id, count));
    for (const auto& [id, count] : cards) sum.push_back(std::make_shared<RewardSpecificCard>(id, count));
    return sum;
}

void HaulBoard::Setup(const RewardResults& results, bool forceMainGame) {
    const auto sum = SumOf(dynamic_cast<const HaulResults&>(results).All);
    const std::string_view campaign = forceMainGame ? ConfigService::DEFAULT_ID : "";
    _tiles->Fill(sum, [&](RewardTile& tile, const std::shared_ptr<const RewardData>& reward) {
        tile.Show(LookOf(*reward, campaign));
        tile.object().setLocalScale({});
    });
    FitTiles();
    _appearing = Appear();
}

void HaulBoard::FitTiles() {
    if (_tiles->Count() == 0) return;
    auto& layout = need(_tiles->object().get<LayoutGroup>());
    const Vec2 gap{layout.spacing(), layout.spacing()};
    const GridFit fit(_tiles->Count(), _tiles->At(0).rectangle()->size() + gap, _room->rectangle()->size(), 1.4f);
    layout.setColumns(fit.columns);
    _tiles->object().setLocalScale({fit.scale, fit.scale, 1});
}

Task<> HaulBoard::Appear() {
    for (int i = 0; i < _tiles->Count(); ++i) {
        publish(ChestOpeningCardSwipeEvent{.Sequence = i});
        tween(*this, {0.25, Ease::OutBack}, 0.f, 1.f,
              [tile = Ref<SceneObject>(&_tiles->At(i))](float size) { tile->setLocalScale({size, size, 1}); });
        co_await seconds(TilePause);
    }
}

void HaulBoard::Hurry() {
    _appearing = {};
    for (int i = 0; i < _tiles->Count(); ++i) _tiles->At(i).setLocalScale({1, 1, 1});
}
}  // namespace

CONTENT(HaulBoard, _room, _tiles)
