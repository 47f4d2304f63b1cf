#pragma once
#include <memory>
#include <vector>

#include "core/application/InjectFromLevel.h"
#include "core/save/data/RaceSaveData.h"
#include "engine/base/scope.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "rewards/api/RewardResultsList.h"

class CampaignProgress;
class CardService;
class IRewardGrantingService;
struct JubbleBoneRaceSettings;

// Draws and pays the rewards of a cycle of the bone race, one for each bone.
class BoneRaceRewardTrack : public LivingObject {
public:
    BoneRaceRewardTrack();
    const std::vector<std::shared_ptr<const RewardData>>& Rewards() const { return _rewards; }
    const RewardData* Next() const;  // null when all bones are collected

    void Load(const Saved<JubbleBonesSaveData>& race);  // `race` is the record that holds the track from then on
    void Draw();
    void CollectBone(RewardResultsList& won);

    void KeepFinalBones();     // saves the bones of an ended cycle that will be offered
    void LetGoOfFinalBones();  // forgets the bones of the final offer, as the player has seen it
    std::vector<FinalOfferRewards> FinalOffer() const;                     // up to three choices: one bone, two, three
    void GrantFinalRewards(const std::vector<FinalOfferReward>& rewards);  // call this after the player has paid

private:
    SerializedRewardData Settle(const RewardData& option) const;
    void GrantBones(const std::vector<FinalOfferReward>& bones, int closingCounter, RewardResultsList& results);

    Inject<CardService> _cardService;
    Inject<CampaignProgress> _campaignProgress;
    InjectFromLevel<IRewardGrantingService> _rewardGranting;
    const JubbleBoneRaceSettings* _settings;
    Saved<JubbleBonesSaveData> _race;
    std::vector<std::shared_ptr<const RewardData>> _rewards;
};
