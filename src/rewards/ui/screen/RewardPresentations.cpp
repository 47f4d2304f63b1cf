// The part of the reward screen that presents the results. Each kind of reward chooses how it is presented.
#include "collections/api/MetaWumbleRewards.h"
#include "core/config/ConfigService.h"
#include "engine/base/error.h"
#include "engine/base/need.h"
#include "engine/particles/particle_system.h"
#include "rewards/api/ChestMessages.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/ui/CurrencyUIReward.h"
#include "rewards/ui/RewardLook.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/screen/ChestOpeningUI.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"
#include "rewards/ui/screen/RewardBoards.h"
#include "rewards/ui/screen/StageMotions.h"
#include "ui/settings/UICurrencySettings.h"

namespace {
constexpr double stagePause = 0.2;  // seconds; the duration of a slide

SlideParent& StageOf(const SceneObject& piece) { return need(piece.getAbove<SlideParent>()); }
}  // namespace

Task<> MultiRewardFlowPopup::Present(Result result) {
    if (!result->RewardGiven) throw Error("A result without a reward cannot be shown");
    return RewardKind::Of(*result->RewardGiven).Present(*this, result);
}

Task<> MultiRewardFlowPopup::PlayStep(Result result) {
    const RewardKind& kind = RewardKind::Of(*result->RewardGiven);
    if (const auto sequence = sequences.find(kind.Name()); sequence != sequences.end())
        return PlaySequence(result, sequence->second);
    if (const auto piece = pieces.find(kind.Name()); piece != pieces.end()) return PlayPiece(result, piece->second);
    if (!kind.IsGrantable()) throw Error("The RewardType {} has no presentation", kind.Name());
    const RewardLook look = LookOf(*result);
    return PlayCustomCurrencySequence(TitleOf(*result->RewardGiven), look.Icon,
                                      look.Amount.empty() ? CountText(1) : look.Amount);
}

Task<> MultiRewardFlowPopup::ShowOnlyBoards() { co_return; }

RewardBoards& MultiRewardFlowPopup::Boards() const { return *boards; }

// Waits for a tap. A tap from earlier in this step counts too. Until a piece is ready, taps only fast-forward it.
Task<> MultiRewardFlowPopup::WaitForTap() {
    if (_shownPiece && !_shownPiece->IsReady()) {
        _tapToContinue = false;
        co_await until([this] {
            if (_shownPiece && std::exchange(_tapToContinue, false)) _shownPiece->Hurry();
            return !_shownPiece || _shownPiece->IsReady();
        });
    }
    currencyTapGroup->FadeTo(1);
    co_await until([this] { return _tapToContinue; });
    _tapToContinue = false;
    currencyTapGroup->FadeTo(0, {0.3});
}

Task<> MultiRewardFlowPopup::PlayCurrencySequence(CurrencyTypes currency, std::string amountText) {
    const UICurrency& look =
        _configService->GetDynamicConfigOrEmpty<UICurrencySettings>(Counts().CampaignId()).GetCurrency(currency);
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
    const DisplayedCopyCounts::CardGain gain = Counts().Add(copies);
    const CardRarityTypes rarity = gain.Card.CardRarity();
    cardUIReward->SetCardData(gain.Card, /*forceLockedState*/ false, Counts().CampaignId());
    cardUIReward->SetFakeCardRewardAmount(gain.HeldAfter, copies.Amount);
    ShowSpecialRarity(rarity == CardRarityTypes::Special);
    co_await PlayCopies(cardUIReward.get(), &StageOf(cardUIReward->object()), int(rarity));
}

Task<> MultiRewardFlowPopup::PlayCustomMetaWumbleSequence(MetaWumbleCopies copies) {
    if (!metaWumbleUIReward) co_return;
    const DisplayedCopyCounts::WumbleGain gain = Counts().Add(copies);
    metaWumbleUIReward->get<IMetaWumbleRewardTile>()->SetMetaWumbleData(copies.Id, gain.WasUnowned,
                                                                        Counts().CampaignId());
    const Ref<CollectibleTile> tile = metaWumbleUIReward->get<CollectibleTile>();
    tile->SetFakeCardRewardAmount(gain.HeldAfter, copies.Amount);
    co_await PlayCopies(tile.get(), &StageOf(*metaWumbleUIReward), int(gain.Rarity));
    if (gain.Activates()) co_await PlayMagicWumbleActivationSequence(copies.Id);
}

Task<> MultiRewardFlowPopup::PlayCopies(CollectibleTile* tile, SlideParent* stage, int rarity) {
    publish(ChestOpeningCardSwipeEvent{.Rarity = rarity, .Sequence = _sequence});
    stage->SlideIn();
    tile->ShowRewardAmounts();
    co_await seconds(stagePause);
    {
        const Task<> countUp = tile->PlayCardRewardAmount();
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

// Returns whether the chest's rewards are shown one by one, and not all at once. At most one chest per request is shown
// this way: the one with the highest ChestType or, in a tie, the first of them.
bool MultiRewardFlowPopup::GivesOneByOne(const ChestRewardResults& chest) const {
    const ChestRewardResults* greatest = nullptr;
    for (const auto& result : _current->Message.AllResults) {
        const auto* each = dynamic_cast<const ChestRewardResults*>(result.get());
        if (each && (!greatest || each->ChestType > greatest->ChestType)) greatest = each;
    }
    return greatest == &chest && !_current->Message.LaysChestsOut;
}

Task<> MultiRewardFlowPopup::PlayChestRewardSequence(std::shared_ptr<const ChestRewardResults> chest) {
    _sequence = 0;
    _chestLeaving = {};
    SlideParent& stage = StageOf(chestOpeningUI->object());
    stage.SlideIn();
    co_await chestOpeningUI->StartSequence(chest, &Counts(), this, GivesOneByOne(*chest), _current->Message.HasAdOffer);
    stage.SlideOut();
    _chestLeaving = PutChestAway();
}

// Clears the chest once it has slid off-screen. The next result does not wait for this.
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

// Returns the card and its number of copies if the haul contains nothing else.
static std::optional<CardCopies> OnlyCardIn(const HaulResults& haul, const RewardedCopies& copies) {
    CardCopies all;
    for (const CardCopies& each : copies.Cards) {
        if (each.Id != copies.Cards.front().Id) return {};
        all = {each.Id, all.Amount + each.Amount};
    }
    if (copies.Cards.size() != haul.All.size()) return {};
    return all;
}

// Shows the haul's rewards together, and then each newly activated Wumble. If the haul contains only copies of one
// card, shows just that card.
Task<> MultiRewardFlowPopup::PlayHaul(std::shared_ptr<const HaulResults> haul) {
    const RewardedCopies collected = RewardKind::Of(*haul->RewardGiven).CopiesIn(*haul);
    if (const auto card = OnlyCardIn(*haul, collected)) co_return co_await PlayCustomCardSequence(*card);
    co_await PlayStep(haul);
    for (const MetaWumbleCopies& copies : collected.MetaWumbles) {
        if (Counts().Add(copies).Activates()) co_await PlayMagicWumbleActivationSequence(copies.Id);
    }
}

Task<> MultiRewardFlowPopup::PlayMagicWumbleActivationSequence(ElementId wumble) {
    const auto activation =
        MakeResults<RewardMetaWumbleActivationResults>(std::make_shared<RewardMetaWumbleActivation>());
    activation->MetaWumbleActivated = wumble;
    _tapToContinue = false;
    co_await Present(activation);
}

Task<> MultiRewardFlowPopup::PlaySequence(Result result, Ref<SceneObject> sequence) {
    SlideParent& stage = StageOf(*sequence);
    stage.SlideIn();
    co_await Ref<IRewardScreenStep>(sequence->get<IRewardScreenStep>())->Play(result);
    stage.SlideOut();
    co_await seconds(stagePause);
}

Task<> MultiRewardFlowPopup::PlayPiece(Result result, Ref<SceneObject> piece) {
    piece->setActive(true);
    _shownPiece = piece->get<IRewardScreenPiece>();
    _shownPiece->Setup(*result, Counts().ForceMainGame());
    co_await WaitForTap();
    std::exchange(_shownPiece, nullptr)->CleanUpSequence();
    piece->setActive(false);
}
