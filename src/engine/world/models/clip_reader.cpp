#include <algorithm>

#include "engine/base/format.h"
#include "engine/world/models/clip.h"
#include "engine/world/models/mistake_log.h"
#include "engine/world/models/node.h"

template <class Value, size_t count>
static const Value* find(const std::pair<std::string_view, Value> (&table)[count], std::string_view name) {
    for (const auto& [known, value] : table)
        if (known == name) return &value;
    return nullptr;
}

static constexpr std::pair<std::string_view, Clip::Channel> channels[] = {
    {"atX", Clip::Channel::AtX},     {"atY", Clip::Channel::AtY},      {"atZ", Clip::Channel::AtZ},
    {"rotX", Clip::Channel::RotX},   {"rotY", Clip::Channel::RotY},    {"rotZ", Clip::Channel::RotZ},
    {"scale", Clip::Channel::Scale}, {"squash", Clip::Channel::Squash}};

static constexpr std::pair<std::string_view, Clip::Easing> easings[] = {{"in", Clip::Easing::In},
                                                                        {"out", Clip::Easing::Out},
                                                                        {"overshoot", Clip::Easing::Overshoot},
                                                                        {"linear", Clip::Easing::Linear}};

static bool readKeys(const Json& list, Clip::Track& track) {
    for (const Json& item : list.items()) {
        if (item.size() < 2 || !item[0].isNumber() || !item[1].isNumber()) return false;
        const Clip::Easing* easing = find(easings, item[2].asText());
        if (!item[2].isNull() && !easing) return false;
        const float time = float(item[0].asReal());
        if (!track.keys.empty() && time <= track.keys.back().time) return false;
        track.keys.push_back({time, float(item[1].asReal()), easing ? *easing : Clip::Easing::Smooth});
    }
    return !track.keys.empty();
}

static void readWave(const Json& value, Clip::Track& track, MistakeLog& mistakes) {
    NodeReader reader(value, {}, mistakes);
    const std::vector<float> wave = reader.numbers("wave");
    if (wave.size() < 2 || wave.size() > 4) reader.mistake(value, "'wave' must be [size, cycles, phase, offset]");
    float* const parts[] = {&track.size, &track.cycles, &track.phase, &track.offset};
    for (size_t i = 0; i < std::min<size_t>(wave.size(), 4); ++i) *parts[i] = wave[i];
    track.positive = reader.flag("abs", false);
}

Clip readClip(const Json& text, MistakeLog& mistakes) {
    Clip clip;
    NodeReader reader(text, {}, mistakes);
    clip.length = std::max(0.01f, reader.number("length", 1));
    for (const Json::Member& joint : reader.member("tracks").members()) {
        for (const Json::Member& member : joint.value.members()) {
            const Clip::Channel* channel = find(channels, member.name);
            if (!channel) {
                mistakes.add(member.value, format("there is no channel '{}'", member.name));
                continue;
            }
            Clip::Track track;
            track.joint = joint.name;
            track.channel = *channel;
            if (member.value.isNumber()) {
                track.offset = float(member.value.asReal());
            } else if (member.value.isObject()) {
                readWave(member.value, track, mistakes);
            } else if (!readKeys(member.value, track)) {
                mistakes.add(member.value,
                             format("'{}' must be a number, a wave or keys [time, value, easing] in the order "
                                    "of time",
                                    member.name));
                continue;
            }
            clip.tracks.push_back(std::move(track));
        }
    }
    return clip;
}
