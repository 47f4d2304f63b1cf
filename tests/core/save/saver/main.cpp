#include <unistd.h>

#include <cstdlib>

#include "core/save/ScrambledText.h"
#include "engine/storage/disk.h"

// Usage: saver FILE NUMBER. Overwrites the save FILE again and again until it is killed. Outputs one byte once the
// first save is complete. Each save begins and ends with its number, counting up from NUMBER.
int main(int, char** arguments) {
    diskCalls.flush = [](int) { return 0; };  // flushing only matters if the whole machine crashes
    const long first = std::atol(arguments[2]);
    for (long number = first;; ++number) {
        const std::string text = format("{} {} {}", number, std::string(50'000, 'x'), number);
        if (!WriteScrambled(arguments[1], text, "phrase")) return 1;
        if (number == first && write(STDOUT_FILENO, "", 1) != 1) return 1;
    }
}
