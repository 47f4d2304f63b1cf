// Tutorial conditions about open panels.
#include <algorithm>

#include "collections/outfits/PetOutfitsService.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/conditions/FTUECondition.h"
#include "ui/TollmarkUIPanelService.h"

namespace {
class FTUECondition_IsPanelOpen : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override { return _panelService->ActivePanels().Contains(_panel); }
    std::string Failure() override { return format("Failed: {} is not open", _panel.ToString()); }

    PanelID _panel{};

private:
    InjectFromLevel<TollmarkUIPanelService> _panelService;
};

// Met while the card info popup shows a card that unlocks a pet outfit, and the player does not have that outfit yet.
class FTUECondition_OpenedDizurCardInfoPopup : public CheckedPerTick<CheckFTUEEvent> {
protected:
    void Initialise() override {
        CheckedPerTick::Initialise();
        _isCorrectCard = false;
        Listen<UIShowCardInfoPopupEvent>(
            [this](const UIShowCardInfoPopupEvent& popup) { _isCorrectCard = IsCorrect(popup.CardID); });
    }
    bool HaveConditionsBeenMet() override {
        return _isCorrectCard && _panelService->ActivePanels().Contains(TollmarkPanelIds::POPUP_CARD_INFO);
    }
    std::string Failure() override { return "Failed: Card Info Popup is not open"; }

    bool OnlyAllowForOwned = false;

private:
    bool IsCorrect(const std::string& cardId) const {
        const CardInstance* card = _cardService->GetCardInstance(cardId);
        if (OnlyAllowForOwned && !(card && card->OwnsCard())) return false;
        return std::ranges::any_of(_outfits->AllOutfits(), [&](const PetOutfitInstance& outfit) {
            return !outfit.IsUnlocked() && outfit.Data.CardRequiredToUnlock.name() == cardId;
        });
    }

    InjectFromLevel<TollmarkUIPanelService> _panelService;
    InjectFromLevel<PetOutfitsService> _outfits;
    InjectFromLevel<CardService> _cardService;
    bool _isCorrectCard = false;
};
}  // namespace

CONTENT(FTUECondition_IsPanelOpen, _panel)
CONTENT(FTUECondition_OpenedDizurCardInfoPopup, OnlyAllowForOwned)
