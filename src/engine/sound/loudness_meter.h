#pragma once
#include <cstddef>
#include <vector>

// Measures how loud stereo sound at 48,000 Hz is to the ear (ITU-R BS.1770), in LUFS.
class LoudnessMeter {
public:
    explicit LoudnessMeter(const std::vector<float>& stereo);
    double maxMomentary() const;  // the loudness of the loudest 0.4 seconds
    double integrated() const;    // the loudness of the whole piece without its pauses

private:
    double window(size_t from) const;
    double mean(double gate) const;
    std::vector<double> _tenths;
};
