#include "collections/outfits/PetOutfitsService.h"

#include <algorithm>
#include <utility>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/PetOutfitMessages.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "presentation/assets/AddressableFactory.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CardService.h"

PetOutfitsService::PetOutfitsService() {
    on([this](const SaveDataLoadedEvent&) { InitPetOutfits(); });
    on([this](const SystemsUpdatedEvent&) { InitPetOutfits(); });
    on(&PetOutfitsService::OnCardUpgraded);
    on(&PetOutfitsService::OnMetaWumbleUpgraded);
    on(&PetOutfitsService::SetOutfit);
    on([this](const GrantNewPetOutfitEvent& grant) {
        if (PetOutfitInstance* outfit = FindOutfit(grant.NewOutfitID)) GrantNewOutfit(*outfit);
    });
}

const PetOutfitSettings& PetOutfitsService::PetOutfitSettings() const {
    return _configService->GetGlobalConfig<struct PetOutfitSettings>();
}

PetOutfitInstance* PetOutfitsService::FindOutfit(std::string_view id) {
    const auto found = std::ranges::find(_outfits, id, &PetOutfitInstance::ID);
    return found == _outfits.end() ? nullptr : &*found;
}

std::vector<PetOutfitInstance*> PetOutfitsService::VariantsOf(const PetOufitGroupData& group) {
    std::vector<PetOutfitInstance*> variants;
    for (PetOutfitInstance& outfit : _outfits) {
        if (&outfit.GroupData == &group) variants.push_back(&outfit);
    }
    return variants;
}

static PetOutfitInfo DescribeOutfit(const PetOutfitInstance& outfit) {
    return {.ID = outfit.ID,
            .OutfitDisplayName = outfit.Data.OutfitDisplayName,
            .CardRequiredToUnlock = outfit.Data.CardRequiredToUnlock.name(),
            .LevelOfCardToUnlock = outfit.Data.LevelOfCardToUnlock,
            .IsUnlocked = outfit.IsUnlocked(),
            .Visual = &outfit.Data.CharacterVisualElement};
}

std::vector<PetOutfitInfo> PetOutfitsService::DescribeOutfits() const {
    std::vector<PetOutfitInfo> all;
    for (const PetOutfitInstance& outfit : _outfits) all.push_back(DescribeOutfit(outfit));
    return all;
}

PetOutfitInfo PetOutfitsService::DescribeSelectedOutfit() const {
    return _selected ? DescribeOutfit(*_selected) : PetOutfitInfo();
}

// Returns false while the wardrobe is locked, because a new outfit cannot be worn yet. The wardrobe's badge announces
// the outfit later.
bool PetOutfitsService::HasOutfitRewarded() const {
    return _outfitRewarded && _systemUnlockingService->CheckIsUnlockedAtHome(SystemUnlockingTypes::PetOutfits);
}

void PetOutfitsService::InitPetOutfits() {
    if (_saveData) return;
    _saveData = _playerDataService->Section<struct PetOutfitSaveData>();
    if (!_saveData) return;
    for (const Asset<PetOufitGroupData>& group : PetOutfitSettings().AllPetGroups) {
        for (const Asset<PetOutfitData>& data : group->AllPetOutfits) {
            PetOutfitInstance& outfit = _outfits.emplace_back(*group, *data);
            AttachRecords(outfit);
            // An update may add an outfit for a card that is already at its maximum level, so no upgrade could earn the
            // outfit.
            const CardInstance* card = _cardService->GetCardInstance(data->CardRequiredToUnlock.name(), true);
            const bool isEarned = card && card->IsMaxLevel() && card->CardLevel() >= data->LevelOfCardToUnlock;
            if (data->UnlockByDefault || isEarned) GrantNewOutfit(outfit);
        }
    }
    PreLoadAssets();

    PetOutfitInstance* worn = FindOutfit(_saveData->SelectedOutfitID);
    if (!worn || !worn->IsUnlocked()) {
        const auto first = std::ranges::find_if(_outfits, &PetOutfitInstance::IsUnlocked);
        worn = first == _outfits.end() ? nullptr : &*first;
    }
    if (worn) {
        SelectOutfit(*worn);
        publish(NewPetOutfitSelectedEvent{worn->GroupData.GroupAudioID, worn->ID});
    }
    UpdateOutfitsOwned();
    _isInitialized = true;
}

void PetOutfitsService::PreLoadAssets() const {
    if (_activeCampaign->IsEvent()) return;
    for (const PetOutfitInstance& outfit : _outfits) {
        const CharacterVisualElement& visual = outfit.Data.CharacterVisualElement;
        AddressableFactory::PreLoadAsset(visual.CharacterModel);
        visual.Materials();
    }
}

void PetOutfitsService::AttachRecords(PetOutfitInstance& outfit) const {
    const auto group = std::ranges::find(_saveData->UnlockedOutfits, outfit.GroupData.name(),
                                         [](const auto& record) { return record->OutfitGroupID; });
    if (group == _saveData->UnlockedOutfits.end()) return;
    outfit.GroupSaveData = *group;
    for (const Record<PetOutfitSave>& record : (*group)->Outfits) {
        if (record->OutfitID == outfit.ID) outfit.SaveData = record;
    }
}

void PetOutfitsService::GrantNewOutfit(PetOutfitInstance& outfit) {
    if (outfit.IsUnlocked()) return;
    if (!outfit.GroupSaveData) {
        _saveData->UnlockedOutfits.emplace_back()->OutfitGroupID = outfit.GroupData.name();
        for (PetOutfitInstance* variant : VariantsOf(outfit.GroupData)) AttachRecords(*variant);
    }
    outfit.SaveData = outfit.GroupSaveData->Outfits.emplace_back(PetOutfitSave{outfit.ID, true});
    outfit.GroupSaveData->ShowBadging = _saveData->ShowBadging = true;
    _outfitRewarded.emplace().PetOutfitID = outfit.ID;
    _outfitRewarded->RewardGiven = MakeReward(RewardTypes::PetOutfit);
    publish(SaveGameEvent());
    publish(PetOutfitsUpdatedEvent());
    UpdateOutfitsOwned();
}

// Clears the badges only if the outfit changes, because each level start selects the current outfit again.
void PetOutfitsService::SelectOutfit(PetOutfitInstance& outfit) {
    if (_selected) _selected->IsSelected = false;
    _selected = &outfit;
    outfit.IsSelected = true;
    const std::vector<PetOutfitInstance*> variants = VariantsOf(outfit.GroupData);
    outfit.GroupSaveData->LastSelectOutfit = int(std::ranges::find(variants, &outfit) - variants.begin());
    if (std::exchange(_saveData->SelectedOutfitID, outfit.ID) == outfit.ID) return;
    outfit.SaveData->ShowBadging = outfit.GroupSaveData->ShowBadging = _saveData->ShowBadging = false;
}

void PetOutfitsService::SetOutfit(const SelectNewOutfitEvent& request) {
    PetOutfitInstance* outfit = FindOutfit(request.NewOutfitID);
    if (!outfit || !outfit->IsUnlocked()) return;
    SelectOutfit(*outfit);
    publish(NewPetOutfitSelectedEvent{outfit->GroupData.GroupAudioID, outfit->ID});
    publish(PetOutfitsUpdatedEvent());
    publish(SaveGameEvent());
}

void PetOutfitsService::UpdateOutfitsOwned() {
    _totalOutfitsOwned = int(std::ranges::count_if(_outfits, &PetOutfitInstance::IsUnlocked));
}

void PetOutfitsService::Earn(PetOutfitInstance& outfit, int level, std::string source, Json parameters) {
    GrantNewOutfit(outfit);
    ClaimAnalyticEvent claim{.ClaimSource = std::move(source), .ClaimSourceParameters = std::move(parameters)};
    claim.ClaimSourceParameters.set("cardLevel", std::to_string(level));
    claim.Rewards.set("r1", outfit.ID);
    publish(claim);
}

static bool IsEarnedAt(const PetOutfitInstance& outfit, int level) {
    return !outfit.IsUnlocked() && outfit.Data.LevelOfCardToUnlock <= level;
}

void PetOutfitsService::OnCardUpgraded(const CardUpgradedEvent& upgrade) {
    for (PetOutfitInstance& outfit : _outfits) {
        const Asset<CardData>& card = outfit.Data.CardRequiredToUnlock;
        if (!card || card.name() != upgrade.CardID || !IsEarnedAt(outfit, upgrade.NewLevel)) continue;
        Json parameters = Json::object();
        parameters.set("cardID", upgrade.CardID);
        Earn(outfit, upgrade.NewLevel, "PetOutfit|CardUpgrading", std::move(parameters));
    }
}

void PetOutfitsService::OnMetaWumbleUpgraded(const MetaWumbleUpgradedEvent& upgrade) {
    for (PetOutfitInstance& outfit : _outfits) {
        const Asset<MetaWumbleData>& wumble = outfit.Data.MetaWumbleRequiredToUnlock;
        if (!wumble || wumble->Id != upgrade.WumbleID || !IsEarnedAt(outfit, upgrade.NewLevel)) continue;
        Json parameters = Json::object();
        parameters.set("MetaWumbleID", upgrade.WumbleID.ToString());
        parameters.set("MetaWumbleName", _elements->GetElementName(upgrade.WumbleID));
        Earn(outfit, upgrade.NewLevel, "PetOutfit|MetaWumbleUpgrading", std::move(parameters));
    }
}
