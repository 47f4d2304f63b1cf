// Conditions on what the player has open.
#include "tutorial/conditions/InterfaceConditions.h"

#include <algorithm>

#include "collections/outfits/PetOutfitsService.h"
#include "engine/canvas/back_key.h"
#include "hud/api/HudPanelIds.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "tutorial/api/FTUEMessages.h"
#include "ui/TollmarkUIPanelService.h"

bool FTUECondition_PlayerIsNotNavigatingUI::HaveConditionsBeenMet() {
    return _panelService->NotShowingPanels(_allowedPanelIds, &_obstructivePanelIDs) && !BackKeyCatcher::anyRuns();
}

std::string FTUECondition_PlayerIsNotNavigatingUI::Failure() {
    std::string panels;
    for (PanelID id : _obstructivePanelIDs) panels += (panels.empty() ? "" : ", ") + id.ToString();
    return "Failed: Player is navigating UI " + panels;
}

namespace {
class FTUECondition_HUDPanelIsActive : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override { return _panelService->GetHudActivePanel() == _expectedHudStatePanel; }
    std::string Failure() override { return "Failed"; }

    PanelID _expectedHudStatePanel = TollmarkPanelIds::HUD;
    FromLevel<TollmarkUIPanelService> _panelService;
};

// The player has opened a card that unlocks an outfit of the pet.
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
            return outfit.Data.CardRequiredToUnlock.name() == cardId;
        });
    }

    FromLevel<TollmarkUIPanelService> _panelService;
    FromLevel<PetOutfitsService> _outfits;
    FromLevel<CardService> _cardService;
    bool _isCorrectCard = false;
};
}  // namespace

CONTENT(FTUECondition_PlayerIsNotNavigatingUI, _allowedPanelIds)
CONTENT(FTUECondition_HUDPanelIsActive, _expectedHudStatePanel)
CONTENT(FTUECondition_OpenedDizurCardInfoPopup, OnlyAllowForOwned)
