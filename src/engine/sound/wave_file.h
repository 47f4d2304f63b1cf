#pragma once
#include <string>
#include <vector>

// Writes stereo sound as a WAV file of 16 bits; false, with a line in the log, when it cannot be written.
bool writeWaveFile(const std::string& path, const std::vector<float>& stereo, int rate);
