#pragma once

// Returns a simulated opponent's score at `progress` (0…1). The score goes from `start` to `end`: the fraction
// `linearShare` of `end` grows linearly, the rest with the exponent `growth`. The score fluctuates by up to ±`variance`
// (a fraction of the score), but the same arguments always give the same score.
double CalculateScore_Single(double start, double end, double growth, double linearShare, double variance,
                             float progress);
