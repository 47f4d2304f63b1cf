#include <utility>

#include "collections/api/MetaWumbleSettings.h"
#include "collections/api/PetOutfitMessages.h"
#include "collections/outfits/PetOutfitSettings.h"
#include "collections/outfits/PetOutfitsService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/SaveMessages.h"
#include "debug/pages/level/BaseLevelDebugOptions.h"
#include "debug/pages/rewards/CardSaveEditor.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CardSettings.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"

namespace {

// Base class of the two debug pages for the pet's outfits.
class OutfitPage : public BaseLevelDebugOptions {
protected:
    using Outfit = const PetOutfitInstance*;

    template <class Show>
    void OfSelected(std::string name, Show show) {
        value(std::move(name), [this, show] {
            const std::optional<Outfit> outfit = _outfits.Selected();
            return outfit ? DebugText(show(**outfit)) : "";
        });
    }
    // Returns the name of the card or Wumble that unlocks the outfit, or an empty string if there is none.
    static std::string UnlockerOf(const PetOutfitData& outfit) {
        return outfit.CardRequiredToUnlock ? outfit.CardRequiredToUnlock.name()
                                           : outfit.MetaWumbleRequiredToUnlock.name();
    }
    void GrantSelected() {
        if (const auto outfit = _outfits.Selected()) Grant({*outfit});
    }
    void GrantAll() { Grant(_outfits.All()); }
    void RemoveAll(bool withCards);
    static void Announce() {
        publish(PetOutfitsUpdatedEvent());
        publish(SaveGameEvent());
    }

    Inject<PetOutfitsService> _service;
    Inject<CardService> _cardService;
    ListCursor<Outfit> _outfits{[this] {
                                    std::vector<Outfit> all;
                                    for (const PetOutfitInstance& outfit : _service->AllOutfits())
                                        all.push_back(&outfit);
                                    return all;
                                },
                                [](Outfit outfit) { return outfit->ID; }};

private:
    static void Grant(const std::vector<Outfit>& outfits) {
        for (const Outfit outfit : outfits) publish(GrantNewPetOutfitEvent{outfit->ID});
        Announce();
    }
};

void OutfitPage::RemoveAll(bool withCards) {
    for (const Outfit each : _outfits.All()) {
        if (!each->IsUnlocked() || each->Data.UnlockByDefault) continue;
        PetOutfitInstance& outfit = *_service->FindOutfit(each->ID);
        const Saved<PetOutfitGroupSave> group = std::exchange(outfit.GroupSaveData, {});
        std::erase_if(group->Outfits, [&](const auto& record) { return record->OutfitID == outfit.ID; });
        outfit.SaveData = {};
        group->LastSelectOutfit = 0;
        if (group->Outfits.empty()) {
            std::erase_if(_service->PetOutfitSaveData()->UnlockedOutfits,
                          [&](const auto& record) { return record.get() == group.get(); });
            for (PetOutfitInstance* variant : _service->VariantsOf(outfit.GroupData)) variant->GroupSaveData = {};
        }
        if (withCards && outfit.Data.CardRequiredToUnlock)
            CardSaveEditor{*_playerDataService->MainSection<AllCardSaveData>(), *_cardService}.Remove(
                outfit.Data.CardRequiredToUnlock.name());
    }
    for (const Outfit outfit : _outfits.All()) {
        const PetOutfitInstance* worn = _service->SelectedPetOutfit();
        if (worn && !worn->IsUnlocked() && outfit->IsUnlocked()) publish(SelectNewOutfitEvent{outfit->ID});
    }
    if (withCards) publish(CardsUpdatedEvent());
    Announce();
}

}  // namespace

// Adds the outfits to the pet's category in the debug console. PetRaceDebugs adds the bone race to the same category.
class PetWumbleDebugs : public OutfitPage {
public:
    PetWumbleDebugs() {
        category("Pet Wumble Options", 1);
        button("GrantAndroidOutfit", [this] { Buy("GameData/debug/Android_Outfit_IAPData"); });
        button("GrantPirateOutfit", [this] { Buy("GameData/debug/Pirate_Outfit_IAPData"); });
        OfSelected("SelectedOutfit", [](const PetOutfitInstance& outfit) {
            return format("{} Owned = {}", outfit.ID, DebugText(outfit.IsUnlocked()));
        });
        OfSelected("HowToUnlockOutfit", [](const PetOutfitInstance& outfit) -> std::string {
            if (outfit.Data.UnlockByDefault) return "Unlocked By Default";
            if (UnlockerOf(outfit.Data).empty()) return "Does not unlock by a Card or Magic Wumble upgrade";
            return format("Upgrade {} to Level {}", UnlockerOf(outfit.Data), outfit.Data.LevelOfCardToUnlock);
        });
        button("NextOutfitItem", [this] { _outfits.Step(1); });
        button("PreviousOutfitItem", [this] { _outfits.Step(-1); });
        button("UnlockSelectedOutfit", [this] { GrantSelected(); });
        button("UnlockAllOutfits", [this] { GrantAll(); });
        button("RemoveAllOutfits", [this] { RemoveAll(false); });
    }

private:
    void Buy(std::string_view name) {
        const IAPData& product = *Asset<IAPData>(name);
        run(_iapService->PurchaseItem(product,
                                      {.classification = TransactionClassificationTypes::FromStore,
                                       .productParameters = {.sku = product.ProductId(), .name = product.name()},
                                       .forceMainGame = true}));
    }

    Inject<IAPService> _iapService;
};
DEBUG_PAGE(PetWumbleDebugs, MainCampaignLevel)

// Debug page for the pet's outfits and the cards that unlock them.
class PetOutfitDebugs : public OutfitPage {
public:
    PetOutfitDebugs() {
        category("Pet Outfit Options");
        value("OutfitItem", [this] { return _outfits.SelectedName(""); });
        OfSelected("IsOwned", [](const PetOutfitInstance& outfit) { return outfit.IsUnlocked(); });
        OfSelected("CardToUpgradeToUnlock", [](const PetOutfitInstance& outfit) -> std::string {
            if (outfit.Data.UnlockByDefault) return "Unlocked By Default";
            return UnlockerOf(outfit.Data).empty() ? "Does not unlock by a card upgrade" : UnlockerOf(outfit.Data);
        });
        OfSelected("UnlockLevel", [](const PetOutfitInstance& outfit) { return outfit.Data.LevelOfCardToUnlock; });
        button("PreviousOutfitItem", [this] { _outfits.Step(-1); });
        button("NextOutfitItem", [this] { _outfits.Step(1); });
        button("ChangeOutfit", [this] {
            if (const auto outfit = _outfits.Selected()) publish(SelectNewOutfitEvent{(*outfit)->ID});
        });
        button("GrantSelectedOutfit", [this] { GrantSelected(); });
        button("GrantAllOutfits", [this] { GrantAll(); });
        button("RemoveAllOutfitsAndLinkedCards", [this] { RemoveAll(true); });
        button("GrantSurypAndCards", &PetOutfitDebugs::GrantSyrupAndCards);
    }

private:
    void GrantSyrupAndCards() {
        publish(GrantCurrencyEvent{.Type = CurrencyTypes::Syrup, .Amount = 10'000});
        for (const Outfit outfit : _outfits.All()) {
            if (const auto& card = outfit->Data.CardRequiredToUnlock)
                publish(GrantCardsEvent{.AllCardsToGrant = {{card.name(), 1000}}});
        }
        publish(CardsUpdatedEvent());
        Announce();
    }
};
DEBUG_PAGE(PetOutfitDebugs, MainCampaignLevel)
