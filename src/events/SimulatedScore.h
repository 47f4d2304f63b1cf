#pragma once

// Returns the score of a simulated opponent at `progress`, which goes from 0 to 1. The score goes from `start` to
// `end`: the share `linearShare` of `end` grows on a straight line, the rest with the power `growth`. The score also
// wobbles by up to ± `variance` of itself, in the same way every time.
double CalculateScore_Single(double start, double end, double growth, double linearShare, double variance,
                             float progress);
