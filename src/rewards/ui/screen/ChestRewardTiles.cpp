#include "rewards/ui/screen/ChestRewardTiles.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/text/TypeLocIds.h"
#include "core/util/SortStably.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/need.h"
#include "engine/canvas/rectangle.h"
#include "engine/scene/template.h"
#include "rewards/api/RewardPieces.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/ui/CurrencyUIReward.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/screen/HeldCopies.h"
#include "rewards/ui/screen/StageMotions.h"
#include "ui/lists/GridFit.h"
#include "ui/settings/UICurrencySettings.h"

CONTENT(ChestRewardTiles, "currencies", _currencies, "cards", _cards, "metaWumbles", _metaWumbles, rewardSlideOutParent,
        allRewardsParent, "summaryCell", _summaryCell, "largestSummaryScale", _largestSummaryScale)

static constexpr int firstCurrencySound = 5;  // lower numbers are the sounds of the rarities

static std::string GainText(double amount) { return "+" + ToNormalSeparatorString(amount); }

FadingGroup& RewardInfo::Group() const { return need(Tile->get<FadingGroup>()); }

void ChestRewardTiles::Awake() {
    for (Pool* pool : {&_currencies, &_cards, &_metaWumbles}) {
        for (int i = 0; i < pool->count; ++i) {
            pool->tiles.push_back(&spawn(pool->item, object().scope(), rewardSlideOutParent.get()));
            pool->tiles.back()->setActive(false);
        }
    }
    on(allRewardsParent->rectangle()->onResized, &ChestRewardTiles::FitSummary);
}

void ChestRewardTiles::Prepare(const ChestLoot& loot, HeldCopies& held) {
    Clear();
    for (const auto [type, amount] : loot.CurrencyRewards) AddCurrency(type, amount, held.CampaignId());
    AddByRarity(loot.AllCards(), &ChestRewardTiles::AddCard, held);
    AddByRarity(loot.AllMetaWumbles(), &ChestRewardTiles::AddMetaWumble, held);
    for (const RewardInfo& reward : _allRewardCards) {
        if (!reward.Copies) continue;
        reward.Copies->SetFakeCardRewardAmount(reward.HeldAfter, reward.Amount);
        reward.Copies->SetFaceUp(false);
    }
}

template <class Id>
void ChestRewardTiles::AddByRarity(const std::vector<Copies<Id>>& all,
                                   void (ChestRewardTiles::*add)(const Copies<Id>&, HeldCopies&), HeldCopies& held) {
    const auto first = std::ssize(_allRewardCards);
    for (const Copies<Id>& copies : all) {
        try {
            (this->*add)(copies, held);
        } catch (const Error& error) {  // the other rewards are shown all the same
            logException(error, "ChestRewardTiles");
        }
    }
    std::ranges::subrange added(_allRewardCards.begin() + first, _allRewardCards.end());
    SortStably(added, &RewardInfo::SoundRarity);
}

void ChestRewardTiles::AddCurrency(CurrencyTypes type, double amount, const std::string& campaignId) {
    SceneObject* tile = amount > 0 ? _currencies.Take() : nullptr;
    if (!tile) return;
    const UICurrency& look = _configService->GetDynamicConfigOrEmpty<UICurrencySettings>(campaignId).GetCurrency(type);
    CurrencyUIReward& currency = *tile->getBelow<CurrencyUIReward>();
    currency.CurrencyAmount = std::nearbyint(amount);
    currency.SetCurrencyData(look.CurrencyDisplayName, look.CurrencySpriteId, GainText(currency.CurrencyAmount));
    _allRewardCards.push_back({.Tile = tile, .SoundRarity = firstCurrencySound + int(type)});
}

void ChestRewardTiles::AddCard(const CardCopies& copies, HeldCopies& held) {
    const auto [card, heldAfter] = held.Add(copies);
    SceneObject* tile = _cards.Take();
    if (!tile) return;
    CardUI& face = need(tile->getBelow<CardUI>());
    face.SetCardData(card, /*forceLockedState*/ false, held.CampaignId());
    _allRewardCards.push_back({.Tile = tile,
                               .Copies = &face,
                               .Amount = copies.Amount,
                               .HeldAfter = heldAfter,
                               .SoundRarity = int(card.CardRarity()),
                               .RarityName = CardRarityLocIds(card.CardRarity()),
                               .Rarity = std::string(enumName(card.CardRarity()))});
}

void ChestRewardTiles::AddMetaWumble(const MetaWumbleCopies& copies, HeldCopies& held) {
    const HeldCopies::WumbleGain gain = held.Add(copies);
    SceneObject* tile = _metaWumbles.Take();
    if (!tile) return;
    need(tile->getBelow<IMetaWumbleRewardTile>()).SetMetaWumbleData(copies.Id, gain.WasUnowned, held.CampaignId());
    _allRewardCards.push_back({.Tile = tile,
                               .Copies = tile->getBelow<CollectibleTile>(),
                               .Amount = copies.Amount,
                               .HeldAfter = gain.HeldAfter,
                               .SoundRarity = int(gain.Rarity),
                               .RarityName = MetaWumbleRarityLocIds(gain.Rarity),
                               .Rarity = std::string(enumName(gain.Rarity)),
                               .ActivatedWumble = gain.Activates() ? copies.Id : ElementId()});
}

void ChestRewardTiles::ArrangeAsSummary() {
    for (const RewardInfo& reward : _allRewardCards) reward.Tile->setParent(allRewardsParent.get(), false);
    FitSummary();
}

void ChestRewardTiles::FitSummary() {
    const int count = int(allRewardsParent->children().size());
    const auto [columns, scale] =
        GridFit(count, _summaryCell, allRewardsParent->rectangle()->size(), _largestSummaryScale);
    const int rows = (count + columns - 1) / columns;
    for (int i = 0; i < count; ++i) {
        const int row = i / columns, inRow = std::min(columns, count - row * columns);
        SceneObject& tile = *allRewardsParent->children()[size_t(i)];
        tile.setLocalScale({scale, scale, 1});
        tile.rectangle()->setAnchoredPosition({(float(i % columns) - float(inRow - 1) / 2) * _summaryCell.x * scale,
                                               (float(rows - 1) / 2 - float(row)) * _summaryCell.y * scale});
    }
}

void ChestRewardTiles::ShowDoubled() {
    for (const RewardInfo& reward : _allRewardCards) {
        if (reward.Copies) {
            reward.Copies->SetFakeCardRewardAmount(reward.HeldAfter + reward.Amount, 2 * reward.Amount);
            reward.Copies->ShowRewardAmounts();
        } else {
            CurrencyUIReward& currency = *reward.Tile->getBelow<CurrencyUIReward>();
            currency.SetCurrencyAmountText(GainText(2 * currency.CurrencyAmount));
        }
    }
}

void ChestRewardTiles::Clear() {
    for (const RewardInfo& reward : _allRewardCards) {
        reward.Group().SetAlpha(1);
        reward.Tile->setActive(false);
        reward.Tile->setParent(rewardSlideOutParent.get(), false);
    }
    _allRewardCards.clear();
    _currencies.used = _cards.used = _metaWumbles.used = 0;
}
