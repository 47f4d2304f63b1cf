#pragma once
#include "core/text/DurationText.h"
#include "engine/base/scope.h"
#include "rewards/ui/inventory/InventoryUsePopup.h"

class Button;
class ConfigService;
class Crew;
class GemPrices;
class ITimeService;
class IncomeGeneratorFactory;
class InputService;
class LockNote;
class ObstacleController;
class ObstacleFactory;
class ObstacleInstance;
class UILocLabelTextMesh;

// Time skips in the bag: the player chooses how many, sees the time, the gold and what is left of the obstacles, and
// may aim at one of those. Missing items are bought on the way.
class TimeSkipInventoryUseView : public BaseInventoryUseView {
public:
    ItemArchetype SupportedArchetype() const override { return ItemArchetype::TimeSkip; }
    void OnClose() override;
    bool TryUseOffPanelClick() override;

    void SetItemUseCount(int amount);  // it wraps around, from the highest to 1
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
    Ref<LockNote> _mostNote;  // where more are held than can be used at once
    bool _closeOnConsume = true;
    float _preSelectRoundUpThreshold = 0.5f;  // more than this share of an item is suggested as a whole one
    TimeFormatOptions _skipDurationFormat = TimeFormatOptions::SequentialNumbersOnly;

    // "Bridging" is while more are chosen than held.
    LocID _bridgingUseText, _nonBridgingUseText;  // [0]: the price in gems
    // {0}: of all that are chosen, {1}: of those held, {2}: of those missing.
    std::string _bridgingDurationPreviewFormat = "{1} <color=green>{2}</color>";
    std::string _nonBridgingDurationPreviewFormat = "{1}";
    // {0}: held, {1}: missing.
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
    FromLevel<InputService> _inputService;
    FromLevel<Crew> _crew;
    FromLevel<ObstacleFactory> _obstacles;
    FromLevel<ObstacleController> _obstacleController;
    FromLevel<IncomeGeneratorFactory> _incomeGenerators;
    FromLevel<GemPrices> _gemPrices;
    int _maxItemUsage = 1, _itemUseCount = 1;
};
