#include "rewards/kinds/RewardReport.h"

#include "core/application/ServiceUtilities.h"
#include "core/config/GlobalElementRegister.h"
#include "rewards/api/RewardResults.h"

Json RewardReport(std::initializer_list<Json::Member> values) {
    Json inner = Json::object(), outer = Json::object();
    inner.members() = values;
    outer.set("i1", std::move(inner));
    return outer;
}

std::string ReportedName(ElementId id) {
    const auto* elements = ServiceUtilities::TryGetServiceItem<GlobalElementRegister>();
    return elements ? elements->GetElementName(id) : id.ToString();
}

Json ReportedRange(const RewardAmountRange& range, int stage) {
    return toJson(Vec2{float(range.MinRewardStageScaling.GetScaling(stage)),
                       float(range.MaxRewardStageScaling.GetScaling(stage))});
}

Json RewardResults::GetRewardAnalytics(int stageIndex) const {
    return RewardGiven ? RewardGiven->GetRewardAnalytics(stageIndex) : Json::object();
}
