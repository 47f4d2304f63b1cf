#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/SaveHolds.h"
#include "engine/scene/prefab.h"
#include "events/api/EventsPanelIds.h"
#include "events/bonerace/BoneRaceRewardTrack.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "events/ui/bonerace/BoneRaceWidgets.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardData.h"
#include "rewards/ui/SecondChancePopup.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/widgets/buttons/PriceButton.h"

namespace {
// Tells the player that the pet has left. The player can bring it back immediately for gems, or later by opening gates.
class VudOdudaGonePopup : public SecondChancePopup {
public:
    VudOdudaGonePopup() : SecondChancePopup(TransactionClassificationTypes::FromPetReactivation) {}
    void OnShowPopup(const UIShowVudOdudaGonePopupEvent& message);
    void UI_Yes();

protected:
    void OnSeen() override {
        if (_raceService) _raceService->NoteDepartureSeen();
    }
    void ShowPrices() override { confirmWithGems->Show(CurrencyTypes::Gem, _gemCost, CanAfford(_gemCost)); }

    Ref<PriceButton> confirmWithGems;
    Ref<UILocLabelTextMesh> newTimerText;
    Ref<BoneRaceInactiveElement> boneRaceInactiveElement;
    Ref<CharacterImage> wumbleRenderImage;

private:
    InjectFromLevel<JubbleBoneRaceService> _raceService;
    Callback<> _onSaidYes;
    int _gemCost = 0;
};

// One option of the final offer: some rewards and their price.
class FinalOfferOptions : public Component {
public:
    Ref<PooledItems> tiles;
    Ref<PriceButton> price;
};

// Offered after a bone race ends. The player can buy the next one, two or three rewards that they missed.
class VudOdudaFinalOfferPopup : public SecondChancePopup {
public:
    VudOdudaFinalOfferPopup() : SecondChancePopup(TransactionClassificationTypes::FromBoneRaceFinalRewards) {}
    void OnShowPopup(const UIShowVudOdudaFinalOfferPopupEvent& message);
    void TryBuyOffer(int index);

protected:
    void OnSeen() override {
        if (_track) _track->LetGoOfFinalBones();
    }
    void ShowPrices() override;

    std::vector<Ref<FinalOfferOptions>> allFinalOfferOptions;

private:
    void Report(const FinalOfferRewards& bought) const;

    InjectFromLevel<BoneRaceRewardTrack> _track;
    std::vector<FinalOfferRewards> _options;
};

// Explains the rival, who guards the next bone.
class VudOdudaInfoPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowEvilBoneInfoPopupEvent&) {
        rivalImage->Show(_configService->NeedDynamicConfig<AllPetWumbleVisuals>().EnemyModelVisual);
        ShowPopup();
    }

protected:
    Ref<CharacterImage> rivalImage;

private:
    Inject<ConfigService> _configService;
};
}  // namespace

CONTENT(VudOdudaGonePopup, BASE(UIPanel_Popup), confirmWithGems, newTimerText, boneRaceInactiveElement,
        wumbleRenderImage, ACTION(UI_Yes))
OPENED_BY(VudOdudaGonePopup, POPUP_PET_WUMBLEGONE, UIShowVudOdudaGonePopupEvent)
CONTENT(FinalOfferOptions, tiles, price)
CONTENT(VudOdudaFinalOfferPopup, BASE(UIPanel_Popup), allFinalOfferOptions, ACTION(TryBuyOffer))
OPENED_BY(VudOdudaFinalOfferPopup, POPUP_PET_WUMBLEFINALOFFER, UIShowVudOdudaFinalOfferPopupEvent)
CONTENT(VudOdudaInfoPopup, BASE(UIPanel_Popup), rivalImage)
OPENED_BY(VudOdudaInfoPopup, POPUP_PET_WUMBLEEVILBONEINFO, UIShowEvilBoneInfoPopupEvent)

void VudOdudaGonePopup::OnShowPopup(const UIShowVudOdudaGonePopupEvent& message) {
    if (!_raceService) return;
    _onSaidYes = message.OnSaidYes;
    _gemCost = _raceService->GetGemCostForReactivating();
    ShowPetIn(*wumbleRenderImage, WorkerAnimationParameters::ASLEEP, "VudOdudaGonePopup");
    newTimerText->SetTextDirectly(
        format("<sprite name=jubble_bone> +{} <sprite name=clock_icon>", _raceService->GetReactivationTime()));
    const int gates = _raceService->Race().RequiredGatesToActivated;
    boneRaceInactiveElement->UpdateState(gates, gates, true);
    ShowOffer();
}

void VudOdudaGonePopup::UI_Yes() {
    if (!CheckCanBuy(_gemCost)) return;
    const SaveTransaction save("ReactivatePet");
    if (!Pay(_gemCost)) return;
    UI_ClosePopup_Cancel();
    _onSaidYes();
    ReportReactivation(_gemCost, "PetReactivation");
}

void VudOdudaFinalOfferPopup::OnShowPopup(const UIShowVudOdudaFinalOfferPopupEvent& message) {
    if (!_track) return;
    _options = message.AllRewardOptions;
    _options.resize(std::min(_options.size(), allFinalOfferOptions.size()));
    for (size_t i = 0; i < allFinalOfferOptions.size(); ++i) {
        FinalOfferOptions& row = *allFinalOfferOptions[i];
        row.object().setActive(i < _options.size());
        if (i >= _options.size()) continue;
        row.tiles->Fill(_options[i].Rewards, [](PetRaceRewardUI& tile, const FinalOfferReward& bone) {
            tile.SetRewardData(bone.Reward, bone.BoneNumber + 1, false);
        });
    }
    ShowOffer();
}

void VudOdudaFinalOfferPopup::ShowPrices() {
    for (size_t i = 0; i < _options.size(); ++i)
        allFinalOfferOptions[i]->price->Show(CurrencyTypes::Gem, _options[i].GemCost, CanAfford(_options[i].GemCost));
}

void VudOdudaFinalOfferPopup::TryBuyOffer(int index) {
    const FinalOfferRewards option = _options.at(index);
    if (!_track || !CheckCanBuy(option.GemCost)) return;
    const SaveTransaction save("BuyFinalBones");
    if (!Pay(option.GemCost)) return;
    UI_ClosePopup_Cancel();
    _track->GrantFinalRewards(option.Rewards);
    Report(option);
}

void VudOdudaFinalOfferPopup::Report(const FinalOfferRewards& bought) const {
    std::vector<BoughtBoneReward> bones;
    Json rewards = Json::object(), cost = Json::object();
    for (const FinalOfferReward& bone : bought.Rewards) {
        bones.push_back({bone.Reward, bone.BoneNumber});
        Json described = bone.Reward->GetRewardAnalytics(_campaignProgress->CurrentLevelIndex());
        Json first = described["i1"];
        first.set("bone", std::to_string(bone.BoneNumber + 1));
        described.set("i1", std::move(first));
        rewards.set(format("r{}", bones.size()), std::move(described));
    }
    AddCost(cost, bought.GemCost);
    ReportPurchase(bought.GemCost, std::move(bones), std::move(rewards), std::move(cost));
}
