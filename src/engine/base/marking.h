#pragma once

// Marks that something is under way for as long as this object exists: it sets a flag or raises a count by one. The
// mark is removed however the block ends, also by an error, or in a coroutine whose object has ended.
//     const Marking arming(_isArming);
template <class Mark>
class [[nodiscard]] Marking {
public:
    explicit Marking(Mark& mark) : _mark(mark) { begin(_mark); }
    ~Marking() { end(_mark); }
    Marking(const Marking&) = delete;

private:
    static void begin(bool& flag) { flag = true; }
    static void end(bool& flag) { flag = false; }
    static void begin(int& count) { ++count; }
    static void end(int& count) { --count; }

    Mark& _mark;
};
