#pragma once
#include <cstddef>
#include <vector>

// Measures the perceived loudness of 48 kHz stereo sound (ITU-R BS.1770), in LUFS.
class LoudnessMeter {
public:
    explicit LoudnessMeter(const std::vector<float>& stereo);
    double maxMomentary() const;  // the loudness of the loudest 0.4 seconds
    double integrated() const;    // the loudness of the whole piece, ignoring quiet passages

private:
    double window(size_t from) const;
    double mean(double gate) const;
    std::vector<double> _tenths;
};
