#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/json.h"
#include "engine/sound/curve.h"

// Reads one object of a sound file, member by member. Each mistake is one line in the log with file, line and field,
// and the default stands in. When it goes out of scope, it names the members that nobody asked for.
class SoundFields {
public:
    SoundFields(const Json& object, std::string_view file, std::string place);
    ~SoundFields();
    SoundFields(const SoundFields&) = delete;

    float number(std::string_view name, float otherwise, float low, float high);
    bool flag(std::string_view name, bool otherwise);
    std::string text(std::string_view name, std::string_view otherwise = "");
    SoundCurve curve(std::string_view name, SoundCurve otherwise, float low, float high);  // 5 or [[0, 5], [1, 2]]
    size_t choice(std::string_view name, const std::vector<std::string_view>& words, size_t otherwise);
    const Json& value(std::string_view name);
    const std::vector<Json::Member>& members(std::string_view name);  // of an object
    std::vector<const Json*> list(std::string_view name);             // one object may stand without its brackets

    void mistake(const Json& at, std::string_view what) const;
    const std::string& place() const { return _place; }

private:
    const Json* find(std::string_view name);
    float inRange(const Json& value, std::string_view name, float otherwise, float low, float high) const;

    const Json& _object;
    std::string_view _file;
    std::string _place;
    std::vector<std::string_view> _known;
};

// The word that differs least from a misspelt one, as "; did you mean 'attack'?", or nothing when none is near.
std::string suggestion(std::string_view misspelt, const std::vector<std::string_view>& words);
