#include "engine/sound/loudness_meter.h"

#include <algorithm>
#include <cmath>

namespace {

struct Filter {
    double a = 0, b = 0;
    double pass(double in, const double (&c)[5]) {
        const double out = in * c[0] + a;
        a = in * c[1] - out * c[3] + b;
        b = in * c[2] - out * c[4];
        return out;
    }
};

double decibel(double power) { return -0.691 + 10 * std::log10(power + 1e-12); }

}  // namespace

LoudnessMeter::LoudnessMeter(const std::vector<float>& stereo) {
    static constexpr size_t tenth = 4800;  // frames in a tenth of a second
    Filter shelf[2], high[2];
    double sum = 0;
    for (size_t i = 0; i < stereo.size(); ++i) {
        const double value =
            high[i % 2].pass(shelf[i % 2].pass(stereo[i], {1.53512485958697, -2.69169618940638, 1.19839281085285,
                                                           -1.69065929318241, 0.73248077421585}),
                             {1, -2, 1, -1.99004745483398, 0.99007225036621});
        sum += value * value;
        if ((i + 1) % (2 * tenth)) continue;
        _tenths.push_back(sum / tenth);
        sum = 0;
    }
    _tenths.push_back(sum / tenth);
}

double LoudnessMeter::maxMomentary() const {
    double highest = 0;
    for (size_t i = 0; i < _tenths.size(); ++i) highest = std::max(highest, window(i));
    return decibel(highest);
}

double LoudnessMeter::integrated() const { return decibel(mean(decibel(mean(-70)) - 10)); }

double LoudnessMeter::window(size_t from) const {
    double sum = 0;
    for (size_t i = from; i < std::min(from + 4, _tenths.size()); ++i) sum += _tenths[i] / 4;
    return sum;
}

double LoudnessMeter::mean(double gate) const {
    double sum = 0, count = 0;
    for (size_t i = 0; i + 4 <= _tenths.size(); ++i)
        if (decibel(window(i)) > gate) sum += window(i), ++count;
    return sum / std::max(count, 1.0);
}
