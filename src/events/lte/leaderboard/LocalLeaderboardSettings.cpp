#include "events/lte/leaderboard/LocalLeaderboardSettings.h"

#include <algorithm>

#include "engine/base/error.h"
#include "events/SimulatedScore.h"
#include "events/api/LeaderboardReward.h"

CONTENT(GlobalLocalLeaderboardSettings, LeaderboardRefreshRateInSeconds)
CONTENT(LocalLeaderboardProfileSettings, "_brackets", Brackets)
CONTENT(LocalLeaderboardSettings, "_leaderboardProfiles", LeaderboardProfiles, "_bracketPrizes", BracketPrizes)

using Profile = LocalLeaderboardProfileSettings;

// The last rank of each bracket.
static constexpr int WorstPlaces[] = {1, 2, 3, 10, 25, 50, 100, 250, 500, Profile::Places};
static constexpr int BracketCount = std::size(WorstPlaces);

static LeaderboardBracketTypes BracketAt(int index) {
    return LeaderboardBracketTypes(int(LeaderboardBracketTypes::First) + index);
}

static int IndexOfBracket(LeaderboardBracketTypes bracket) {
    const int index = int(bracket) - int(LeaderboardBracketTypes::First);
    if (index < 0 || index >= BracketCount) throw Error("localLeaderboardBracket {} is out of range", int(bracket));
    return index;
}

static int IndexOfPlace(int place) {
    if (place < 1) return IndexOfBracket(LeaderboardBracketTypes::Place4To10);
    return int(std::ranges::lower_bound(WorstPlaces, std::min(place, Profile::Places)) - WorstPlaces);
}

static float ShareBetween(float startPercent, float endPercent, float value) {
    return (value - startPercent / 100) / (endPercent / 100 - startPercent / 100);
}

double SimulatedLeaderboardEntrySettings::CalculateScore(float eventProgress) const {
    const float progress = std::clamp(ShareBetween(ProgressStart, ProgressEnd, eventProgress), 0.f, 1.f);
    const auto curve = [&](double growth) {
        return CalculateScore_Single(StartValue, EndValue, growth, LinearGrowthPercentage / 100,
                                     VariancePercentage / 100, progress);
    };
    const float blend = std::clamp(ShareBetween(BlendStart, BlendEnd, progress), 0.f, 1.f);
    return curve(ExponentialGrowth2) * blend + curve(ExponentialGrowth) * (1 - blend);
}

Profile::Range Profile::GetBracketHighestAndLowestPositions(LeaderboardBracketTypes bracket) {
    const int index = IndexOfBracket(bracket);
    return {index == 0 ? 1 : WorstPlaces[index - 1] + 1, WorstPlaces[index]};
}

LeaderboardBracketTypes Profile::GetBracketAbove(LeaderboardBracketTypes bracket) {
    return BracketAt(std::max(IndexOfBracket(bracket) - 1, 0));
}

const SimulatedLeaderboardEntrySettings& Profile::GetSimulatedLeaderboardEntrySettings(int place) const {
    return Brackets.at(IndexOfPlace(place));
}

// Returns the simulated score at this rank, interpolated between the last rank of the bracket above and that of its own
// bracket.
double Profile::GetScoresAtPosition(int place, float progress) const {
    const int index = IndexOfPlace(place);
    const SimulatedLeaderboardEntrySettings& own = Brackets.at(index);
    if (place == WorstPlaces[index]) return own.CalculateScore(progress);
    const SimulatedLeaderboardEntrySettings& above = Brackets[index - 1];
    const float nearness =
        float(1 - double(place - WorstPlaces[index - 1]) / (WorstPlaces[index] - WorstPlaces[index - 1]));
    const float pull = above.Weight * nearness / (above.Weight * nearness + own.Weight * (1 - nearness));
    return above.CalculateScore(progress) * pull + own.CalculateScore(progress) * (1 - pull);
}

BracketPlayerPosition Profile::GetPositionWithScores(float progress, double score) const {
    int index = 0;
    while (index < BracketCount - 1 && GetScoresAtPosition(WorstPlaces[index], progress) > score) ++index;
    const auto [best, worst] = GetBracketHighestAndLowestPositions(BracketAt(index));
    int place = best;
    while (place < worst && GetScoresAtPosition(place, progress) >= score) ++place;
    return {.position = place,
            .currentPlayerScore = score,
            .minBracketScore = GetScoresAtPosition(worst, progress),
            .scoreToNextBracket = index == 0 ? 0 : GetScoresAtPosition(best - 1, progress) - score,
            .bracketType = BracketAt(index)};
}

void Profile::Loaded(const Json& json, FieldReader& reader) {
    bool isWhole = std::ssize(Brackets) == BracketCount;
    for (int i = 0; i < std::ssize(Brackets); ++i) {
        const SimulatedLeaderboardEntrySettings& entry = Brackets[i];
        isWhole &= entry.Bracket == BracketAt(i);
        if (entry.ProgressEnd <= entry.ProgressStart || entry.BlendEnd <= entry.BlendStart || entry.Weight <= 0)
            reader.error(json,
                         format("{} needs a weight, and ends that lie after their starts", enumName(entry.Bracket)));
    }
    if (!isWhole) reader.error(json, "a profile lists each bracket once, from First to Last");
}

static const RewardLeaderboard* FindPrize(const LocalLeaderboardSettings& settings, LeaderboardBracketTypes bracket) {
    const auto prize = std::ranges::find(settings.BracketPrizes, bracket, &LeaderboardBracketPrize::BracketType);
    if (prize == settings.BracketPrizes.end()) return nullptr;
    return dynamic_cast<const RewardLeaderboard*>(prize->RewardLeaderboard.RewardData.get());
}

RewardLeaderboard LocalLeaderboardSettings::GetBracketPrize(LeaderboardBracketTypes bracket) const {
    const RewardLeaderboard* authored = FindPrize(*this, bracket);
    if (!authored) throw Error("Bracket Prize not found for {}", enumName(bracket));
    RewardLeaderboard prize = *authored;
    prize.BracketType = bracket;
    return prize;
}

static bool CanBePresented(const RewardLeaderboard& prize) {
    using enum RewardTypes;
    const auto* first = dynamic_cast<const RewardCurrency*>(prize.FirstRewardData.RewardData.get());
    const RewardTypes second = prize.SecondRewardData.RewardType;
    return first && first->CurrencyType == CurrencyTypes::Elixir && prize.SecondRewardData.RewardData &&
           (second == DirectCurrency || second == Chest || second == Card);
}

void LocalLeaderboardSettings::Loaded(const Json& json, FieldReader& reader) {
    if (LeaderboardProfiles.empty()) reader.error(json, "a leaderboard needs a profile");
    for (int i = 0; i < BracketCount; ++i) {
        const RewardLeaderboard* prize = FindPrize(*this, BracketAt(i));
        if (!prize || !CanBePresented(*prize))
            reader.error(json,
                         format("{} needs a prize of elixir, and a currency, chest or cards", enumName(BracketAt(i))));
    }
}
