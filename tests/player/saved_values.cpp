#include "player/saved_values.h"

#include <algorithm>

#include "core/save/data/AccountData.h"
#include "engine/base/format.h"
#include "support/driver.h"

namespace {
// These values change without any action of the player.
constexpr std::string_view Running[] = {".AnalyticsSaveData",
                                        ".CohortingTrackingSaveData",
                                        ".SaveVersion",
                                        ".LaterClock",
                                        ".MainCampaignData.LastSavedTime",
                                        ".MainCampaignData.JubbleBonesSaveData.N",
                                        ".MainCampaignData.CurrentLevelState.A.Gold"};
// Returns whether this value is the time when a building last paid, or when a worker last dug.
bool isLastTime(const std::string& way, const Json& json) {
    // P is also the key of positions, which are objects.
    return way.ends_with("].W") || (way.ends_with("].P") && !json.isObject());
}

void list(const Json& json, const std::string& way, SavedValues& values) {
    if (std::ranges::count(Running, way) || isLastTime(way, json)) return;
    for (const auto& [name, each] : json.members()) list(each, way + "." + name, values);
    for (size_t i = 0; i < json.items().size(); ++i) list(json.items()[i], format("{}[{}]", way, i), values);
    if (!json.isObject() && !json.isList()) values[way] = json.write();
}
}  // namespace

SavedValues savedValues(const Driver& game) {
    SavedValues values;
    list(toJson(game.account()), "", values);
    return values;
}
