#include <utility>

#include "analytics/api/UpgradedItemAnalyticEvent.h"
#include "collections/api/IPetOutfits.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "engine/animation/motions.h"
#include "engine/animation/tween.h"
#include "engine/base/log.h"
#include "engine/canvas/group.h"
#include "engine/canvas/label.h"
#include "engine/particles/particle_system.h"
#include "localisation/LocManager.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/camera/WorldRenderingPause.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/cards/CardUpgradeDetailsUI.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/settings/UISettings.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Upgrades a card, and animates the change of its level and value. A tap skips the animation, unless the upgrade has
// unlocked an outfit, which is presented next. If the card cannot be upgraded, the popup does not open.
class CardUpgradePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowCardUpgradePopupEvent& request);
    void TapToSkip() { _wasTapped = true; }

protected:
    void OnShown() override;
    void OnHideCalled() override;

    Ref<CardUI> cardUI;
    Ref<RarityMarker> rarityMarker;
    Ref<UILocLabelTextMesh> cardDisplayText, cardLevelText, cardValueText;
    Ref<CanvasGroup> tapToCloseCanvasGroup;
    Ref<TweenAnimator> bonusValueTweenAnimator, cardUITweenAnimator;
    Ref<ParticleSystem> newValueParticle;
    Ref<AddressableImage> backgroundImage;
    Ref<Image> backgroundGradientImage;
    Ref<Rectangle> cardGroup, outfitGroup;
    Color newValueColor;
    double delayUpdateCardData = 0.4;

private:
    void ResetPages();
    void SetGeneratorData(Color valueColor);
    void ShowNewValues();
    Task<> StartUpgradeSequence();
    Task<> ShowUpgrade();
    Task<bool> IsSkippedWithin(double length);
    Task<> WaitForTap();
    Task<> ShowOutfit(IPetOutfitReveal* reveal);
    bool HasOutfit() const;

    Inject<ConfigService> _configService;
    Inject<CameraController> _cameraController;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<IPetOutfits> _outfits;
    Ref<CardInstance> _card;
    Callback<> _onFinished;
    WorldRenderingPause _renderingPause;
    Task<> _sequence;
    Motion _motion;
    bool _wasTapped = false;
};
}  // namespace

CONTENT(CardUpgradePopup, BASE(UIPanel_Popup), cardUI, rarityMarker, cardDisplayText, cardLevelText, cardValueText,
        tapToCloseCanvasGroup, bonusValueTweenAnimator, cardUITweenAnimator, newValueParticle, backgroundImage,
        backgroundGradientImage, cardGroup, outfitGroup, newValueColor, delayUpdateCardData, ACTION(TapToSkip))
OPENED_BY(CardUpgradePopup, POPUP_CARD_UPGRADE, UIShowCardUpgradePopupEvent)

static constexpr double EmphasisSeconds = 0.3, NewValueSeconds = 0.5, GlimpseSeconds = 0.2;
static constexpr Timing PromptFade{0.3}, PageTurn{0.3};
static constexpr float RaysBeyondPage = 420;

static void ReportUpgrade(const CardInstance& card, int oldLevel, const UIShowCardUpgradePopupEvent& request) {
    publish(UpgradedItemAnalyticEvent{
        .ObjectID = card.CardID(),
        .ObjectType = "card",
        .ObjectName = LocManager::GetTextViaLocHashID(card.CardData().CardDisplayName, LocLanguages::English),
        .ObjectRarity = std::string(enumName(card.CardRarity())),
        .UpgCost = {{"cards", card.GetTotalUpgradeCostCards(oldLevel, card.CardLevel())},
                    {"elixir", card.GetTotalUpgradeCostPotions(oldLevel, card.CardLevel())}},
        .UpgStartLv = oldLevel,
        .UpgEndLv = card.CardLevel(),
        .ObjectSource = request.Source,
        .SpecialTags = request.SpecialTags});
}

void CardUpgradePopup::OnShowPopup(const UIShowCardUpgradePopupEvent& request) {
    CardInstance* card = _cardService ? _cardService->GetCardInstance(request.CardID) : nullptr;
    if (!card) logError("There is no card '{}' to upgrade", request.CardID);
    if (!card || !card->CanUpgrade()) return request.OnFinished();

    const bool isCelebrated = !UISettings::DebugSkipAllRewardSequences;
    if (isCelebrated) {
        std::exchange(_onFinished, {})();  // finishes the previous request, if its upgrade is still being shown
        ShowPopup();
        HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
        _card = card;
        _onFinished = request.OnFinished;
        ResetPages();
        SetGeneratorData(Color());
        if (_outfits) _outfits->ClearOutfitRewarded();
    }
    const int oldLevel = card->CardLevel();
    publish(UpgradeCardEvent{card->CardID()});
    ReportUpgrade(*card, oldLevel, request);
    if (isCelebrated)
        _sequence = StartUpgradeSequence();
    else
        request.OnFinished();
}

void CardUpgradePopup::ResetPages() {
    _motion.stop();
    outfitGroup->object().setActive(false);
    cardGroup->setAnchoredPosition({});
    bonusValueTweenAnimator->Reset();
    cardUITweenAnimator->Reset();
    tapToCloseCanvasGroup->setAlpha(0);
    backgroundImage->SetSprite(_configService->NeedDynamicConfig<UIPopupsSettings>().BackgroundSpriteId);
    if (backgroundGradientImage)
        backgroundGradientImage->setColor(
            _configService->NeedDynamicConfig<UIScreensSettings>().ScreenForgroundGradientColor);
}

void CardUpgradePopup::SetGeneratorData(Color valueColor) {
    if (!_card) return;
    const CardData& data = _card->CardData();
    rarityMarker->SetRarity(data.RarityType);
    cardDisplayText->Set({LocID("Card_Title_swbnhdf"), {data.CardDisplayName, data.CardStatTypeName}});
    cardLevelText->Set({LocID("Level_dbcfgqk"), {std::to_string(_card->CardLevel())}});
    cardValueText->SetTextDirectly(CardValueText(*_card, _card->GetCurrentValueModifier()));
    cardValueText->TextMesh().setColor(valueColor);
    cardUI->SetCardData(*_card);
}

void CardUpgradePopup::ShowNewValues() {
    SetGeneratorData(newValueColor);
    newValueParticle->play();
    publish(UICardPopupCardUpgradedEvent());
}

Task<> CardUpgradePopup::StartUpgradeSequence() {
    _wasTapped = false;
    co_await ShowUpgrade();
    auto* reveal = outfitGroup->object().getBelow<IPetOutfitReveal>();
    if (reveal && HasOutfit()) co_await ShowOutfit(reveal);
    std::exchange(_onFinished, {})();
    UI_ClosePopup_Cancel();
}

Task<> CardUpgradePopup::ShowUpgrade() {
    using enum ImpactFeedbackStyle;
    if (co_await IsSkippedWithin(delayUpdateCardData)) {
        ShowNewValues();
        co_await seconds(GlimpseSeconds);
        co_return;
    }
    bonusValueTweenAnimator->Play();
    cardUITweenAnimator->Play();
    const bool isSkipped = co_await IsSkippedWithin(EmphasisSeconds);
    ShowNewValues();
    HapticsService::PlayHaptic(isSkipped ? Heavy : Light);
    if (isSkipped) {
        co_await seconds(GlimpseSeconds);
    } else if (!co_await IsSkippedWithin(NewValueSeconds)) {
        _motion = tween(*this, PromptFade, 0.f, 1.f, [this](float alpha) { tapToCloseCanvasGroup->setAlpha(alpha); });
        co_await WaitForTap();
        _motion.stop();
        tapToCloseCanvasGroup->setAlpha(0);
    }
    HapticsService::PlayHaptic(Light);
}

Task<bool> CardUpgradePopup::IsSkippedWithin(double length) {
    const double end = Game::current().time() + length;
    const auto isSkipped = [this] { return _wasTapped && !HasOutfit(); };
    co_await until([&] { return isSkipped() || Game::current().time() >= end; });
    co_return isSkipped();
}

Task<> CardUpgradePopup::WaitForTap() {
    co_await until([this] { return _wasTapped; });
    _wasTapped = false;
}

Task<> CardUpgradePopup::ShowOutfit(IPetOutfitReveal* reveal) {
    outfitGroup->object().setActive(true);
    const float distance = cardGroup->wayOut() + RaysBeyondPage;
    outfitGroup->setAnchoredPosition({distance, 0});
    reveal->Setup();
    _motion = tween(*this, PageTurn, 0.f, distance, [this, distance](float turned) {
        cardGroup->setAnchoredPosition({-turned, 0});
        outfitGroup->setAnchoredPosition({distance - turned, 0});
    });
    co_await endOf(_motion);
    co_await reveal->Play();
    if (_outfits) _outfits->ClearOutfitRewarded();
    _wasTapped = false;  // ignore taps made before the outfit was fully shown
    co_await WaitForTap();
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

bool CardUpgradePopup::HasOutfit() const { return _outfits && _outfits->HasOutfitRewarded(); }

void CardUpgradePopup::OnShown() { _renderingPause = WorldRenderingPause(*_cameraController); }

void CardUpgradePopup::OnHideCalled() {
    _sequence = {};
    if (auto* reveal = outfitGroup->object().getBelow<IPetOutfitReveal>()) reveal->CleanUpSequence();
    _renderingPause = {};
    std::exchange(_onFinished, {})();  // still pending if the popup was closed early
}
