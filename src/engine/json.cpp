#include "engine/json.h"

#include <charconv>
#include <cmath>
#include <utility>

#include "engine/format.h"
#include "engine/utf8.h"

static constexpr int maxDepth = 200;

Json::Json(bool value) : _kind(Kind::Bool) { _bool = value; }
Json::Json(double value) : _kind(Kind::Real) { _real = value; }
Json::Json(std::string_view value) : _kind(Kind::Text) { _text = new std::string(value); }

Json Json::list() {
    Json made;
    made._kind = Kind::List;
    made._list = new std::vector<Json>;
    return made;
}

Json Json::object() {
    Json made;
    made._kind = Kind::Object;
    made._members = new std::vector<Member>;
    return made;
}

Json::Json(const Json& other) : _kind(other._kind), _file(other._file), _line(other._line) {
    switch (_kind) {
        case Kind::Text:
            _text = new std::string(*other._text);
            break;
        case Kind::List:
            _list = new std::vector<Json>(*other._list);
            break;
        case Kind::Object:
            _members = new std::vector<Member>(*other._members);
            break;
        default:
            _integer = other._integer;
    }
}

Json::Json(Json&& other) noexcept : _kind(other._kind), _file(other._file), _line(other._line), _integer(other._integer) {
    other._kind = Kind::Null;
}

Json& Json::operator=(Json other) noexcept {
    std::swap(_kind, other._kind);
    std::swap(_file, other._file);
    std::swap(_line, other._line);
    std::swap(_integer, other._integer);
    return *this;
}

Json::~Json() {
    switch (_kind) {
        case Kind::Text:
            delete _text;
            break;
        case Kind::List:
            delete _list;
            break;
        case Kind::Object:
            delete _members;
            break;
        default:
            break;
    }
}

bool Json::asBool(bool otherwise) const { return _kind == Kind::Bool ? _bool : otherwise; }

int64_t Json::asInteger(int64_t otherwise) const {
    if (_kind == Kind::Integer) return _integer;
    if (_kind == Kind::Real && _real >= -0x1p63 && _real < 0x1p63 && _real == std::trunc(_real)) return int64_t(_real);
    return otherwise;
}

uint64_t Json::asUnsigned(uint64_t otherwise) const {
    if (_kind == Kind::Unsigned || (_kind == Kind::Integer && _integer >= 0)) return uint64_t(_integer);
    if (_kind == Kind::Real && _real >= 0 && _real < 0x1p64 && _real == std::trunc(_real)) return uint64_t(_real);
    return otherwise;
}

double Json::asReal(double otherwise) const {
    switch (_kind) {
        case Kind::Integer:
            return double(_integer);
        case Kind::Unsigned:
            return double(uint64_t(_integer));
        case Kind::Real:
            return _real;
        default:
            return otherwise;
    }
}

const std::string& Json::asText() const {
    static const std::string none;
    return _kind == Kind::Text ? *_text : none;
}

size_t Json::size() const { return _kind == Kind::List ? _list->size() : _kind == Kind::Object ? _members->size() : 0; }

static const Json& nothing() {
    static const Json null{};
    return null;
}

const Json& Json::operator[](size_t index) const {
    return _kind == Kind::List && index < _list->size() ? (*_list)[index] : nothing();
}

const Json& Json::operator[](std::string_view name) const {
    const Json* found = find(name);
    return found ? *found : nothing();
}

const Json* Json::find(std::string_view name) const {
    for (const Member& member : members()) {
        if (member.name == name) return &member.value;
    }
    return nullptr;
}

Json* Json::find(std::string_view name) { return const_cast<Json*>(std::as_const(*this).find(name)); }

const std::vector<Json>& Json::items() const {
    static const std::vector<Json> none;
    return _kind == Kind::List ? *_list : none;
}

const std::vector<Json::Member>& Json::members() const {
    static const std::vector<Member> none;
    return _kind == Kind::Object ? *_members : none;
}

std::vector<Json>& Json::items() {
    if (_kind != Kind::List) *this = list();
    return *_list;
}

std::vector<Json::Member>& Json::members() {
    if (_kind != Kind::Object) *this = object();
    return *_members;
}

void Json::setFile(uint16_t file) {
    _file = file;
    if (_kind == Kind::List) {
        for (Json& item : *_list) item.setFile(file);
    } else if (_kind == Kind::Object) {
        for (Member& member : *_members) member.value.setFile(file);
    }
}

Json& Json::add(Json value) { return items().emplace_back(std::move(value)); }

Json& Json::set(std::string_view name, Json value) {
    if (Json* found = find(name)) return *found = std::move(value);
    return members().emplace_back(std::string(name), std::move(value)).value;
}

bool Json::remove(std::string_view name) {
    return _kind == Kind::Object && std::erase_if(*_members, [&](const Member& m) { return m.name == name; }) > 0;
}

bool operator==(const Json& a, const Json& b) {
    if (a._kind != b._kind || a.size() != b.size()) return false;
    switch (a._kind) {
        case Json::Kind::Null:
            return true;
        case Json::Kind::Bool:
            return a._bool == b._bool;
        case Json::Kind::Integer:
        case Json::Kind::Unsigned:
            return a._integer == b._integer;
        case Json::Kind::Real:
            return a._real == b._real;
        case Json::Kind::Text:
            return *a._text == *b._text;
        case Json::Kind::List:
            return *a._list == *b._list;
        case Json::Kind::Object:
            break;
    }
    for (size_t i = 0; i < a.size(); ++i) {
        const Json::Member& member = (*a._members)[i];
        const Json::Member& beside = (*b._members)[i];  // the order is usually the same
        const Json* other = beside.name == member.name ? &beside.value : b.find(member.name);
        if (!other || !(*other == member.value)) return false;
    }
    return true;
}

// What may stand in a quoted text as it is and needs no further look: ASCII without controls, quote and backslash.
static constexpr struct PlainCharacters {
    bool is[256] = {};
    constexpr PlainCharacters() {
        for (int c = 0x20; c < 0x80; ++c)
            is[c] = c != '"' && c != '\\';
    }
    bool operator()(char c) const { return is[static_cast<unsigned char>(c)]; }
} plain;

static bool isDigit(char c) { return c >= '0' && c <= '9'; }

// Reads one text from front to back. Each operation leaves `_at` behind what it read, or fails with the first mistake.
class JsonReader {
public:
    explicit JsonReader(std::string_view text) : _begin(text.data()), _end(_begin + text.size()), _at(_begin) {}

    bool document(Json& result) {
        if (std::string_view(_at, _end - _at).starts_with("\xEF\xBB\xBF")) _at += 3;
        if (!space() || !value(result, 0) || !space()) return false;
        return _at == _end || fail("expected the end of the text");
    }

    std::string error() const {
        int line = 1, column = 1;
        for (const char* p = _begin; p != _mistakeAt; ++p) {
            if (*p == '\n') {
                ++line;
                column = 1;
            } else if ((*p & 0xC0) != 0x80) {
                ++column;
            }
        }
        return format("line {}, column {}: {}", line, column, _mistake);
    }

private:
    // Members wait here until their object is complete, so that it is allocated once and in its final size.
    struct Pending {
        const char* at;
        Json::Member member;
    };

    bool fail(std::string mistake, const char* at = nullptr) {
        _mistake = std::move(mistake);
        _mistakeAt = at ? at : _at;
        return false;
    }

    bool next(char c) {
        if (_at == _end || *_at != c) return false;
        ++_at;
        return true;
    }

    // Skips white space and comments.
    bool space() {
        for (; _at != _end; ++_at) {
            switch (*_at) {
                case '\n':
                    ++_line;
                    break;
                case ' ':
                case '\t':
                case '\r':
                    break;
                case '/':
                    if (!comment()) return false;
                    break;
                default:
                    return true;
            }
        }
        return true;
    }

    // Leaves `_at` on the comment's last character.
    bool comment() {
        const std::string_view rest(_at, _end - _at);
        if (rest.starts_with("//")) {
            const size_t length = rest.find('\n');
            _at = length == rest.npos ? _end - 1 : _at + length - 1;
            return true;
        }
        if (!rest.starts_with("/*")) return fail("unexpected '/'");
        const size_t length = rest.find("*/", 2);
        if (length == rest.npos) return fail("this comment has no end");
        for (const char* end = _at + length + 1; _at != end; ++_at)
            _line += *_at == '\n';
        return true;
    }

    bool value(Json& result, int depth) {
        if (_at == _end) return fail("expected a value, but the text ends");
        const int line = _line;
        bool read = false;
        switch (*_at) {
            case '{':
                read = object(result, depth + 1);
                break;
            case '[':
                read = list(result, depth + 1);
                break;
            case '"':
                result = Json(std::string_view());
                read = text(*result._text);
                break;
            case 't':
                read = word("true", true, result);
                break;
            case 'f':
                read = word("false", false, result);
                break;
            case 'n':
                read = word("null", nullptr, result);
                break;
            default:
                read = number(result);
        }
        result._line = line;
        return read;
    }

    bool word(std::string_view word, Json meaning, Json& result) {
        if (!std::string_view(_at, _end - _at).starts_with(word)) return fail("expected a value");
        _at += word.size();
        result = std::move(meaning);
        return true;
    }

    bool list(Json& result, int depth) {
        if (depth > maxDepth) return fail("nested too deeply");
        std::vector<Json>& items = result.items();
        ++_at;
        if (!space()) return false;
        if (next(']')) return true;
        do {
            if (!space() || !value(items.emplace_back(), depth) || !space()) return false;
        } while (next(','));
        return next(']') || fail("expected ',' or ']'");
    }

    bool object(Json& result, int depth) {
        if (depth > maxDepth) return fail("nested too deeply");
        std::vector<Json::Member>& members = result.members();
        ++_at;
        if (!space()) return false;
        if (next('}')) return true;
        const size_t first = _pending.size();
        do {
            if (!space()) return false;
            Pending pending{_at, {}};
            if (_at == _end || *_at != '"') return fail("expected a name in quotes");
            if (!text(pending.member.name) || !space()) return false;
            if (!next(':')) return fail("expected ':' after the name");
            if (!space() || !value(pending.member.value, depth) || !space()) return false;
            _pending.push_back(std::move(pending));
        } while (next(','));
        if (!next('}')) return fail("expected ',' or '}'");

        if (const Pending* repeated = findRepeated(first)) {
            return fail(format("the name \"{}\" repeats", repeated->member.name), repeated->at);
        }
        members.reserve(_pending.size() - first);
        for (size_t i = first; i < _pending.size(); ++i)
            members.push_back(std::move(_pending[i].member));
        _pending.resize(first);
        return true;
    }

    // The first pending member from `first` on whose name an earlier one has. Large objects go through a table of
    // hashes, as comparing each with each would take seconds.
    const Pending* findRepeated(size_t first) {
        const size_t count = _pending.size() - first;
        const auto name = [&](size_t i) -> const std::string& { return _pending[first + i].member.name; };
        if (count <= 12) {
            for (size_t i = 1; i < count; ++i) {
                for (size_t earlier = 0; earlier < i; ++earlier) {
                    if (name(i) == name(earlier)) return &_pending[first + i];
                }
            }
            return nullptr;
        }
        size_t slots = 32;
        while (slots < count * 2)
            slots *= 2;
        _table.assign(slots, 0);
        for (size_t i = 0; i < count; ++i) {
            size_t slot = std::hash<std::string_view>()(name(i)) % slots;
            for (; _table[slot]; slot = (slot + 1) % slots) {
                if (name(_table[slot] - 1) == name(i)) return &_pending[first + i];
            }
            _table[slot] = uint32_t(i + 1);
        }
        return nullptr;
    }

    bool text(std::string& result) {
        const char* opening = _at++;
        while (true) {
            const char* start = _at;
            while (_at != _end && plain(*_at))
                ++_at;
            result.append(start, _at);
            if (_at == _end) return fail("this text has no closing quote", opening);
            if (*_at == '"') {
                ++_at;
                return true;
            }
            if (*_at == '\\') {
                if (!escape(result)) return false;
            } else if (static_cast<unsigned char>(*_at) < 0x20) {
                return fail(*_at == '\n' ? "this text has no closing quote" : "a control character must be escaped",
                            *_at == '\n' ? opening : _at);
            } else {
                const int length = characterLength({_at, size_t(_end - _at)});
                if (!length) return fail("this is no UTF-8");
                result.append(_at, length);
                _at += length;
            }
        }
    }

    bool escape(std::string& result) {
        const char* start = _at++;
        const char kind = _at == _end ? 0 : *_at++;
        switch (kind) {
            case '"':
            case '\\':
            case '/':
                result += kind;
                return true;
            case 'b':
                result += '\b';
                return true;
            case 'f':
                result += '\f';
                return true;
            case 'n':
                result += '\n';
                return true;
            case 'r':
                result += '\r';
                return true;
            case 't':
                result += '\t';
                return true;
            case 'u':
                break;
            default:
                return fail("unknown escape", start);
        }
        unsigned code = 0, low = 0;
        if (!fourDigits(code)) return fail("expected four hexadecimal digits", start);
        if (code >= 0xD800 && code < 0xE000) {
            if (code >= 0xDC00 || !next('\\') || !next('u') || !fourDigits(low) || low < 0xDC00 || low >= 0xE000) {
                return fail("half of a character", start);
            }
            code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
        }
        appendCharacter(result, code);
        return true;
    }

    bool fourDigits(unsigned& code) {
        if (_end - _at < 4) return false;
        const char* end = _at + 4;
        const auto [stopped, error] = std::from_chars(_at, end, code, 16);
        if (error != std::errc() || stopped != end) return false;
        _at = end;
        return true;
    }

    bool number(Json& result) {
        const char* start = _at;
        const bool negative = next('-');
        const char* digits = _at;
        uint64_t whole = 0;
        bool exact = true;
        for (; _at != _end && isDigit(*_at); ++_at) {
            exact = exact && !__builtin_mul_overflow(whole, uint64_t(10), &whole) &&
                    !__builtin_add_overflow(whole, uint64_t(*_at - '0'), &whole);
        }
        if (_at == digits) return fail(negative ? "expected a digit" : "expected a value", start);
        if (*digits == '0' && _at - digits > 1) return fail("a number must not begin with 0", start);
        if (next('.')) {
            exact = false;
            if (!someDigits()) return fail("expected a digit");
        }
        if (next('e') || next('E')) {
            exact = false;
            if (!next('-')) next('+');
            if (!someDigits()) return fail("expected a digit");
        }
        if (exact && !negative) {
            result = whole;
        } else if (exact && whole && whole <= uint64_t(INT64_MAX) + 1) {
            result = int64_t(-whole);
        } else {
            double real = 0;
            if (std::from_chars(start, _at, real).ec != std::errc()) return fail("this number is out of range", start);
            result = real;
        }
        return true;
    }

    bool someDigits() {
        const char* start = _at;
        while (_at != _end && isDigit(*_at))
            ++_at;
        return _at != start;
    }

    const char* _begin;
    const char* _end;
    const char* _at;
    int _line = 1;
    std::vector<Pending> _pending;
    std::vector<uint32_t> _table;
    std::string _mistake;
    const char* _mistakeAt = nullptr;
};

bool Json::parse(std::string_view text, Json& result, std::string& error) {
    JsonReader reader(text);
    Json read;
    if (!reader.document(read)) {
        error = reader.error();
        return false;
    }
    result = std::move(read);
    return true;
}

namespace {

// Writes values one after the other to the end of a text.
class JsonWriter {
public:
    JsonWriter(std::string& out, int indent) : _out(out), _indent(indent) {}

    void value(const Json& json) {
        switch (json.kind()) {
            case Json::Kind::Null:
                _out += "null";
                break;
            case Json::Kind::Bool:
                _out += json.asBool() ? "true" : "false";
                break;
            case Json::Kind::Integer:
                number(json.asInteger());
                break;
            case Json::Kind::Unsigned:
                number(json.asUnsigned());
                break;
            case Json::Kind::Real:
                real(json.asReal());
                break;
            case Json::Kind::Text:
                text(json.asText());
                break;
            case Json::Kind::List:
                list(json.items());
                break;
            case Json::Kind::Object:
                object(json.members());
                break;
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
        // A real number stays one when it is read again.
        if (_out.find_first_of(".e", start) == _out.npos) _out += ".0";
    }

    void text(std::string_view text) {
        _out += '"';
        const char* end = text.data() + text.size();
        for (const char* at = text.data(); at != end;) {
            const char* start = at;
            while (at != end && plain(*at))
                ++at;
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
            case '"':
                _out += "\\\"";
                break;
            case '\\':
                _out += "\\\\";
                break;
            case '\b':
                _out += "\\b";
                break;
            case '\f':
                _out += "\\f";
                break;
            case '\n':
                _out += "\\n";
                break;
            case '\r':
                _out += "\\r";
                break;
            case '\t':
                _out += "\\t";
                break;
            default:
                if (static_cast<unsigned char>(c) < 0x20) {
                    _out += "\\u00";
                    _out += c & 0x10 ? '1' : '0';
                    _out += "0123456789abcdef"[c & 0xF];
                } else {
                    _out += "\uFFFD";  // not UTF-8: written as it is, the whole text could not be read again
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

std::string Json::write(int indent) const {
    std::string out;
    JsonWriter(out, indent).value(*this);
    return out;
}
