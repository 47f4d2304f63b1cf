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
#include "engine/scene/prefab.h"
#include "rewards/api/RewardScreenPieces.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/ui/CurrencyUIReward.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/screen/DisplayedCopyCounts.h"
#include "rewards/ui/screen/StageMotions.h"
#include "ui/lists/GridFit.h"
#include "ui/settings/UICurrencySettings.h"

CONTENT(ChestRewardTiles, "currencies", _currencies, "cards", _cards, "metaWumbles", _metaWumbles, rewardSlideOutParent,
        allRewardsParent, "summaryCell", _summaryCell, "largestSummaryScale", _largestSummaryScale)

static constexpr int firstCurrencySound = 5;  // lower numbers are used for the rarities up to Legendary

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

void ChestRewardTiles::Prepare(const ChestLoot& loot, DisplayedCopyCounts& counts) {
    Clear();
    for (const auto [type, amount] : loot.CurrencyRewards) AddCurrency(type, amount, counts.CampaignId());
    AddByRarity(loot.AllCards(), &ChestRewardTiles::AddCard, counts);
    AddByRarity(loot.AllMetaWumbles(), &ChestRewardTiles::AddMetaWumble, counts);
    for (const RewardInfo& reward : _allRewardCards) {
        if (!reward.CopiesTile) continue;
        reward.CopiesTile->SetFakeCardRewardAmount(reward.HeldAfter, reward.Amount);
        reward.CopiesTile->SetFaceUp(false);
    }
}

template <class Id>
void ChestRewardTiles::AddByRarity(const std::vector<Copies<Id>>& all,
                                   void (ChestRewardTiles::*add)(const Copies<Id>&, DisplayedCopyCounts&),
                                   DisplayedCopyCounts& counts) {
    const auto first = std::ssize(_allRewardCards);
    for (const Copies<Id>& copies : all) {
        try {
            (this->*add)(copies, counts);
        } catch (const Error& error) {  // still show the other rewards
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

void ChestRewardTiles::AddCard(const CardCopies& copies, DisplayedCopyCounts& counts) {
    const auto [card, heldAfter] = counts.Add(copies);
    SceneObject* tile = _cards.Take();
    if (!tile) return;
    CardUI& face = need(tile->getBelow<CardUI>());
    face.SetCardData(card, /*forceLockedState*/ false, counts.CampaignId());
    _allRewardCards.push_back({.Tile = tile,
                               .CopiesTile = &face,
                               .Amount = copies.Amount,
                               .HeldAfter = heldAfter,
                               .SoundRarity = int(card.CardRarity()),
                               .RarityName = CardRarityLocIds(card.CardRarity()),
                               .Rarity = std::string(enumName(card.CardRarity()))});
}

void ChestRewardTiles::AddMetaWumble(const MetaWumbleCopies& copies, DisplayedCopyCounts& counts) {
    const DisplayedCopyCounts::WumbleGain gain = counts.Add(copies);
    SceneObject* tile = _metaWumbles.Take();
    if (!tile) return;
    need(tile->getBelow<IMetaWumbleRewardTile>()).SetMetaWumbleData(copies.Id, gain.WasUnowned, counts.CampaignId());
    _allRewardCards.push_back({.Tile = tile,
                               .CopiesTile = tile->getBelow<CollectibleTile>(),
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
        if (reward.CopiesTile) {
            reward.CopiesTile->SetFakeCardRewardAmount(reward.HeldAfter + reward.Amount, 2 * reward.Amount);
            reward.CopiesTile->ShowRewardAmounts();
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
