#pragma once
#include <cstdint>
#include <type_traits>

// A generational handle that tells whether a living object has ended, without touching the object. Each living object
// has a slot in a table, with a generation number that is even while the object lives. A Life stores the slot and the
// number, and compares them with the table.
struct Life {
    uint32_t slot = 0;
    uint32_t generation = 1;

    static Life begin();
    void end();   // from now on, `going` is false for every copy
    void free();  // lets another object use the slot
    bool going() const { return generations[slot] == generation; }

    static constexpr Life always() { return {0, 0}; }
    friend bool operator==(const Life&, const Life&) = default;

private:
    static uint32_t* generations;
};

class LivingObject;
const Life& lifeOf(const LivingObject& object);

[[noreturn]] void throwEmptyReference(const char* type);

// Returns the readable name of a type, even if the type is only forward-declared.
template <class T>
const char* typeName();

// A weak reference to a living object. Becomes null when the object is destroyed, or earlier if its end() is called.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(decltype(nullptr)) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(U* object) : _object(object) {
        if (!object) return;
        if constexpr (std::is_base_of_v<LivingObject, U>) {
            _life = lifeOf(*object);
        } else {
            // U is an interface that living objects implement
            _life = lifeOf(*dynamic_cast<const LivingObject*>(object));
        }
    }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : _object(other._object), _life(other._life) {}

    T* get() const { return _life.going() ? _object : nullptr; }
    explicit operator bool() const { return _life.going(); }
    T* operator->() const {
        if (!_life.going()) throwEmptyReference(typeName<T>());
        return _object;
    }
    T& operator*() const { return *operator->(); }
    friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }

private:
    template <class U>
    friend class Ref;
    T* _object = nullptr;
    Life _life;
};

// Extracts the type's name from the __PRETTY_FUNCTION__ of typeName, which ends in "[T = Name]".
struct TypeNameText {
    char text[96] = {};
    constexpr TypeNameText(const char* from) {
        while (*from != '=') ++from;
        from += 2;
        for (int i = 0; i < 95 && from[0] && !(from[0] == ']' && !from[1]); ++i, ++from) text[i] = *from;
    }
};

template <class T>
const char* typeName() {
    static constexpr TypeNameText name(__PRETTY_FUNCTION__);
    return name.text;
}
