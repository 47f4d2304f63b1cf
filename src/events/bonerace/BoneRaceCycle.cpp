// The bone race: its cycles, their tracks of rewards, and what is offered at their ends.
#include <algorithm>
#include <cfloat>
#include <cmath>

#include "core/save/PlayerLevels.h"
#include "core/save/SaveHolds.h"
#include "core/time/ITimeService.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "events/api/PetRaceRewards.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "events/bonerace/JubbleBoneRaceSettings.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/granting/Reward.h"
#include "rewards/granting/SerializedRewards.h"
#include "shop/offers/OffersService.h"

static int WholeSecondsBetween(DateTime from, DateTime to) {
    return std::max(0, Truncate<int>(std::ceil((to - from).TotalSeconds())));
}

float JubbleBoneRaceService::GetRaceSecondsRemaining() const {
    return _race ? SecondsUntil(_race->RaceExpireDateTime) : FLT_MAX;
}

int JubbleBoneRaceService::TotalDurationActiveSeconds() const {
    return WholeSecondsBetween(Race().RaceStartDateTime, Race().RaceExpireDateTime);
}

int JubbleBoneRaceService::TotalSecondsActive() const {
    return _race ? WholeSecondsBetween(_race->RaceStartDateTime, _timeService->Now()) : 0;
}

int JubbleBoneRaceService::TotalSecondsRemaining() const {
    return WholeSecondsBetween(_timeService->Now(), Race().RaceExpireDateTime);
}

void JubbleBoneRaceService::StartBoneRace(bool restart) {
    if (!_currentTownTimer) return;
    _race->RaceActive = true;
    _race->JubbleBonesCollected = _race->ExtensionsGrantedCount = 0;
    _race->JubbleBonesSpawned = 1;
    GenerateRewards();

    const DateTime now = _timeService->Now();
    double length = double(HoursToSeconds(std::max(_currentTownTimer->EventDuration, 1)));
    if (restart || _race->RaceExpireDateTime == DateTime()) {
        _race->RaceStartDateTime = now;
        _showPetReactivationPopup = false;
    } else {
        length -= std::fmod((now - _race->RaceExpireDateTime).TotalSeconds(), length);
    }
    _race->RaceExpireDateTime = now + TimeSpan::FromSeconds(length);
    AnnounceAndSave();
    UpdatePetWumbleToggles();
}

void JubbleBoneRaceService::RestartWithPet() {
    StartBoneRace(true);
    _race->GoOn(_timeService->Now());
    ActivatePet();
}

void JubbleBoneRaceService::EndBoneRace() {
    if (!_currentTownTimer) return;
    const OneSave save("EndBoneRace");
    if (BonesCollected() > 0 && GetCurrentReward()) _finalOffer = CreateFinalRewards();
    for (const BoneRaceTimedOffers& timed : _settings->RaceOffers)
        _offersService->RemoveOfferByIDAndAllowToReactivate(timed.Offer.name(), timed.Offer->OfferType);
    _race->TriggeredOfferIDs.clear();
    StartBoneRace(false);
}

// The track.

const RewardData* JubbleBoneRaceService::GetCurrentReward() const {
    return size_t(BonesCollected()) < _track.size() ? _track[BonesCollected()].get() : nullptr;
}

void JubbleBoneRaceService::GenerateRewards() {
    _race->RaceRewards.clear();
    for (const RewardPool& pool : _settings->RewardPool) {
        const Asset<Reward>& drawn = pool.RewardOptions.at(GameRandom->NextInt(int(pool.RewardOptions.size())));
        _race->RaceRewards.push_back(Settle(*drawn->RewardHolder.RewardData));
    }
    LoadRewards();
}

// What is left to chance is drawn now, so that the track can show it.
SerializedRewardData JubbleBoneRaceService::Settle(const RewardData& option) const {
    const int stage = _playerLevels->CurrentLevelIndex();
    if (const auto* currency = dynamic_cast<const RewardCurrencyWithStageScaling*>(&option))
        return SerializeReward(RewardCurrency(currency->CurrencyType, currency->GetMilestoneRewardAmount(stage)));
    if (const auto* cards = dynamic_cast<const RewardCardWithStageScaling*>(&option)) {
        const std::string id = _cardService->GetRandomCardReward(cards->CardRarityTypes);
        const int amount = Truncate<int>(cards->GetMilestoneRewardAmount(stage));
        if (id.empty()) return SerializeReward(RewardCard(cards->CardRarityTypes, amount));  // none is unlocked yet
        return SerializeReward(RewardSpecificCard(id, amount));
    }
    if (option.RewardType() != RewardTypes::Chest) throw Error("A bone cannot pay {}", enumName(option.RewardType()));
    return SerializeReward(option);
}

// A track that cannot be read is drawn anew; the bones that were collected stay so.
void JubbleBoneRaceService::LoadRewards() {
    _track.clear();
    try {
        for (const SerializedRewardData& saved : _race->RaceRewards) {
            _track.push_back(_rewardGranting->CreateRewardInstance(saved));
            if (!_track.back()) throw Error("A bone cannot pay {}", saved.RewardType);
        }
    } catch (const std::exception& error) {
        logException(error, "JubbleBoneRaceService");
        GenerateRewards();
    }
}

// Between two markers, by which the reward screen counts the bones.
void JubbleBoneRaceService::GrantBones(const std::vector<FinalOfferReward>& bones, int closingCounter,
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

// Offers.

std::vector<FinalOfferRewards> JubbleBoneRaceService::CreateFinalRewards() const {
    const std::vector<int>& prices = _settings->GemCostPerFinalBoneRewards;
    const size_t most = std::min(prices.size(), JubbleBoneRaceSettings::MostFinalRewards);
    std::vector<FinalOfferRewards> options;
    std::vector<FinalOfferReward> bones;
    for (int bone = BonesCollected(); bone < std::ssize(_track) && options.size() < most; ++bone) {
        bones.push_back({_track[bone], bone});
        options.push_back({prices[options.size()], bones});
    }
    return options;
}

void JubbleBoneRaceService::GrantFinalRewards(const std::vector<FinalOfferReward>& rewards) {
    if (rewards.empty()) return;
    UIShowMultiRewardPopupEvent screen;
    GrantBones(rewards, 0, screen.AllResults);
    publish(screen);
}

// Of those that are due only the last counts: the time of the others has passed.
void JubbleBoneRaceService::CheckToTriggerRaceOffers() {
    if (!_offersService->Initialized()) return;
    const float minutesLeft = GetRaceSecondsRemaining() / 60;
    const OfferData* due = nullptr;
    for (const BoneRaceTimedOffers& timed : _settings->RaceOffers) {
        if (minutesLeft < float(timed.HoursRemaining) * 60) due = timed.Offer.get();
    }
    if (!due) return;
    const std::string_view id = due->nameView();
    if (std::ranges::count(_race->TriggeredOfferIDs, id)) return;
    _race->TriggeredOfferIDs.emplace_back(id);
    _offersService->AddManualOffer(*due, true, Truncate<int>(std::min(minutesLeft, due->ExpireInHours * 60)));
    AnnounceAndSave();
}
