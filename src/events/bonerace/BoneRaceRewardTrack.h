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

// Picks and grants the rewards of a bone race cycle, one for each bone.
class BoneRaceRewardTrack : public LivingObject {
public:
    BoneRaceRewardTrack();
    const std::vector<std::shared_ptr<const RewardData>>& Rewards() const { return _rewards; }
    const RewardData* Next() const;  // null if all bones are collected or no track is loaded

    void Load(const Saved<JubbleBonesSaveData>& race);  // from now on, the track is saved in `race`
    void Draw();
    void CollectBone(RewardResultsList& won);

    void KeepFinalBones();     // stores up to three uncollected bones for the final offer
    void LetGoOfFinalBones();  // deletes the bones stored for the final offer; call this once the player has seen it
    std::vector<FinalOfferRewards> FinalOffer() const;  // up to three options: one, two or three bones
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
