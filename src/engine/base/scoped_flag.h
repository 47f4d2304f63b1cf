#pragma once

// Marks that something is under way for as long as this object exists: it sets a flag or raises a count by one, and
// undoes that however the block ends, also by an error, or in a coroutine whose object has ended.
//     const ScopedFlag arming(_isArming);
template <class Flag>
class [[nodiscard]] ScopedFlag {
public:
    explicit ScopedFlag(Flag& flag) : _flag(flag) { begin(_flag); }
    ~ScopedFlag() { end(_flag); }
    ScopedFlag(const ScopedFlag&) = delete;

private:
    static void begin(bool& flag) { flag = true; }
    static void end(bool& flag) { flag = false; }
    static void begin(int& count) { ++count; }
    static void end(int& count) { --count; }

    Flag& _flag;
};
