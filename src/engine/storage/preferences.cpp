#include "engine/storage/preferences.h"

#include "engine/base/log.h"
#include "engine/storage/files.h"

Preferences::Preferences(std::string path) : _path(std::move(path)) {
    if (!fileExists(_path)) return;
    const Result<std::string> text = readFile(_path);
    std::string problem = text.error;
    Json values;
    if (text && Json::parse(text.value, values, problem) && values.isObject()) {
        _values = std::move(values);
        return;
    }
    if (problem.empty()) problem = "expected an object";
    const Result<std::string> aside = setAside(_path);
    logWarning("{}: {}. All preferences begin anew; {}", _path, problem,
               aside ? "the old file is now " + aside.value : aside.error);
}

Preferences::~Preferences() {
    if (const Result<> saved = save(); !saved) logError("{}", saved.error);
}

int Preferences::getInt(std::string_view name, int otherwise) const {
    const int64_t value = _values[name].asInteger(otherwise);
    return value == int(value) ? int(value) : otherwise;
}

float Preferences::getFloat(std::string_view name, float otherwise) const {
    return float(_values[name].asReal(otherwise));
}

std::string Preferences::getText(std::string_view name, std::string_view otherwise) const {
    const Json& value = _values[name];
    return value.isText() ? value.asText() : std::string(otherwise);
}

void Preferences::remove(std::string_view name) { _changed |= _values.remove(name); }

void Preferences::removeAll() {
    _changed |= _values.size() > 0;
    _values = Json::object();
}

Result<> Preferences::removeAllForGood() {
    removeAll();
    _isClosed = true;
    return removeFile(_path);
}

Result<> Preferences::save() {
    const bool isThere = _values.size() == 0 || fileExists(_path);  // somebody may have removed the whole folder
    if (_isClosed || (!_changed && isThere)) return Done();
    Result<> written = writeFile(_path, _values.write(1));
    _changed = !written;
    return written;
}

void Preferences::set(std::string_view name, Json value) {
    if (_values[name] == value) return;
    _values.set(name, std::move(value));
    _changed = true;
}
