#include "engine/math/curve.h"

#include <cmath>

static float eased(Easing easing, float share) {
    const float rest = 1 - share;
    switch (easing) {
        case Easing::Smooth: return share * share * (3 - 2 * share);
        case Easing::In: return share * share * share;
        case Easing::Out: return 1 - rest * rest * rest;
        case Easing::Overshoot: return 1 - 2.7f * rest * rest * rest + 1.7f * rest * rest;
        case Easing::Linear: break;
    }
    return share;
}

template <class Value>
static Value between(const std::vector<CurveKey<Value>>& keys, float time) {
    if (time <= keys.front().time) return keys.front().value;
    for (size_t i = 1; i < keys.size(); ++i) {
        const CurveKey<Value>&from = keys[i - 1], &to = keys[i];
        if (time < to.time)
            return lerp(from.value, to.value, eased(to.easing, (time - from.time) / (to.time - from.time)));
    }
    return keys.back().value;
}

float Curve::at(float time, float length) const {
    if (!keys.empty()) return between(keys, time);
    if (size == 0) return offset;
    const float wave = std::sin(6.28318531f * (cycles * time / length + phase));
    return size * (positive ? std::abs(wave) : wave) + offset;
}

Color ColorCurve::at(float time) const { return keys.empty() ? Color() : between(keys, time); }

static const EnumName easings[] = {{"smooth", int(Easing::Smooth)},
                                   {"in", int(Easing::In)},
                                   {"out", int(Easing::Out)},
                                   {"overshoot", int(Easing::Overshoot)},
                                   {"linear", int(Easing::Linear)}};

static bool readEasing(Easing& easing, const Json& json, FieldReader& reader) {
    if (json.isNull()) return true;
    std::vector<std::string> names;
    for (const EnumName& each : easings) {
        if (each.name == json.asText()) {
            easing = Easing(each.value);
            return true;
        }
        names.push_back(each.name);
    }
    reader.error(json, format("there is no easing {}{}", json.write(), didYouMean(json.asText(), names)));
    return false;
}

template <class Value>
static bool readKeys(std::vector<CurveKey<Value>>& keys, const Json& list, FieldReader& reader) {
    for (const Json& item : list.items()) {
        CurveKey<Value> key;
        if (item.size() < 2 || item.size() > 3 || !item[0].isNumber()) {
            reader.error(item, "expected keys like [time, value] or [time, value, easing]");
            return false;
        }
        if (!reader.read(typeOf<Value>(), &key.value, item[1]) || !readEasing(key.easing, item[2], reader))
            return false;
        key.time = float(item[0].asReal());
        if (!keys.empty() && key.time <= keys.back().time) {
            reader.error(item, "expected keys in the order of time");
            return false;
        }
        keys.push_back(key);
    }
    return !keys.empty();
}

template <class Value>
static Json writeKeys(const std::vector<CurveKey<Value>>& keys) {
    Json list = Json::list();
    for (const CurveKey<Value>& key : keys) {
        Json& item = list.add(Json::list());
        item.add(toJson(key.time));
        item.add(toJson(key.value));
        if (key.easing != Easing::Smooth) item.add(easings[int(key.easing)].name);
    }
    return list;
}

void JsonConverter<Curve>::write(const Curve& curve, Json& json) {
    if (!curve.keys.empty()) {
        json = writeKeys(curve.keys);
    } else if (curve.size == 0) {
        json = toJson(curve.offset);
    } else {
        json = Json::object();
        json.set("wave", toJson(std::vector<float>{curve.size, curve.cycles, curve.phase, curve.offset}));
        if (curve.positive) json.set("abs", true);
    }
}

// The JSON format of a wave.
struct Wave {
    std::vector<float> wave;
    bool abs = false;
    FIELDS(wave, abs)
};

// Reads a curve. On error, `curve` stays unchanged.
bool JsonConverter<Curve>::read(Curve& curve, const Json& json, FieldReader& reader) {
    Curve result;
    if (json.isNumber()) {
        result.offset = float(json.asReal());
    } else if (json.isList()) {
        if (!readKeys(result.keys, json, reader)) return false;
    } else if (json.isObject()) {
        Wave wave;
        if (!reader.read(typeOf<Wave>(), &wave, json)) return false;
        if (wave.wave.size() < 2 || wave.wave.size() > 4) {
            reader.error(json, "expected \"wave\": [size, cycles, phase, offset]");
            return false;
        }
        float* const parts[] = {&result.size, &result.cycles, &result.phase, &result.offset};
        for (size_t i = 0; i < wave.wave.size(); ++i) *parts[i] = wave.wave[i];
        result.positive = wave.abs;
    } else {
        return false;
    }
    curve = result;
    return true;
}

void JsonConverter<ColorCurve>::write(const ColorCurve& curve, Json& json) { json = writeKeys(curve.keys); }

bool JsonConverter<ColorCurve>::read(ColorCurve& curve, const Json& json, FieldReader& reader) {
    ColorCurve result;
    if (json.isList()) {
        if (!readKeys(result.keys, json, reader)) return false;
    } else {
        result.keys.resize(1);
        if (!reader.read(typeOf<Color>(), &result.keys[0].value, json)) return false;
    }
    curve = result;
    return true;
}
