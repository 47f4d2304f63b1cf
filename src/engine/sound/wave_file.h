#pragma once
#include <string>
#include <vector>

// Writes stereo sound to a 16-bit WAV file. Returns false and logs an error if the file cannot be written.
bool writeWaveFile(const std::string& path, const std::vector<float>& stereo, int rate);
