#include "rewards/kinds/RewardKind.h"

#include <algorithm>

#include "engine/base/error.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"

static std::vector<const RewardKind*>& registered() {
    static std::vector<const RewardKind*> kinds;
    return kinds;
}

RewardKind::RewardKind(RewardTypes type, const char* ownName) : _type(type), _ownName(ownName) {
    for (const RewardKind* other : registered()) {
        if (other->_type == type) throw Error("Two kinds of reward are called {}", ownName ? ownName : enumName(type));
    }
    registered().push_back(this);
}

const RewardKind* RewardKind::Find(RewardTypes type) {
    const auto found = std::ranges::find(registered(), type, &RewardKind::Type);
    return found == registered().end() ? nullptr : *found;
}

const RewardKind* RewardKind::Find(std::string_view name) {
    const auto found = std::ranges::find(registered(), name, &RewardKind::Name);
    return found == registered().end() ? nullptr : *found;
}

const RewardKind& RewardKind::Of(const RewardData& reward) {
    if (const RewardKind* kind = Find(reward.RewardType())) return *kind;
    throw Error("There is no kind of reward {}", enumName(reward.RewardType()));
}

std::vector<std::string> RewardKind::Names() {
    std::vector<std::string> names;
    for (const RewardKind* kind : registered()) names.push_back(kind->Name());
    return names;
}

std::string RewardKind::NameOf(RewardTypes type) {
    const RewardKind* kind = Find(type);
    return kind ? kind->Name() : enumName(type);
}

bool RewardKind::CanGive(const RewardHolder& promised) {
    return promised.RewardData && Of(*promised.RewardData).IsGrantable();
}

std::string RewardKind::FormatAllRewardsForDebugLog(const RewardHolder& reward) {
    if (!reward.RewardData) return "Unknown Reward Type: " + NameOf(reward.RewardType);
    return Of(*reward.RewardData).PrintoutOfReward(*reward.RewardData);
}

std::string RewardKind::Name() const { return _ownName ? _ownName : enumName(_type); }

RewardResultsList RewardKind::GetResults(std::shared_ptr<const RewardData>, const RewardSourcePosition&, Scope&) const {
    throw Error("RewardType {} has no results", Name());
}

bool RewardKind::Publish(RewardResults&, const RewardGrantOptions&, Scope&) const { return false; }
void RewardKind::ReleaseHeld(const RewardResults&, Scope&) const {}
void RewardKind::RevokeGiven(const RewardData&) const {}

void RewardKind::CheckValues(const RewardData& reward, Scope& scope) const {
    CheckNames(reward, scope);
    if (TakesAway(reward)) return;
    for (const SavedRewardField& value : ValuesOf(const_cast<RewardData&>(reward))) {
        if (value.IsNegative() && !value.MayBeNegative)
            throw Error("a {} takes nothing away, and its {} is {}", Name(), value.Key, value.Write());
    }
}

RewardLook RewardKind::PlainLook() const { return {RewardIcons().OfKind(Name()), ""}; }

LocID RewardKind::PlainTitle() const { return LocID("Reward_" + Name()); }

LocStruct RewardKind::PlainCaption(const std::string& amount, LocID title) {
    if (amount.empty()) return title;
    return {LocID("Event_AmountAndName"), {amount, title}};
}

Task<> RewardKind::PlayStep(MultiRewardFlowPopup& screen, std::shared_ptr<const RewardResults> results) {
    return screen.PlayStep(std::move(results));
}

void RewardKind::ThrowWrongResults(const char* wanted) const {
    throw Error("The results of a {} are no {}", Name(), wanted);
}
