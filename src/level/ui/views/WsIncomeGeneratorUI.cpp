#include "level/ui/views/WsIncomeGeneratorUI.h"

#include <algorithm>

#include "ads/api/IncomeBoostMessages.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/animation/motions.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/texts.h"
#include "engine/particles/particle_system.h"
#include "level/api/ActivationMessages.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/pickups/HiddenPickupHints.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/input/InputService.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CardSettings.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/LockNote.h"
#include "ui/widgets/ShowForDuration.h"

CONTENT(WsIncomeGeneratorUI, incomeTxt, bonusCritText, incomeBackgroundImage, incomeFillImg, progressBlock,
        endlessSpinner, normalSpinner, collectButton, boostGlow, collectParticles, critParticles, critTweenAnimator,
        boostEffect, boostActiveColour, boostInactiveColour, numBoosterActivation, incomeBackgroundColour,
        upgradeButton, disabledUpgradeButton, tooDearNote, fullUpgradeEffect, currentLevelTxt, numUpgradeLevelsTxt,
        totalUpgradeCostTxt, upgradeMultiplierTxt, currentLevelFillImg, upgradeLevelFillImg, upgradeTweenAnimator,
        upgradeParticles, numUpgradeLevelsPurchasable, numUpgradeLevelsNonPurchasable, automateMarker,
        readyToAutomateMarker, automatedMarker, canUpgradeGroup, hasEnoughCardsGroup, canShowCardUpgrades,
        ACTION(Btn_TryUpgradeIncomeGenerator), ACTION(Btn_DisabledIncomeGeneratorUpgradeBtnClicked),
        ACTION(Btn_TryCollectIncomeGenerator), ACTION(Btn_Automate), ACTION(ShowBoostGlow))

// Updates the displayed value, and returns whether it has changed.
template <class T>
static bool isNews(T& shown, T value) {
    return std::exchange(shown, value) != value;
}

void WsIncomeGeneratorUI::Awake() {
    constexpr float longBoostSeconds = 5;
    HideIncomeCrit();
    incomeBackgroundImage->setColor(incomeBackgroundColour);
    upgradeTweenAnimator->object().setActive(false);
    on(upgradeTweenAnimator->OnComplete(), [this] { upgradeTweenAnimator->object().setActive(false); });
    on(&WsIncomeGeneratorUI::OnBoosterAllowEffects);
    on([this](const BoosterShowLongEffectsEvent&) { boostEffect->Show(longBoostSeconds); });
    on([this](const CardUpdatedEvent& card) { OnCardUpdated(card.CardID); });
    // forces both numbers to be rewritten in the new language's format
    on(Texts::current().onLanguageChanged, [this] { _income = _totalUpgradeCost = -1; });
}

void WsIncomeGeneratorUI::SetIdPos(GridVector idPos) {
    _idPos = idPos;
    const UICurrency& gold = _configService->NeedDynamicConfig<UICurrencySettings>().GetCurrency(CurrencyTypes::Gold);
    _goldSign = format("<sprite name={}> ", gold.CurrencyTextAtlasName);
}

void WsIncomeGeneratorUI::Refresh(const IncomeGeneratorInstance& generator, double currentFunds, bool freeCoinMode,
                                  double boost) {
    _generator = &generator;
    if (!generator.IsGeneratingIncome()) return;  // The view is hidden, and is refreshed when it appears.
    ShowIncome(boost);
    ShowAutomation();
    ShowUpgrade(currentFunds, freeCoinMode);
    ShowCardHints();
}

void WsIncomeGeneratorUI::ShowIncome(double boost) {
    if (isNews(_income, _generator->GetCurrentIncomePerCycle(_generator->LevelIndex())))
        incomeTxt->setText(ToAbbreviatedString(_income));
    incomeTxt->setColor(boost > 1 ? boostActiveColour : boostInactiveColour);
    const bool waits = _generator->ManuelGenerated();
    collectButton->setActive(waits);
    progressBlock->setActive(!waits);
}

// Shows one of three markers: automated, ready to automate, or better card needed. The marker is hidden if there is no
// card that it could open. The starter building needs no card, so it has no marker.
void WsIncomeGeneratorUI::ShowAutomation() {
    const bool isAutomated = _generator->GeneratorState() == IncomeGeneratorStates::Automated;
    const bool isReady = !isAutomated && _generator->Cards.CanBeAutomated();
    readyToAutomateMarker->setActive(isReady);
    automateMarker->setActive(!isAutomated && !isReady && _generator->Cards.GetAutomationCard());
    automatedMarker->setActive(isAutomated && !_generator->IsStarterBuilding && CardsAreUnlocked() &&
                               _generator->Cards.HasAny());
}

// One tap buys as many levels as the player can afford, up to the next milestone.
void WsIncomeGeneratorUI::ShowUpgrade(double currentFunds, bool freeCoinMode) {
    const IncomeGeneratorSettings& settings = _generator->Settings;
    const int level = _generator->LevelIndex();
    const int rate = settings.GetMilestoneRateForLevel(level);
    const int done = settings.GetMilestoneIndexForLevel(level).levelsThisMilestone;
    const UpgradeBatch batch =
        settings.GetNumPossibleUpgradesForBudget(level, freeCoinMode, currentFunds, 1, rate - done);
    const bool isAffordable = freeCoinMode || currentFunds >= batch.totalUpgradeCost;

    _canUpgradeToNextMilestone = isAffordable && batch.count >= rate - done;
    fullUpgradeEffect->setActive(_canUpgradeToNextMilestone);
    upgradeButton->setInteractable(isAffordable);
    disabledUpgradeButton->setActive(!isAffordable);

    if (isNews(_levelIndex, level)) currentLevelTxt->Set({LocID("Building_Level"), {std::to_string(level + 1)}});
    if (isNews(_numPossibleUpgrades, batch.count))
        numUpgradeLevelsTxt->Set({LocID("Building_MoreLevels"), {std::to_string(batch.count)}});
    if (isNews(_totalUpgradeCost, batch.totalUpgradeCost))
        totalUpgradeCostTxt->setText(_goldSign + ToAbbreviatedString(_totalUpgradeCost));
    numUpgradeLevelsTxt->TextMesh().setColor(isAffordable ? numUpgradeLevelsPurchasable
                                                          : numUpgradeLevelsNonPurchasable);
    currentLevelFillImg->setAmount(float(done + 1) / float(rate + 1));
    upgradeLevelFillImg->setAmount(float(done + 1 + (isAffordable ? batch.count : 0)) / float(rate + 1));
}

void WsIncomeGeneratorUI::SetIncomeFill(float share) {
    if (share < incomeFillImg->amount()) return _cycle.JumpTo(*incomeFillImg, share);  // a new cycle has started
    _cycle.SlideTo(*incomeFillImg, share);
}

void WsIncomeGeneratorUI::SetIncomeFillCapped(bool capped) {
    if (endlessSpinner) endlessSpinner->setActive(capped);
    if (normalSpinner) normalSpinner->setActive(!capped);
}

void WsIncomeGeneratorUI::PlayIncomeCrit(double critAmount) {
    bonusCritText->setText("+" + ToAbbreviatedString(critAmount));
    bonusCritText->object().setActive(true);
    critTweenAnimator->Play();
    critParticles->play();
}

void WsIncomeGeneratorUI::HideIncomeCrit() { bonusCritText->object().setActive(false); }

// Makes uncollected gold sparkle once a second.
void WsIncomeGeneratorUI::Update() {
    if (!collectParticles->running()) return;
    _collectParticleTimer += Game::current().frameTime();
    if (_collectParticleTimer < 1) return;
    _collectParticleTimer = 0;
    collectParticles->play();
}

void WsIncomeGeneratorUI::Btn_TryUpgradeIncomeGenerator() {
    if (!InputService::CanTap() || !_generator) return;
    if (_canUpgradeToNextMilestone) {
        const double multiplier = _generator->Settings.GetMilestoneMultiplierForLevel(_levelIndex);
        upgradeMultiplierTxt->setText("x" + ToNormalSeparatorString(multiplier));
        upgradeTweenAnimator->object().setActive(true);
        upgradeTweenAnimator->Play();
        upgradeParticles->play();
    }
    Flash(numUpgradeLevelsPurchasable, 0);
    onUpgradeClicked(_numPossibleUpgrades, upgradeButton->object().position());
}

void WsIncomeGeneratorUI::Btn_DisabledIncomeGeneratorUpgradeBtnClicked() {
    onUpgradeClickedFailure();
    tooDearNote->Tell(upgradeButton->object(), LocID("NotEnoughGold"));
}

void WsIncomeGeneratorUI::Btn_TryCollectIncomeGenerator() {
    if (InputService::CanTap() && !HiddenPickupHints::TakeUnderFinger()) onCollectClicked(object().position());
}

void WsIncomeGeneratorUI::Btn_Automate() {
    if (!InputService::CanTap() || !_generator) return;
    if (_generator->GeneratorState() == IncomeGeneratorStates::Automated) return OpenCard();
    publish(UIShowFactoryAutomatePopupEvent{_idPos});
}

bool WsIncomeGeneratorUI::CardsAreUnlocked() const {
    return object().scope().get<SystemUnlockingService>().CheckIsUnlocked(SystemUnlockingTypes::CardsScreen);
}

void WsIncomeGeneratorUI::OnCardUpdated(const std::string& cardId) {
    if (!_generator) return;
    const auto& linked = _generator->Settings.CardDirectIncomeMultipliers;
    if (std::ranges::any_of(linked, [&](const Asset<CardData>& card) { return card.name() == cardId; }))
        ShowCardHints();
}

void WsIncomeGeneratorUI::ShowCardHints() {
    if (!canShowCardUpgrades) return;
    const bool shows = _generator->GeneratorState() == IncomeGeneratorStates::Automated && CardsAreUnlocked();
    const bool canUpgrade = shows && !_generator->Cards.CanUpgradeAnyLinkedCards().empty();
    canUpgradeGroup->setActive(canUpgrade);
    hasEnoughCardsGroup->setActive(shows && !canUpgrade &&
                                   !_generator->Cards.HasEnoughCardsToUpgradeAnyLinkedCards().empty());
}

void WsIncomeGeneratorUI::OpenCard() {
    if (!CardsAreUnlocked()) return;
    const std::string id = _generator->Cards.NearestToUpgrade().name();
    publish(UIShowCardInfoPopupEvent{.CardID = id, .Source = "Factory"});
    publish(ClaimAnalyticEvent{.ClaimSource = "FactoryCardInfo|" + id});
}

void WsIncomeGeneratorUI::OnBoosterAllowEffects(const BoosterAllowEffectsEvent& allowed) {
    if (running() && allowed.IsFor(_idPos)) Flash(numBoosterActivation, 0.2);
}

void WsIncomeGeneratorUI::Flash(Color colour, double delay) {
    const auto tint = [this](Color from, Color to) {
        return tween(*this, {0.2}, from, to, [this](Color now) { incomeBackgroundImage->setColor(now); });
    };
    _flash.stop();
    _flash = MotionSequence(*this)
                 .pause(delay)
                 .add(tint(incomeBackgroundColour, colour))
                 .add(tint(colour, incomeBackgroundColour));
    punchScale(*this, *progressBlock, {.by = {0.3f, 0.3f, 0.3f}, .delay = delay});
}
