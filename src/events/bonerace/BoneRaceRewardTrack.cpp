#include "events/bonerace/BoneRaceRewardTrack.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/SaveMessages.h"
#include "core/util/Random.h"
#include "engine/base/attempt.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "events/api/PetRaceRewards.h"
#include "events/bonerace/JubbleBoneRaceSettings.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/Reward.h"
#include "rewards/granting/SerializedRewards.h"

BoneRaceRewardTrack::BoneRaceRewardTrack()
    : _settings(Inject<ConfigService>()->GetDynamicConfig<JubbleBoneRaceSettings>()) {}

const RewardData* BoneRaceRewardTrack::Next() const {
    const size_t next = _race ? _race->JubbleBonesCollected : 0;
    return next < _rewards.size() ? _rewards[next].get() : nullptr;
}

void BoneRaceRewardTrack::Draw() {
    _race->RaceRewards.clear();
    for (const RewardPool& pool : _settings->RewardPool) {
        const Asset<Reward>& drawn = pool.RewardOptions.at(GameRandom->NextInt(int(pool.RewardOptions.size())));
        _race->RaceRewards.push_back(Settle(*drawn->RewardHolder.RewardData));
    }
    Load(_race);
}

// Converts a reward with a scaled amount or a random card into a fixed reward, so that the track can show it.
SerializedRewardData BoneRaceRewardTrack::Settle(const RewardData& option) const {
    const int stage = _campaignProgress->CurrentLevelIndex();
    if (const auto* currency = dynamic_cast<const RewardCurrencyWithStageScaling*>(&option))
        return SerializeReward(RewardCurrency(currency->CurrencyType, currency->GetMilestoneRewardAmount(stage)));
    if (const auto* cards = dynamic_cast<const RewardCardWithStageScaling*>(&option)) {
        const std::string id = _cardService->GetRandomCardReward(cards->CardRarityTypes);
        const int amount = Truncate<int>(cards->GetMilestoneRewardAmount(stage));
        // If no card of this or a lower rarity is unlocked, the reward stays a random card.
        if (id.empty()) return SerializeReward(RewardCard(cards->CardRarityTypes, amount));
        return SerializeReward(RewardSpecificCard(id, amount));
    }
    if (option.RewardType() != RewardTypes::Chest) throw Error("A bone cannot pay {}", enumName(option.RewardType()));
    return SerializeReward(option);
}

// Loads the saved track. If it is invalid, picks new rewards, but keeps the number of collected bones.
void BoneRaceRewardTrack::Load(const Saved<JubbleBonesSaveData>& race) {
    _race = race;
    _rewards.clear();
    try {
        for (const SerializedRewardData& saved : _race->RaceRewards) {
            _rewards.push_back(_rewardGranting->CreateRewardInstance(saved));
            if (!_rewards.back()) throw Error("A bone cannot pay {}", saved.RewardType);
        }
    } catch (const std::exception& error) {
        logException(error, "BoneRaceRewardTrack");
        Draw();
    }
}

void BoneRaceRewardTrack::CollectBone(RewardResultsList& won) {
    if (!Next()) return;
    const int bone = _race->JubbleBonesCollected++;
    GrantBones({{_rewards[bone], bone}}, bone, won);
}

// Grants the bones' rewards. A marker before them shows the bone counter on the reward screen, and one after them hides
// it.
void BoneRaceRewardTrack::GrantBones(const std::vector<FinalOfferReward>& bones, int closingCounter,
                                     RewardResultsList& results) {
    const auto mark = [&](bool isShown, int counter) {
        const auto marker = MakeResults<PetRaceBoneRewardedResults>(std::make_shared<RewardPetRaaceBone>());
        marker->ShowBoneReward = isShown;
        marker->BoneCounter = counter;
        results.push_back(marker);
    };
    mark(true, bones.front().BoneNumber);
    for (const FinalOfferReward& bone : bones) {
        _rewardGranting->GrantForScreen(bone.Reward, results,
                                        {.rewardReceivedFrom = RewardReceivedFrom::FromJubbleBoneRewardTrack},
                                        {.allowScaling = true});
    }
    mark(false, closingCounter);
}

void BoneRaceRewardTrack::KeepFinalBones() {
    const auto next = _race->RaceRewards.begin() + _race->JubbleBonesCollected;
    const size_t most =
        std::min(_settings->GemCostPerFinalBoneRewards.size(), JubbleBoneRaceSettings::MostFinalRewards);
    _race->FinalBones.assign(next, next + std::min(std::ptrdiff_t(most), _race->RaceRewards.end() - next));
    _race->FirstFinalBone = _race->JubbleBonesCollected;
}

void BoneRaceRewardTrack::LetGoOfFinalBones() {
    _race->FinalBones.clear();
    publish(SaveGameEvent{.Source = "FinalBonesOffered"});
}

std::vector<FinalOfferRewards> BoneRaceRewardTrack::FinalOffer() const {
    std::vector<FinalOfferRewards> options;
    std::vector<FinalOfferReward> bones;
    int number = _race->FirstFinalBone;
    for (const SerializedRewardData& saved : _race->FinalBones) {
        FinalOfferReward bone{.BoneNumber = number++};
        attempt([&] { bone.Reward = _rewardGranting->CreateRewardInstance(saved); }, "BoneRaceRewardTrack");
        const auto* copies = dynamic_cast<const RewardSpecificCard*>(bone.Reward.get());
        // Skip invalid rewards, and cards that are disabled or no longer exist.
        if (!bone.Reward || (copies && !_cardService->GetCardInstance(copies->CardID))) continue;
        bones.push_back(bone);
        options.push_back({_settings->GemCostPerFinalBoneRewards.at(options.size()), bones});
    }
    return options;
}

void BoneRaceRewardTrack::GrantFinalRewards(const std::vector<FinalOfferReward>& rewards) {
    if (rewards.empty()) return;
    UIShowMultiRewardPopupEvent screen;
    GrantBones(rewards, 0, screen.AllResults);
    publish(screen);
}
