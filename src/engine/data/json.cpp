#include "engine/data/json.h"

#include <charconv>
#include <cmath>
#include <utility>

Json::Json(bool value) : _kind(Kind::Bool) { _bool = value; }
Json::Json(double value) : _kind(Kind::Real) { _real = value; }
Json::Json(float value) : Json(double(value)) {
    char text[32];
    const auto end = std::to_chars(text, text + sizeof text, value).ptr;
    if (std::isfinite(value)) std::from_chars(text, end, _real);
}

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
        case Kind::Text: _text = new std::string(*other._text); break;
        case Kind::List: _list = new std::vector<Json>(*other._list); break;
        case Kind::Object: _members = new std::vector<Member>(*other._members); break;
        default: _integer = other._integer;
    }
}

Json::Json(Json&& other) noexcept
    : _kind(other._kind), _file(other._file), _line(other._line), _integer(other._integer) {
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
        case Kind::Text: delete _text; break;
        case Kind::List: delete _list; break;
        case Kind::Object: delete _members; break;
        default: break;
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
        case Kind::Integer: return double(_integer);
        case Kind::Unsigned: return double(uint64_t(_integer));
        case Kind::Real: return _real;
        default: return otherwise;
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
        case Json::Kind::Null: return true;
        case Json::Kind::Bool: return a._bool == b._bool;
        case Json::Kind::Integer:
        case Json::Kind::Unsigned: return a._integer == b._integer;
        case Json::Kind::Real: return a._real == b._real;
        case Json::Kind::Text: return *a._text == *b._text;
        case Json::Kind::List: return *a._list == *b._list;
        case Json::Kind::Object: break;
    }
    for (size_t i = 0; i < a.size(); ++i) {
        const Json::Member& member = (*a._members)[i];
        const Json::Member& beside = (*b._members)[i];  // the order is usually the same
        const Json* other = beside.name == member.name ? &beside.value : b.find(member.name);
        if (!other || !(*other == member.value)) return false;
    }
    return true;
}
