// The reward screen: how each kind of result is presented.
#include "core/config/ConfigService.h"
#include "core/save/data/VariantSet.h"
#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "engine/base/error.h"
#include "engine/base/need.h"
#include "engine/particles/particle_system.h"
#include "rewards/api/ChestMessages.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "rewards/ui/CurrencyUIReward.h"
#include "rewards/ui/RewardLook.h"
#include "rewards/ui/screen/CardPieces.h"
#include "rewards/ui/screen/ChestOpeningUI.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"
#include "rewards/ui/screen/RewardBoards.h"
#include "rewards/ui/screen/StageMotions.h"
#include "ui/settings/UICurrencySettings.h"

namespace {
constexpr double stagePause = 0.2;  // seconds; a slide takes as long

SlideParent& StageOf(const SceneObject& piece) { return need(piece.getAbove<SlideParent>()); }

template <class Results>
const Results& ResultsAs(const RewardResults& results) {
    if (const auto* typed = dynamic_cast<const Results*>(&results)) return *typed;
    throw Error(
        format("The results of a {} are no {}", enumName(results.RewardGiven->RewardType()), typeName<Results>()));
}
}  // namespace

Task<> MultiRewardFlowPopup::Present(Result result) {
    if (!result->RewardGiven) throw Error("A result without a reward cannot be shown");
    switch (const RewardTypes kind = result->RewardGiven->RewardType()) {
        using enum RewardTypes;
        case DirectCurrency:
            co_return co_await PlayCurrencySequence(
                result->GetRewardType<RewardCurrency>()->CurrencyType,
                ToNormalSeparatorString(ResultsAs<CurrencyRewardResults>(*result).Amount));
        case CurrencyRewardWithStageScaling:
            co_return co_await PlayCurrencySequence(
                result->GetRewardType<RewardCurrencyWithStageScaling>()->CurrencyType,
                ToAbbreviatedString(ResultsAs<CurrencyRewardWithStageScalingResults>(*result).CurrencyEarned));
        case Consumable: {
            const auto& items = ResultsAs<ConsumableRewardResults>(*result);
            const auto look = _itemDisplayService->GetDisplayValues(VariantSet(items.VariantIds, items.Quantities));
            co_return co_await PlayCustomCurrencySequence(look.Title, look.Icon, look.DisplayText());
        }
        case DareDiriReduction: {
            const float time = float(result->GetRewardType<RewardDareDiriReduction>()->MinsToReward) * 60;
            co_return co_await PlayCustomCurrencySequence(
                LocID("Reward_DareDiri_lofkgkr"), LookOf(*result).Icon,
                GetFormattedTimeFromSeconds(time, TimeFormatOptions::None, 4, false, true));
        }
        case Card: {
            const auto& drawn = ResultsAs<CardRewardResults>(*result);
            co_return co_await PlayCustomCardSequence({drawn.CardID, drawn.CardAmount});
        }
        case SpecificCard: {
            const auto& named = *result->GetRewardType<RewardSpecificCard>();
            co_return co_await PlayCustomCardSequence({named.CardID, named.CardAmount});
        }
        case SpecificMetaWumble: {
            const auto& wumble = *result->GetRewardType<RewardSpecificMetaWumble>();
            co_return co_await PlayCustomMetaWumbleSequence({wumble.MetaWumbleID, wumble.Amount});
        }
        case Chest: co_return co_await PlayChestRewardSequence({result, &ResultsAs<ChestRewardResults>(*result)});
        case CardUnlocking:
        case MetaWumbleUnlock:
        case RemoveAds: co_return co_await PlaySequence(result);
        case MetaWumbleActivationUI: boards->FadeOut(); [[fallthrough]];
        case Worker:
        case Leaderboard:
        case CoopRaceGroup:
        case PetRaceGateCleared:
        case PetRaceBoneUncovered:
        case VizeDozid: co_return co_await PlayPiece(result);
        case CoopRaceLeaderboard:
        case PetRaceBoneRewarded: co_return;  // only for the boards
        default: throw Error(format("The RewardType {} has no presentation", enumName(kind)));
    }
}

// A tap that came earlier in this step counts.
Task<> MultiRewardFlowPopup::WaitForTap() {
    currencyTapGroup->FadeTo(1);
    co_await until([this] { return _tapToContinue && (!_shownPiece || _shownPiece->IsReady()); });
    _tapToContinue = false;
    currencyTapGroup->FadeTo(0, {0.3});
}

Task<> MultiRewardFlowPopup::PlayCurrencySequence(CurrencyTypes currency, std::string amountText) {
    const UICurrency& look =
        _configService->GetDynamicConfigOrEmpty<UICurrencySettings>(Held().CampaignId()).GetCurrency(currency);
    co_await PlayCustomCurrencySequence(look.CurrencyDisplayName, look.CurrencySpriteId, "+" + amountText);
}

Task<> MultiRewardFlowPopup::PlayCustomCurrencySequence(LocStruct displayName, std::string spriteID,
                                                        std::string amountText) {
    publish(ChestOpeningCardSwipeEvent{.Sequence = _sequence});
    SlideParent& stage = StageOf(currencyUIReward->object());
    stage.SlideIn();
    currencyUIReward->SetCurrencyData(displayName, spriteID, amountText);
    co_await seconds(stagePause);
    co_await WaitForTap();
    stage.SlideOut();
}

Task<> MultiRewardFlowPopup::PlayCustomCardSequence(CardCopies copies) {
    const HeldCopies::CardGain gain = Held().Add(copies);
    const CardRarityTypes rarity = gain.Card.CardRarity();
    cardUIReward->SetCardData(gain.Card, Held().CampaignId());
    cardUIReward->SetFakeCardRewardAmount(gain.HeldAfter, copies.Amount);
    ShowSpecialRarity(rarity == CardRarityTypes::Special);
    co_await PlayCopies(cardUIReward.get(), &StageOf(cardUIReward->object()), int(rarity));
}

Task<> MultiRewardFlowPopup::PlayCustomMetaWumbleSequence(MetaWumbleCopies copies) {
    if (!metaWumbleUIReward) co_return;
    const HeldCopies::WumbleGain gain = Held().Add(copies);
    const Ref<IMetaWumbleRewardTile> tile = metaWumbleUIReward->get<IMetaWumbleRewardTile>();
    tile->SetMetaWumbleData(copies.Id, gain.WasUnowned, Held().CampaignId());
    tile->SetFakeCardRewardAmount(gain.HeldAfter, copies.Amount);
    co_await PlayCopies(tile.get(), &StageOf(*metaWumbleUIReward), int(gain.Rarity));
    if (gain.Activates()) co_await PlayMagicWumbleActivationSequence(copies.Id);
}

Task<> MultiRewardFlowPopup::PlayCopies(ICopiesTile* tile, SlideParent* stage, int rarity) {
    publish(ChestOpeningCardSwipeEvent{.Rarity = rarity, .Sequence = _sequence});
    stage->SlideIn();
    tile->ShowRewardAmounts();
    co_await seconds(stagePause);
    {
        const Task<> countUp = tile->PlayRewardAmount();
        co_await WaitForTap();
    }
    ShowSpecialRarity(false);
    stage->SlideOut();
    co_await seconds(stagePause);
}

void MultiRewardFlowPopup::ShowSpecialRarity(bool isShown) {
    for (const Ref<SceneObject>& each : specialRarityGroup) each->setActive(isShown);
    if (!isShown) return specialRarityParticle->stop();
    publish(CardRewardSpecialParticleAudioEvent());
    specialRarityParticle->play();
}

Task<> MultiRewardFlowPopup::PlayChestRewardSequence(std::shared_ptr<const ChestRewardResults> chest) {
    _sequence = 0;
    _chestLeaving = {};
    SlideParent& stage = StageOf(chestOpeningUI->object());
    stage.SlideIn();
    co_await chestOpeningUI->StartSequence(chest, &Held(), this, _current->Message.HasAdOffer);
    stage.SlideOut();
    _chestLeaving = PutChestAway();
}

// Once it has left. Nobody waits for that.
Task<> MultiRewardFlowPopup::PutChestAway() {
    co_await seconds(stagePause);
    chestOpeningUI->CleanUpSequence();
}

Task<> MultiRewardFlowPopup::PlayMetaWumbleActivationChestFlow(ElementId wumble) {
    SlideParent& stage = StageOf(chestOpeningUI->object());
    stage.SlideOut(false);
    co_await seconds(stagePause);
    co_await PlayMagicWumbleActivationSequence(wumble);
    co_await seconds(stagePause);
    stage.SlideBack();
}

Task<> MultiRewardFlowPopup::PlayMagicWumbleActivationSequence(ElementId wumble) {
    const auto activation =
        MakeResults<RewardMetaWumbleActivationResults>(std::make_shared<RewardMetaWumbleActivation>());
    activation->MetaWumbleActivated = wumble;
    _tapToContinue = false;
    co_await Present(activation);
}

Task<> MultiRewardFlowPopup::PlaySequence(Result result) {
    const auto found = sequences.find(result->RewardGiven->RewardType());
    if (found == sequences.end()) co_return;
    SlideParent& stage = StageOf(*found->second);
    stage.SlideIn();
    co_await Ref<IRewardSequence>(found->second->get<IRewardSequence>())->Play(result);
    stage.SlideOut();
    co_await seconds(stagePause);
}

Task<> MultiRewardFlowPopup::PlayPiece(Result result) {
    const auto found = pieces.find(result->RewardGiven->RewardType());
    if (found == pieces.end()) co_return;
    SceneObject& piece = *found->second;
    piece.setActive(true);
    _shownPiece = piece.get<IRewardPiece>();
    _shownPiece->Setup(*result, Held().ForceMainGame());
    co_await WaitForTap();
    std::exchange(_shownPiece, nullptr)->CleanUpSequence();
    piece.setActive(false);
}
