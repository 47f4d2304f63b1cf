#pragma once
#include <string>
#include <vector>

// Writes stereo sound as a WAV file of 16 bits. Returns false, and logs the reason, when the file cannot be written.
bool writeWaveFile(const std::string& path, const std::vector<float>& stereo, int rate);
