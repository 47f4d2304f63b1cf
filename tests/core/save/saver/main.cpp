#include <unistd.h>

#include <cstdlib>

#include "core/save/ScrambledText.h"
#include "engine/storage/disk.h"

// saver FILE NUMBER: saves as fast as it can, until it is killed, and writes one character when the first save is
// there. Each save has its number, which grows, at both ends.
int main(int, char** arguments) {
    diskCalls.flush = [](int) { return 0; };  // which only matters when the whole machine dies
    const long first = std::atol(arguments[2]);
    for (long number = first;; ++number) {
        const std::string text = format("{} {} {}", number, std::string(50'000, 'x'), number);
        if (!WriteScrambled(arguments[1], text, "phrase")) return 1;
        if (number == first && write(STDOUT_FILENO, "", 1) != 1) return 1;
    }
}
