#pragma once
#include "core/time/DateTime.h"

// A Unix timestamp, stored in files as whole seconds since 1970. Code uses it as a DateTime in UTC.
class UnixTime {
public:
    UnixTime() = default;
    UnixTime(DateTime time) : _seconds(time.ToUnixSeconds()) {}
    operator DateTime() const { return DateTime::FromUnixSeconds(_seconds); }

    Json toJson() const { return _seconds; }
    bool fromJson(const Json& json) {
        _seconds = json.asInteger(_seconds);
        return json.isNull() || json.isNumber();
    }

private:
    int64_t _seconds = 0;
};
