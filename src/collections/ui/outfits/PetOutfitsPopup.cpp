#include <algorithm>

#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/IMetaWumbleInfo.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/PetOutfitMessages.h"
#include "collections/outfits/PetOutfitSettings.h"
#include "collections/outfits/PetOutfitsService.h"
#include "collections/ui/outfits/PetOutfitOptionButton.h"
#include "core/application/InjectFromLevel.h"
#include "core/save/SaveMessages.h"
#include "engine/input/pointer.h"
#include "localisation/LocStruct.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/CardMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/cards/CardInText.h"
#include "rewards/ui/cards/CardUI.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/rigs/CharacterImage.h"

namespace {
// The pet's wardrobe: a tile for each visible group, an animated preview, and the variants of the previewed group.
// Tapping an outfit equips it or, if it is locked, shows how to unlock it. Outfits that have been viewed lose their
// badges.
class PetOutfitsPopup : public UIPanel_Popup {
public:
    PetOutfitsPopup();
    void OnShowPopup(const UIShowPetOutfitsPopupEvent& request);
    void UI_ShowLinkedCardButton();
    void UI_ShowLinkedMetaWumbleButton();

protected:
    void Update() override;
    void OnSeen() override;
    void OnHideCalled() override;

    Ref<PooledItems> groupButtons;
    std::vector<Ref<PetOutfitOptionButton>> petOutfitVarients;
    Ref<PetOutfitOptionButton> selectedOutfitButton;
    Ref<CharacterImage> petImage;
    Ref<UILocLabelTextMesh> outfitTitle, lockedMessage, toolTipMessage;
    Ref<RarityMarker> rarityMarker;
    Ref<SceneObject> cardButton, wumbleButton;
    Ref<SceneObject> toolTip, toolTipArrow;  // only the arrow moves to the tapped tile

private:
    PetOutfitInstance* Previewed() const;
    void SetupAllOutfitButtons();
    void SetupSelectedOutfit(PetOutfitInstance& outfit);
    void SetupVariantButtons(const PetOutfitInstance& previewed);
    void UpdateAllOutfits();
    void ClearAllGroupBadging();
    void SelectOutfit(PetOutfitInstance& ofGroup);
    void SelectVariant(int index);
    Task<> ShowLockedToolTip(Ref<PetOutfitOptionButton> button);
    PetOutfitInstance& FaceOf(const PetOufitGroupData& group) const;
    LocStruct Requirement(const PetOutfitData& outfit, LocID ofCard, LocID ofWumble) const;
    int GetTotalCardsToUnlock(const PetOutfitData& outfit) const;
    int GetTotalWumblesToUnlock(const PetOutfitData& outfit) const;

    InjectFromLevel<PetOutfitsService> _outfits;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<IMetaWumbleInfo> _wumbles;
    Task<> _toolTipTime;
};
}  // namespace

CONTENT(PetOutfitsPopup, BASE(UIPanel_Popup), groupButtons, petOutfitVarients, selectedOutfitButton, petImage,
        outfitTitle, lockedMessage, toolTipMessage, rarityMarker, cardButton, wumbleButton, toolTip, toolTipArrow,
        ACTION(UI_ShowLinkedCardButton), ACTION(UI_ShowLinkedMetaWumbleButton))
OPENED_BY(PetOutfitsPopup, POPUP_PET_OUTFITS, UIShowPetOutfitsPopupEvent)

static constexpr double ToolTipDelay = 0.02, ToolTipSeconds = 3;

PetOutfitsPopup::PetOutfitsPopup() {
    on([this](const NewPetOutfitSelectedEvent&) {
        if (Previewed()) SetupSelectedOutfit(*_outfits->SelectedPetOutfit());
    });
    on([this](const PetOutfitsUpdatedEvent&) {
        if (Previewed()) UpdateAllOutfits();
    });
}

// Returns the outfit in the preview, or null while the popup is closed.
PetOutfitInstance* PetOutfitsPopup::Previewed() const {
    return selectedOutfitButton ? selectedOutfitButton->Outfit() : nullptr;
}

void PetOutfitsPopup::OnShowPopup(const UIShowPetOutfitsPopupEvent&) {
    if (IsShown() || !_outfits || !_outfits->SelectedPetOutfit()) return;
    toolTip->setActive(false);
    _outfits->PetOutfitSaveData()->ShowBadging = false;
    publish(PetOutfitsUpdatedEvent());
    SetupAllOutfitButtons();
    SetupSelectedOutfit(*_outfits->SelectedPetOutfit());
    ShowPopup();
}

void PetOutfitsPopup::SetupAllOutfitButtons() {
    groupButtons->Clear();
    for (const Asset<PetOufitGroupData>& group : _outfits->PetOutfitSettings().AllPetGroups) {
        const std::vector<PetOutfitInstance*> variants = _outfits->VariantsOf(*group);
        if (std::ranges::none_of(variants, &PetOutfitInstance::IsVisible)) continue;
        PetOutfitInstance& first = *variants.front();
        const int last = first.GetLastSelectedIndex();
        if (last < 0 || last >= std::ssize(variants)) first.GroupSaveData->LastSelectOutfit = 0;

        auto& button = groupButtons->Add<PetOutfitOptionButton>();
        button.object().name = group.name();
        button.SetInstance(&first);
        button.SetupOutfitButton([this, &button] { SelectOutfit(*button.Outfit()); });
    }
}

void PetOutfitsPopup::SetupSelectedOutfit(PetOutfitInstance& outfit) {
    const PetOutfitData& data = outfit.Data;
    if (&outfit != Previewed()) petImage->Show(data.CharacterVisualElement, "RewardClaim");
    rarityMarker->SetOutfitRarity(data.RarityType);
    outfitTitle->Set(data.OutfitDisplayName);
    cardButton->setActive(bool(data.CardRequiredToUnlock));
    wumbleButton->setActive(bool(data.MetaWumbleRequiredToUnlock));
    ClearAllGroupBadging();  // before the preview changes to another group
    selectedOutfitButton->SetInstance(&outfit);
    selectedOutfitButton->Highlighted(outfit.IsSelected);
    SetupVariantButtons(outfit);
    UpdateAllOutfits();
}

void PetOutfitsPopup::SetupVariantButtons(const PetOutfitInstance& previewed) {
    const std::vector<PetOutfitInstance*> variants = _outfits->VariantsOf(previewed.GroupData);
    for (size_t index = 0; index < petOutfitVarients.size(); ++index) {
        PetOutfitOptionButton& button = *petOutfitVarients[index];
        const bool isShown = index < variants.size() && variants[index]->IsVisible();
        button.object().setActive(isShown);
        button.SetInstance(isShown ? variants[index] : nullptr);
        button.SetupOutfitButton([this, index] { SelectVariant(int(index)); });
    }
}

void PetOutfitsPopup::UpdateAllOutfits() {
    PetOutfitInstance& previewed = *Previewed();
    _outfits->PetOutfitSaveData()->ShowBadging = false;
    if (previewed.GroupSaveData) previewed.GroupSaveData->ShowBadging = false;
    for (int index = 0; index < groupButtons->Count(); ++index) {
        auto& button = groupButtons->At<PetOutfitOptionButton>(index);
        const PetOufitGroupData& group = button.Outfit()->GroupData;
        PetOutfitInstance& shown = FaceOf(group);
        button.SetInstance(&shown);
        button.Highlighted(&group == &previewed.GroupData);
        button.UpdateOutfit(&group == &_outfits->SelectedPetOutfit()->GroupData,
                            shown.GroupSaveData && shown.GroupSaveData->ShowBadging);
    }
    for (const Ref<PetOutfitOptionButton>& button : petOutfitVarients) {
        const PetOutfitInstance* variant = button->Outfit();
        if (!variant) continue;
        button->UpdateOutfit(variant->IsSelected, variant->ShowBadging());
        button->Highlighted(variant->IsSelected);
    }
    selectedOutfitButton->UpdateOutfit(false, false);
    if (!previewed.IsUnlocked())
        lockedMessage->Set(Requirement(previewed.Data, LocID("Outfit_NeedsCard"), LocID("Outfit_NeedsWumble")));
}

// Returns the outfit to show on a group's tile: the most recently selected variant or, if that is locked, preferably
// one that the player owns.
PetOutfitInstance& PetOutfitsPopup::FaceOf(const PetOufitGroupData& group) const {
    const std::vector<PetOutfitInstance*> variants = _outfits->VariantsOf(group);
    PetOutfitInstance* const last = variants.at(size_t(variants.front()->GetLastSelectedIndex()));
    const auto owned = std::ranges::find_if(variants, &PetOutfitInstance::IsUnlocked);
    return last->IsUnlocked() || owned == variants.end() ? *last : **owned;
}

// Marks the outfits of the previewed group as seen. Their tiles keep the badges until the next update.
void PetOutfitsPopup::ClearAllGroupBadging() {
    if (!Previewed() || !Previewed()->GroupSaveData) return;
    for (const Record<PetOutfitSave>& record : Previewed()->GroupSaveData->Outfits) record->ShowBadging = false;
}

void PetOutfitsPopup::SelectOutfit(PetOutfitInstance& ofGroup) {
    if (!Previewed()) return;
    if (ofGroup.IsUnlocked()) return publish(SelectNewOutfitEvent{ofGroup.ID});
    SetupSelectedOutfit(ofGroup);
}

void PetOutfitsPopup::SelectVariant(int index) {
    const Ref<PetOutfitOptionButton>& button = petOutfitVarients[size_t(index)];
    PetOutfitInstance& variant = *button->Outfit();
    if (!variant.IsUnlocked()) {
        _toolTipTime = ShowLockedToolTip(button);
        return;
    }
    publish(SelectNewOutfitEvent{variant.ID});
}

// Shows the tooltip after a short delay, because any touch hides it, including the tap that requested it.
Task<> PetOutfitsPopup::ShowLockedToolTip(Ref<PetOutfitOptionButton> button) {
    co_await seconds(ToolTipDelay);
    if (!button->Outfit()) co_return;
    toolTip->setActive(true);
    publish(PetOutfitTooltipShownEvent());
    Vec3 place = toolTipArrow->position();
    place.x = button->object().position().x;
    toolTipArrow->setPosition(place);
    toolTipMessage->Set(Requirement(button->Outfit()->Data, LocID("Outfit_TipCard"), LocID("Outfit_TipWumble")));
    co_await seconds(ToolTipSeconds);
    toolTip->setActive(false);
}

void PetOutfitsPopup::Update() {
    if (toolTip->active() && Pointer::current().pressed()) toolTip->setActive(false);
}

static LocStruct WithMissing(const LocStruct& needs, int count, LocID missing) {
    return count > 0 ? LocStruct(missing, {needs, std::to_string(count)}) : needs;
}

LocStruct PetOutfitsPopup::Requirement(const PetOutfitData& outfit, LocID ofCard, LocID ofWumble) const {
    const std::string level = std::to_string(outfit.LevelOfCardToUnlock);
    if (const auto& wumble = outfit.MetaWumbleRequiredToUnlock)
        return WithMissing({ofWumble, {wumble->DisplayName, level}}, GetTotalWumblesToUnlock(outfit),
                           LocID("Outfit_MissingCopies"));
    if (const auto& card = outfit.CardRequiredToUnlock)
        return WithMissing({ofCard, {CardInText(*card), level}}, GetTotalCardsToUnlock(outfit),
                           LocID("Outfit_MissingCards"));
    return {};
}

int PetOutfitsPopup::GetTotalCardsToUnlock(const PetOutfitData& outfit) const {
    const CardInstance* card = _cardService->GetCardInstance(outfit.CardRequiredToUnlock.name());
    return card ? std::max(0, card->GetTotalUpgradeCostCards(outfit.LevelOfCardToUnlock, true) - card->CardAmount())
                : 0;
}

int PetOutfitsPopup::GetTotalWumblesToUnlock(const PetOutfitData& outfit) const {
    const ElementId id = outfit.MetaWumbleRequiredToUnlock->Id;
    const int spare = _wumbles->TryGetHolding(id, "").value_or(MetaWumbleHolding()).Amount;
    return std::max(0, _wumbles->GetTotalUpgradeCostMetaWumbles(id, outfit.LevelOfCardToUnlock) - spare);
}

void PetOutfitsPopup::UI_ShowLinkedCardButton() {
    if (!Previewed()) return;
    publish(
        UIShowCardInfoPopupEvent{.CardID = Previewed()->Data.CardRequiredToUnlock.name(), .Source = "PetOutfitPopup"});
}

void PetOutfitsPopup::UI_ShowLinkedMetaWumbleButton() {
    if (!Previewed()) return;
    publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = Previewed()->Data.MetaWumbleRequiredToUnlock->Id});
}

void PetOutfitsPopup::OnSeen() {
    ClearAllGroupBadging();
    publish(SaveGameEvent{.Source = "OutfitsSeen"});
}

void PetOutfitsPopup::OnHideCalled() {
    _toolTipTime = {};
    ClearAllGroupBadging();
    selectedOutfitButton->SetInstance(nullptr);
    publish(PetOutfitsUpdatedEvent());  // refreshes the badge of the wardrobe's side button
}
