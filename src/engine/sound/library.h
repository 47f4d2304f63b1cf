#pragma once
#include <memory>

#include "engine/sound/bank.h"
#include "engine/sound/id.h"
#include "engine/sound/performance.h"

class SoundWorkshop;

// An event of a loaded bank, with its samples and what it played last.
struct SoundSource {
    const SoundDesign* design;
    const SoundBank* bank;
    SoundId id;
    // One sample for each of the event's sounds, made on first use. Long loops have none, as they are never whole.
    std::vector<std::shared_ptr<SoundSample>> samples;
    std::vector<double> lastHeard = {};  // when each of the event's sounds last began
    int lastSound = -1, lastPitch = -1;
    double lastStart = -1e9;
};

// The loaded banks. Sounds are made in the workshop when they are first needed. They are kept until a new sound needs
// room and they have not been heard for a minute. Long loops flow instead: they are never whole in memory.
class SoundLibrary {
public:
    // Without a workshop, samples have their length but stay silent.
    explicit SoundLibrary(SoundWorkshop* workshop) : _workshop(workshop) {}

    const SoundBank& add(std::string name, const Json& json);
    const SoundBank* findBank(std::string_view name) const;
    void remove(const SoundBank* bank);

    SoundSource* find(SoundId id) const;
    std::vector<SoundSource*> sources() const;
    // A long loop begins at the second `from`. Any other sound is made whole.
    std::shared_ptr<SoundSample> sample(SoundSource& source, int sound, double from);
    SoundPerformance perform(const SoundSource& source, int sound) const;
    SoundPerformance flow(const SoundSource& source, int sound, double from) const;
    float seconds(const SoundSource& source) const;  // the length of the event's longest sound

private:
    struct Shelf {
        std::string name;
        SoundBank bank;
        std::vector<SoundSource> sources;
    };
    std::vector<SoundPerformance::Part> parts(const SoundSource& source, const SoundScore& score) const;
    void makeRoom(double now);
    const SoundVoice* findVoice(const SoundBank& preferred, const std::string& name) const;

    std::vector<std::unique_ptr<Shelf>> _shelves;
    SoundWorkshop* _workshop;
};
