#pragma once
#include <utility>

#include "core/application/InjectFromLevel.h"
#include "core/text/DurationText.h"
#include "level/api/DerizurodoruMessages.h"
#include "rewards/ui/SecondChancePopup.h"

class ChestContentsPreviewUI;
class DerizurodoruService;
class ITimeService;
class PriceButton;
class UILocLabelTextMesh;

// Shows the reward of a blossom that the workers cannot reach yet, and the time until it wilts.
class DerizUrodoruObstaclePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowDerizUrodoruPopupEvent& message);

protected:
    void OnHideCalled() override;

    Ref<ChestContentsPreviewUI> _chestContentsPreviewUI;
    Ref<UILocLabelTextMesh> _timerText;

private:
    void TimeUpdated();

    Inject<ITimeService> _timeService;
    InjectFromLevel<DerizurodoruService> _derizurodoruService;
    GridVector _blossomPosition;
};

// Offers to revive a wilted blossom by watering it, for gems. If the player declines, the blossom is removed.
class DerizurodoruExpiredPopup : public SecondChancePopup {
public:
    DerizurodoruExpiredPopup() : SecondChancePopup(TransactionClassificationTypes::FromDerizurodoruExtension) {}
    void OnShowPopup(const UIShowDerizurodoruExpiredPopupEvent& message);
    void UI_Yes();
    void UI_GiveUp();

protected:
    void ShowPrices() override;
    void OnSeen() override;

    Ref<PriceButton> _gemCostDisplay;
    Ref<UILocLabelTextMesh> _boughtTimeDisplay, _descriptionText;
    Ref<ChestContentsPreviewUI> _chestContentsPreviewUI;
    TimeFormatOptions _boughtTimeFormat = TimeFormatOptions::SequentialNumbersOnly;
    int _boughtTimeMaximumUnits = 2;

private:
    InjectFromLevel<DerizurodoruService> _derizurodoruService;
    GridVector _cell;
    Callback<bool> _onComplete;
    int _gemCost = 0;
};
