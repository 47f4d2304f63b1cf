#include "events/SimulatedScore.h"

#include <cmath>
#include <numbers>

double CalculateScore_Single(double start, double end, double growth, double linearShare, double variance,
                             float progress) {
    const double done = progress, left = 1 - progress;
    const double curve =
        start * std::pow(left, growth) + (1 - linearShare) * end * std::pow(done, growth) + linearShare * end * done;
    return curve * (1 + variance * (std::fmod(std::pow(done, std::numbers::pi) * end, 2) - 1));
}
