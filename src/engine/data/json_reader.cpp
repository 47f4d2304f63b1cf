#include <charconv>

#include "engine/base/format.h"
#include "engine/base/utf8.h"
#include "engine/data/json.h"
#include "engine/data/json_plain.h"

static constexpr int maxDepth = 200;

static bool isDigit(char c) { return c >= '0' && c <= '9'; }

// A recursive descent parser. Each function advances `_at` past the part that it has read, or fails at the first error.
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
    // A member of an object that is still being read. Collecting the members first allows the object's list to be
    // allocated only once, in its final size.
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
                case '\n': ++_line; break;
                case ' ':
                case '\t':
                case '\r': break;
                case '/':
                    if (!comment()) return false;
                    break;
                default: return true;
            }
        }
        return true;
    }

    // Skips a comment, and leaves `_at` on its last character.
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
        for (const char* end = _at + length + 1; _at != end; ++_at) _line += *_at == '\n';
        return true;
    }

    bool value(Json& result, int depth) {
        if (_at == _end) return fail("expected a value, but the text ends");
        const int line = _line;
        bool read = false;
        switch (*_at) {
            case '{': read = object(result, depth + 1); break;
            case '[': read = list(result, depth + 1); break;
            case '"':
                result = Json(std::string_view());
                read = text(*result._text);
                break;
            case 't': read = word("true", true, result); break;
            case 'f': read = word("false", false, result); break;
            case 'n': read = word("null", nullptr, result); break;
            default: read = number(result);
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
        for (size_t i = first; i < _pending.size(); ++i) members.push_back(std::move(_pending[i].member));
        _pending.resize(first);
        return true;
    }

    // Returns the first pending member, from `first` on, that has the same name as an earlier one, or null. Large
    // objects use a hash table, because comparing all pairs of members could take seconds.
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
        while (slots < count * 2) slots *= 2;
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
            while (_at != _end && plain(*_at)) ++_at;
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
            case '/': result += kind; return true;
            case 'b': result += '\b'; return true;
            case 'f': result += '\f'; return true;
            case 'n': result += '\n'; return true;
            case 'r': result += '\r'; return true;
            case 't': result += '\t'; return true;
            case 'u': break;
            default: return fail("unknown escape", start);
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
        while (_at != _end && isDigit(*_at)) ++_at;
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
