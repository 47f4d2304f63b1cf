#pragma once

// The score of a simulated opponent at some progress from 0 to 1. It goes from `start` to `end`, partly on a straight
// line and otherwise with the power `growth`, and wobbles within ± `variance`, the same way every time. Shares are
// from 0 to 1. Leaderboards and races both use it.
double CalculateScore_Single(double start, double end, double growth, double linearShare, double variance,
                             float progress);
