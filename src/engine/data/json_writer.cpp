#include <charconv>
#include <cmath>

#include "engine/base/utf8.h"
#include "engine/data/json.h"
#include "engine/data/json_plain.h"

namespace {

// Serialises JSON values and appends them to a string.
class JsonWriter {
public:
    JsonWriter(std::string& out, int indent) : _out(out), _indent(indent) {}

    void value(const Json& json) {
        switch (json.kind()) {
            case Json::Kind::Null: _out += "null"; break;
            case Json::Kind::Bool: _out += json.asBool() ? "true" : "false"; break;
            case Json::Kind::Integer: number(json.asInteger()); break;
            case Json::Kind::Unsigned: number(json.asUnsigned()); break;
            case Json::Kind::Real: real(json.asReal()); break;
            case Json::Kind::Text: text(json.asText()); break;
            case Json::Kind::List: list(json.items()); break;
            case Json::Kind::Object: object(json.members()); break;
        }
    }

private:
    template <class T>
    void number(T value) {
        char digits[32];
        _out.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
    }

    void real(double value) {
        if (!std::isfinite(value)) {
            _out += "null";
            return;
        }
        const size_t start = _out.size();
        number(value);
        // Add a decimal point, so that the number is not read back as an integer.
        if (_out.find_first_of(".e", start) == _out.npos) _out += ".0";
    }

    void text(std::string_view text) {
        _out += '"';
        const char* end = text.data() + text.size();
        for (const char* at = text.data(); at != end;) {
            const char* start = at;
            while (at != end && plain(*at)) ++at;
            _out.append(start, at);
            if (at == end) break;
            if (const int length = characterLength({at, size_t(end - at)}); length > 1) {
                _out.append(at, length);
                at += length;
            } else {
                escape(*at++);
            }
        }
        _out += '"';
    }

    void escape(char c) {
        switch (c) {
            case '"': _out += "\\\""; break;
            case '\\': _out += "\\\\"; break;
            case '\b': _out += "\\b"; break;
            case '\f': _out += "\\f"; break;
            case '\n': _out += "\\n"; break;
            case '\r': _out += "\\r"; break;
            case '\t': _out += "\\t"; break;
            default:
                if (static_cast<unsigned char>(c) < 0x20) {
                    _out += "\\u00";
                    _out += c & 0x10 ? '1' : '0';
                    _out += "0123456789abcdef"[c & 0xF];
                } else {
                    _out += "\uFFFD";  // replace invalid UTF-8, or the whole text could not be parsed
                }
        }
    }

    void list(const std::vector<Json>& items) {
        _out += '[';
        ++_depth;
        for (const Json& item : items) {
            if (&item != items.data()) _out += ',';
            newLine();
            value(item);
        }
        --_depth;
        if (!items.empty()) newLine();
        _out += ']';
    }

    void object(const std::vector<Json::Member>& members) {
        _out += '{';
        ++_depth;
        for (const Json::Member& member : members) {
            if (&member != members.data()) _out += ',';
            newLine();
            text(member.name);
            _out += _indent < 0 ? ":" : ": ";
            value(member.value);
        }
        --_depth;
        if (!members.empty()) newLine();
        _out += '}';
    }

    void newLine() {
        if (_indent < 0) return;
        _out += '\n';
        _out.append(size_t(_depth) * _indent, ' ');
    }

    std::string& _out;
    int _indent;
    int _depth = 0;
};

}  // namespace

// Estimates the length of the serialised value. Reserving that much is cheaper than letting the string grow.
static size_t roomFor(const Json& json) {
    size_t room = json.isNumber() ? 20 : json.asText().size() + 6;
    for (const Json& item : json.items()) room += roomFor(item);
    for (const Json::Member& member : json.members()) room += member.name.size() + 4 + roomFor(member.value);
    return room;
}

std::string Json::write(int indent) const {
    std::string out;
    out.reserve(roomFor(*this));
    JsonWriter(out, indent).value(*this);
    return out;
}
