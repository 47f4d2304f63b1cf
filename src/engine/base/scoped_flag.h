#pragma once

// An RAII guard that sets a flag, or increments a counter, for as long as it exists. Its destructor undoes this, so it
// is safe with exceptions and cancelled coroutines.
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
