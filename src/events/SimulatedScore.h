#pragma once

// Returns the score of a simulated opponent at `progress`, which goes from 0 to 1. The score goes from `start` to
// `end`, partly on a straight line and otherwise with the power `growth`, and wobbles within ± `variance`, the same way
// every time. Shares are from 0 to 1. Leaderboards and races both use this function.
double CalculateScore_Single(double start, double end, double growth, double linearShare, double variance,
                             float progress);
