#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/bank.h"
#include "engine/sound/id.h"
#include "engine/sound/mixer.h"

class SoundWorkshop;

// An event of a loaded bank, and what has become of it so far.
struct SoundSource {
    const SoundDesign* design;
    const SoundBank* bank;
    SoundId id;
    std::vector<std::shared_ptr<SoundSample>> samples;  // one for each choice, made on first use
    int lastChoice = -1;
    double lastStart = -1e9;
};

// The loaded banks. Sounds are worked out in the workshop when they are first needed, and kept.
class SoundLibrary {
public:
    // Without a workshop samples have their length, but never any sound.
    explicit SoundLibrary(SoundWorkshop* workshop) : _workshop(workshop) {}

    const SoundBank* add(std::string_view name, std::string_view text);  // null, with a line in the log, if it is broken
    const SoundBank* find(std::string_view bank) const;
    void remove(const SoundBank* bank);

    SoundSource* find(SoundId id) const;
    std::vector<SoundSource*> sources() const;
    const std::shared_ptr<SoundSample>& sample(SoundSource& source, int choice);
    float seconds(const SoundSource& source) const;  // of the longest choice

private:
    struct Shelf {
        SoundBank bank;
        std::vector<SoundSource> sources;
    };
    std::vector<SoundVoice> voices(const SoundSource& source, const SoundScore& score) const;

    std::vector<std::unique_ptr<Shelf>> _shelves;
    SoundWorkshop* _workshop;
};
