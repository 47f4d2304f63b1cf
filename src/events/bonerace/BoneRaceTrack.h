#pragma once
#include <memory>
#include <vector>

#include "core/application/FromLevel.h"
#include "core/save/data/RaceSaveData.h"
#include "engine/base/scope.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "rewards/api/RewardResultsList.h"

class CardService;
class IRewardGrantingService;
class PlayerLevels;
struct JubbleBoneRaceSettings;

// The rewards of a cycle of the bone race, one for each bone: draws them, and pays them.
class BoneRaceTrack : public Living {
public:
    BoneRaceTrack();
    const std::vector<std::shared_ptr<const RewardData>>& Rewards() const { return _rewards; }
    const RewardData* Next() const;  // null when all bones are collected

    void Load(const Saved<JubbleBonesSaveData>& race);  // whose track it keeps from then on
    void Draw();
    void CollectBone(RewardResultsList& won);

    void KeepFinalBones();                              // those that are offered when a cycle has ended without them
    void LetGoOfFinalBones();                           // they were offered
    std::vector<FinalOfferRewards> FinalOffer() const;  // the first, two or three of them
    void GrantFinalRewards(const std::vector<FinalOfferReward>& rewards);  // that were paid for

private:
    SerializedRewardData Settle(const RewardData& option) const;
    void GrantBones(const std::vector<FinalOfferReward>& bones, int closingCounter, RewardResultsList& results);

    Inject<CardService> _cardService;
    Inject<PlayerLevels> _playerLevels;
    FromLevel<IRewardGrantingService> _rewardGranting;
    const JubbleBoneRaceSettings* _settings;
    Saved<JubbleBonesSaveData> _race;
    std::vector<std::shared_ptr<const RewardData>> _rewards;
};
