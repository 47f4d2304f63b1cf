#include "level/api/LevelLayoutSet.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "level/layout/LevelLayout.h"

CONTENT(LevelLayoutSet, levels, VisualLayout, LastLandmark)

std::string LevelLayoutSet::GetFirstLevelId() const {
    if (levels.empty()) throw Error("{} has no levels", name());
    return levels.front().name();
}

std::string LevelLayoutSet::GetLevelIdAtIndex(int index) const {
    return index < 0 || index >= TotalLevels() ? "" : levels[index].name();
}

std::string LevelLayoutSet::GetLevelAnalyticID(int index) const {
    const LevelLayout* level = index < 0 || index >= TotalLevels() ? nullptr : levels[index].get();
    return level ? level->GetLevelAnalyticID() : "";
}

int LevelLayoutSet::GetLevelIndexForId(std::string_view id) const {
    const auto sameLetter = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    const auto found = std::ranges::find_if(
        levels, [&](const Asset<LevelLayout>& level) { return std::ranges::equal(level.name(), id, sameLetter); });
    return found == levels.end() ? -1 : int(found - levels.begin());
}

int LevelLayoutSet::CountBuildingsAndGatesBefore(int index) const {
    int count = 0;
    for (int i = 0; i < std::min(index, TotalLevels()); ++i) {
        if (const LevelLayout* level = levels[i].get())
            count += int(level->IncomeGenerators.size() + level->Gates.size());
    }
    return count;
}

LevelLayout* LevelLayoutSet::GetLevel(std::string_view id) const {
    for (const Asset<LevelLayout>& level : levels) {
        if (level.name() == id) return level.get();
    }
    for (const Asset<LevelLayout>& level : levels) {
        if (level && !id.empty() && level->ReplacementLevelID == id) return level.get();
    }
    logError("Can not find level {} and no replacement has been found!!", id);
    return nullptr;
}

// Returns the number at the end of an ID, such as 7 for "Level07", or 0 if there is none.
static int NumberOf(std::string_view id) {
    return std::atoi(std::string(id.substr(id.find_last_not_of("0123456789") + 1)).c_str());
}

LevelLayout& LevelLayoutSet::GetSavedLevel(std::string_view id) const {
    if (LevelLayout* level = id.empty() ? nullptr : GetLevel(id)) return *level;
    LevelLayout* nearest = nullptr;
    const auto distance = [id](const LevelLayout& level) { return std::abs(NumberOf(level.name()) - NumberOf(id)); };
    for (const Asset<LevelLayout>& level : levels) {
        if (level && (!nearest || distance(*level) < distance(*nearest))) nearest = level.get();
    }
    if (!nearest) throw Error("{} has no levels", name());
    return *nearest;
}

int LevelLayoutSet::GetSavedLevelIndex(std::string_view id) const {
    const int index = GetLevelIndexForId(id);
    return index < 0 && !id.empty() ? GetLevelIndexForId(GetSavedLevel(id).Id()) : index;
}

bool LevelLayoutSet::IsLastLevel(std::string_view id) const {
    const AssetEntry* last = levels.empty() ? nullptr : levels.back().entry();
    return last && nameIn(last->address) == id;  // Avoid copying the address, because this is called often.
}

std::string LevelLayoutSet::GetNextLevelId(std::string_view id) const {
    const auto found = std::ranges::find(levels, id, &Asset<LevelLayout>::name);
    if (found == levels.end()) throw Error("Level ID {} not found in level set", id);
    return (levels.end() - found == 1 ? *found : *(found + 1)).name();
}
