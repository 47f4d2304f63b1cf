#pragma once
#include <cstddef>

using CoreWork = void (*)(const void* work, size_t index);
void onAllCores(size_t count, CoreWork step, const void* work);

// Does work(0) to work(count - 1) side by side, and returns when all of it is done. None may touch what another one
// changes, or ask for more cores itself.
template <class Work>
void onAllCores(size_t count, const Work& work) {
    onAllCores(count, [](const void* work, size_t index) { (*static_cast<const Work*>(work))(index); }, &work);
}
