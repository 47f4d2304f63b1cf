#pragma once

// Registers a benchmark for each sample of the gallery. Call this from main, when the list of samples is complete.
void registerPanels();
