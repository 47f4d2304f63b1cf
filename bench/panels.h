#pragma once

// One benchmark for each sample of the gallery, whose list is complete only once the program runs.
void registerPanels();
