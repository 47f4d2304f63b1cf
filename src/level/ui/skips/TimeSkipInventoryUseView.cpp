#include <algorithm>
#include <cmath>

#include "core/save/CampaignProgress.h"
#include "core/text/DurationText.h"
#include "core/time/ITimeService.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/obstacles/ObstacleController.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerInstanceBase.h"
#include "level/workers/WorkerModelBase.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/input/InputService.h"
#include "rewards/api/ShortfallMessages.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"
#include "rewards/prices/GemPrices.h"
#include "rewards/ui/inventory/InventoryUsePopup.h"
#include "rewards/ui/inventory/SkipTexts.h"
#include "shop/api/OfferMessages.h"
#include "ui/widgets/LockNote.h"
#include "ui/widgets/buttons/ButtonColor.h"

namespace {
// The inventory view for using time skips. The player selects a quantity, and sees a preview of the skipped time, the
// gold earned and the damage to obstacles. Tapping an obstacle targets it. Missing items can be bought.
class TimeSkipInventoryUseView : public BaseInventoryUseView {
public:
    ItemArchetype SupportedArchetype() const override { return ItemArchetype::TimeSkip; }
    void OnClose() override;
    bool TryUseOffPanelClick() override;

    void SetItemUseCount(int amount);  // The amount wraps around between 1 and the maximum.
    void UI_AdjustUseQuantity(int delta) { SetItemUseCount(_itemUseCount + delta); }
    void UI_SetOwnedCount();
    void UI_ConsumeItems();

protected:
    void Awake() override;
    void ResetContent() override;
    void RefreshSpecialisedDisplay() override;

    Ref<Label> _itemUseQuantityDisplay, _skipDurationDisplay;
    Ref<UILocLabelTextMesh> _earnedPreviewDisplay, _useItemsButtonDisplay;
    Ref<Button> _useItemTrigger, _ownedCountTrigger;
    Ref<LockNote> _mostNote;  // explains that not all owned items can be used at once
    bool _closeOnConsume = true;
    float _preSelectRoundUpThreshold = 0.5f;  // the suggested quantity is rounded up if its fraction is above this
    TimeFormatOptions _skipDurationFormat = TimeFormatOptions::SequentialNumbersOnly;

    // The "bridging" texts are shown while more items are selected than the player owns.
    LocID _bridgingUseText, _nonBridgingUseText;  // the placeholder [0] is the price in gems
    // {0}: the duration of all selected items, {1}: of the owned ones, {2}: of the missing ones.
    std::string _bridgingDurationPreviewFormat = "{1} <color=green>{2}</color>";
    std::string _nonBridgingDurationPreviewFormat = "{1}";
    // {0}: the number of owned items, {1}: of missing items.
    std::string _bridgingQuantityDisplayFormat = "<color=red>{0}</color>", _nonBridgingQuantityDisplayFormat = "{0}";

private:
    float ItemSeconds() const;
    int SuggestedCount() const;
    int ItemsFor(TimeSpan time) const;
    std::string DurationOf(int items) const;
    void ConsumeTargets();
    const ObstacleInstance* FindTouchedObstacle() const;

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<CampaignProgress> _campaignProgress;
    InjectFromLevel<InputService> _inputService;
    InjectFromLevel<Crew> _crew;
    InjectFromLevel<ObstacleFactory> _obstacles;
    InjectFromLevel<ObstacleController> _obstacleController;
    InjectFromLevel<IncomeGeneratorFactory> _incomeGenerators;
    InjectFromLevel<GemPrices> _gemPrices;
    int _maxItemUsage = 1, _itemUseCount = 1;
};
}  // namespace

CONTENT(TimeSkipInventoryUseView, BASE(BaseInventoryUseView), _itemUseQuantityDisplay, _skipDurationDisplay,
        _earnedPreviewDisplay, _useItemsButtonDisplay, _useItemTrigger, _ownedCountTrigger, _mostNote, _closeOnConsume,
        _preSelectRoundUpThreshold, _skipDurationFormat, _bridgingUseText, _nonBridgingUseText,
        _bridgingDurationPreviewFormat, _nonBridgingDurationPreviewFormat, _bridgingQuantityDisplayFormat,
        _nonBridgingQuantityDisplayFormat, ACTION(UI_AdjustUseQuantity), ACTION(UI_SetOwnedCount),
        ACTION(UI_ConsumeItems))

void TimeSkipInventoryUseView::Awake() {
    on([this](const MissingResourcesPurchasedEvent& bought) {
        if (bought.Asker == this && running()) ConsumeTargets();
    });
}

void TimeSkipInventoryUseView::OnClose() { publish(ObstaclePreviewTimeSkipEvent::CLOSE); }

float TimeSkipInventoryUseView::ItemSeconds() const {
    return TimeSkipArchetypeUtility::GetSkipDurationMinutes(*_displayVariant) * 60;
}

void TimeSkipInventoryUseView::ResetContent() {
    const int most = _displayVariant->MaxUsageCount();
    _maxItemUsage = std::max(1, _displayVariant->CanBridgeUse ? most : std::min(Owned(), most));
    SetItemUseCount(std::clamp(SuggestedCount(), 1, _maxItemUsage));
}

// Suggests roughly enough items to skip the remaining work on the targeted obstacle. Without a target, suggests roughly
// enough to skip until the next obstacle breaks, but no more than the player owns.
int TimeSkipInventoryUseView::SuggestedCount() const {
    const ObstacleInstance* target = _targetPos ? _obstacles->TryGetAtPosition(*_targetPos) : nullptr;
    const auto left = target ? target->TimeTillDestroy() : std::nullopt;
    if (left && left->Ticks > 0) return ItemsFor(target->TimeTillWorkEnds());
    const int64_t untilNext = _obstacleController->GetTicksUntilNextDecisionPoint();
    return untilNext == INT64_MAX ? 1 : std::min(ItemsFor({untilNext}), Owned());
}

int TimeSkipInventoryUseView::ItemsFor(TimeSpan time) const {
    const double items = time.TotalSeconds() / ItemSeconds(), whole = std::floor(items);
    return Truncate<int>(std::min<double>(whole + (items - whole > _preSelectRoundUpThreshold), _maxItemUsage));
}

void TimeSkipInventoryUseView::SetItemUseCount(int amount) {
    _itemUseCount = ((amount - 1) % _maxItemUsage + _maxItemUsage) % _maxItemUsage + 1;
    RefreshSpecialisedDisplay();
}

void TimeSkipInventoryUseView::UI_SetOwnedCount() {
    SetItemUseCount(std::clamp(Owned(), 1, _maxItemUsage));
    if (Owned() > _maxItemUsage) _mostNote->Tell(_ownedCountTrigger->object(), LocID("Bag_Most"));
}

std::string TimeSkipInventoryUseView::DurationOf(int items) const {
    return items > 0 ? SkipTexts::Duration(ItemSeconds() * float(items), _skipDurationFormat) : "";
}

void TimeSkipInventoryUseView::RefreshSpecialisedDisplay() {
    const int owned = Owned(), missing = std::max(0, _itemUseCount - owned);
    const int64_t ticks = SecondsToTicks(double(ItemSeconds()) * _itemUseCount);
    _itemUseQuantityDisplay->setText(format("{}", _itemUseCount));
    _ownedCountTrigger->setInteractable(owned > 0);
    _quantityDisplay->setText(
        format(missing ? _bridgingQuantityDisplayFormat : _nonBridgingQuantityDisplayFormat, owned, missing));
    _skipDurationDisplay->setText(format(missing ? _bridgingDurationPreviewFormat : _nonBridgingDurationPreviewFormat,
                                         DurationOf(_itemUseCount), DurationOf(_itemUseCount - missing),
                                         DurationOf(missing)));
    const double income = _incomeGenerators->GetPredictedIncome(_timeService->NowTicks() + ticks);
    _earnedPreviewDisplay->SetSubstituteStrings(SkipTexts::GoldSubstrings(*_configService, income));
    const int gems = _gemPrices->CalculateGemCostForTimeSkip(ItemSeconds() / 60 * float(missing));
    _useItemsButtonDisplay->Set({missing ? _bridgingUseText : _nonBridgingUseText, {format("{}", gems)}});
    SetButtonColor(*_useItemTrigger, missing ? ButtonColor::Pink : ButtonColor::Blue);
    publish(ObstaclePreviewTimeSkipEvent(ticks));
}

bool TimeSkipInventoryUseView::TryUseOffPanelClick() {
    const ObstacleInstance* meant = FindTouchedObstacle();
    if (!meant) return false;
    if (!meant->IsBeingAttacked()) {
        publish(TriggerGenericFlyoutEvent{.Position = meant->IdPos().ToVec3XZ(), .Loc = LocID("Bag_NobodyDigs")});
        return false;
    }
    _targetPos = meant->IdPos();
    ResetContent();
    return true;
}

// Returns the tapped obstacle, or null. Tapping a worker selects the obstacle that the worker is digging at.
const ObstacleInstance* TimeSkipInventoryUseView::FindTouchedObstacle() const {
    const ITouchable* touched = _inputService->SearchForTargetTouchable(_inputService->GetSearchRay());
    if (!touched) return nullptr;
    for (const WorkerInstanceBase* worker : _crew->Members()) {
        if (worker->Model() == touched && worker->TargetPos())
            return _obstacles->TryGetAtPosition(*worker->TargetPos());
    }
    const auto& obstacles = _obstacles->RemainingObstaclesByList();
    const auto hit = std::ranges::find_if(obstacles, [&](auto* each) { return each->Model() == touched; });
    return hit == obstacles.end() ? nullptr : *hit;
}

void TimeSkipInventoryUseView::UI_ConsumeItems() {
    if (_campaignProgress->IsEventOver()) return OnCloseDisplay();  // workers do not dig after the event has ended
    const int missing = _itemUseCount - Owned();
    if (missing <= 0) return ConsumeTargets();
    publish(UIShowNotEnoughConsumablesPopupEvent{int(_displayVariant->Id), missing, this});
}

void TimeSkipInventoryUseView::ConsumeTargets() {
    publish(UIShowTimeSkipConsumeSequenceEvent{int(_displayVariant->Id), _itemUseCount, _targetPos});
    if (_closeOnConsume)
        OnCloseDisplay();
    else
        ResetContent();
}
