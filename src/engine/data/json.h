#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// A JSON value. Members keep their order, and 64-bit integers stay exact. Parsed values store their line number for
// error messages.
class Json {
public:
    enum class Kind : uint8_t { Null, Bool, Integer, Unsigned, Real, Text, List, Object };
    struct Member;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value);
    Json(double value);
    Json(float value);  // stores the shortest number that gives the same float: 0.1, not 0.10000000149
    Json(std::string_view value);
    Json(const char* value) : Json(std::string_view(value)) {}
    Json(const std::string& value) : Json(std::string_view(value)) {}
    template <class T>
        requires std::is_integral_v<T> && (!std::is_same_v<T, bool>)
    Json(T value) : _kind(std::is_signed_v<T> || value <= T(INT64_MAX) ? Kind::Integer : Kind::Unsigned) {
        _integer = static_cast<int64_t>(value);
    }
    Json(const Json&);
    Json(Json&&) noexcept;
    Json& operator=(Json) noexcept;
    ~Json();
    static Json list();
    static Json object();

    // Parses strict JSON, except that // and /* */ comments and a byte order mark are allowed. Returns false if the
    // text is invalid, is nested more than 200 levels deep, has duplicate names in an object or contains a number that
    // is out of range; `error` then describes the problem, with line and column.
    static bool parse(std::string_view text, Json& result, std::string& error);
    // Returns the value as text: on one line or, if `indent` is given, with each element and member on its own line.
    // Infinity and NaN become null.
    std::string write(int indent = -1) const;

    Kind kind() const { return _kind; }
    bool isNull() const { return _kind == Kind::Null; }
    bool isNumber() const { return _kind >= Kind::Integer && _kind <= Kind::Real; }
    bool isText() const { return _kind == Kind::Text; }
    bool isList() const { return _kind == Kind::List; }
    bool isObject() const { return _kind == Kind::Object; }
    int line() const { return _line; }
    uint16_t file() const { return _file; }  // identifies the value's file; 0 if it is unknown
    void setFile(uint16_t file);             // sets the file of this value and of all values in it
    void copyLocation(const Json& other) { _file = other._file, _line = other._line; }

    // These functions return the value as the given type, or `otherwise` if it has another type. Numbers are converted
    // if the given type can hold them. Strings are never parsed as numbers.
    bool asBool(bool otherwise = false) const;
    int64_t asInteger(int64_t otherwise = 0) const;
    uint64_t asUnsigned(uint64_t otherwise = 0) const;
    double asReal(double otherwise = 0) const;
    const std::string& asText() const;  // an empty string if the value is not a string

    // These functions are for lists and objects. Reading an element or a member that does not exist gives null.

    size_t size() const;
    const Json& operator[](size_t index) const;
    const Json& operator[](std::string_view name) const;
    Json* find(std::string_view name);
    const Json* find(std::string_view name) const;
    const std::vector<Json>& items() const;        // an empty list unless the value is a list
    const std::vector<Member>& members() const;    // an empty list unless the value is an object
    std::vector<Json>& items();                    // turns the value into an empty list if it is not a list
    std::vector<Member>& members();                // turns the value into an empty object if it is not an object
    Json& add(Json value);                         // appends to a list
    Json& set(std::string_view name, Json value);  // adds or replaces a member
    bool remove(std::string_view name);

    // Compares kind and content, but not line numbers or the order of members. 1 and 1.0 differ.
    friend bool operator==(const Json& a, const Json& b);

private:
    friend class JsonReader;
    Kind _kind = Kind::Null;
    uint16_t _file = 0;
    int _line = 0;
    union {
        bool _bool;
        int64_t _integer = 0;
        double _real;
        std::string* _text;
        std::vector<Json>* _list;
        std::vector<Member>* _members;
    };
};

struct Json::Member {
    std::string name;
    Json value;
};
