#include "engine/sound/bank.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/sound/fields.h"

bool SoundDesign::loops() const {
    return std::any_of(choices.begin(), choices.end(), [](const SoundChoice& choice) { return choice.score.loops; });
}

static SoundParameter readParameter(const SoundFields& fields, const std::string& name, const Json& json) {
    SoundParameter parameter{name, float(json.asReal()), {}};
    for (const Json& label : json.items())
        parameter.labels.push_back(label.asText());
    if (!json.isNumber() && parameter.labels.empty())
        fields.mistake(json, format("'{}' must be its first value or a list of labels", name));
    return parameter;
}

static SoundChoice readChoice(std::string_view file, const std::string& path, const Json& json) {
    SoundFields fields(json, file, path);
    SoundChoice choice;
    for (const auto& [parameter, value] : fields.members("when")) {
        const Json& low = value.isList() ? value[0] : value;
        const Json& high = value.isList() ? value[1] : value;
        if (!value.isText() && !(low.isNumber() && high.isNumber()))
            fields.mistake(value, format("'{}' must be a number, [from, to] or a label", parameter));
        choice.when.push_back({parameter, value.asText(), float(low.asReal()), float(high.asReal())});
    }
    choice.score = readScore(fields);
    return choice;
}

static SoundDesign readEvent(std::string_view file, const std::string& path, const Json& json) {
    SoundFields fields(json, file, path);
    SoundDesign event;
    event.path = path;
    event.line = json.line();
    event.bus = fields.text("bus", "bus:/");
    event.volume = fields.number("volume", event.volume, 0, 8);
    event.varyPitch = fields.number("varyPitch", event.varyPitch, 0, 24);
    event.varyVolume = fields.number("varyVolume", event.varyVolume, 0, 1);
    event.most = int(fields.number("most", float(event.most), 0, 64));
    event.rest = fields.number("rest", event.rest, 0, 3600);
    event.fade = fields.number("fade", event.fade, 0, 60);
    event.near = fields.number("near", event.near, 0, 1e6f);
    event.far = fields.number("far", event.far, 0, 1e6f);
    for (const auto& [parameter, value] : fields.members("follow")) {
        SoundFields follow(value, file, path + ": follow " + parameter);
        event.follows.push_back({parameter, follow.curve("pitch", {}, -60, 60), follow.curve("volume", {}, 0, 8)});
    }
    for (const Json* sound : fields.list("sounds"))
        event.choices.push_back(readChoice(file, path, *sound));
    if (event.choices.empty()) {
        fields.mistake(json, "has no 'sounds'");
        event.choices.emplace_back();
    }
    return event;
}

bool readBank(std::string_view name, std::string_view text, SoundBank& bank) {
    bank.name = name;
    Json root;
    std::string error;
    if (!Json::parse(text, root, error)) {
        logError("{}: {}", name, error);
        return false;
    }
    SoundFields fields(root, bank.name, "bank");
    for (const Json* path : fields.list("buses")) {
        if (path->asText().starts_with("bus:/")) bank.buses.push_back(path->asText());
        else fields.mistake(*path, "a bus is named like 'bus:/SFX'");
    }
    for (const auto& [parameter, value] : fields.members("parameters"))
        bank.parameters.push_back(readParameter(fields, parameter, value));
    for (const auto& [voice, value] : fields.members("voices"))
        bank.voices.push_back(readVoice(name, voice, value, bank.voices));
    for (const auto& [path, value] : fields.members("events")) {
        if (path.starts_with("event:/")) bank.events.push_back(readEvent(name, path, value));
        else fields.mistake(value, format("'{}' must begin with 'event:/'", path));
    }
    return root.isObject();
}
