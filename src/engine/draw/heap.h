#pragma once

// Fits the heap to a renderer in software, which fills a hundred megabytes before the first frame and takes some for
// each later one. Called again, it does nothing.
void prepareHeap();
