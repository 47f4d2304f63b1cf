#pragma once
#include <cerrno>

#include "engine/storage/disk.h"

// While this exists, one of the steps of writing a file fails, as on a full or broken disk.
class FailingDisk {
public:
    enum Step { Write, Flush, FlushFolder, Rename };

    explicit FailingDisk(Step step) {
        static int calls;  // static, because the functions below cannot capture variables
        calls = 0;
        switch (step) {
            case Write:  // the first call writes only half of the data
                diskCalls.write = [](int file, const void* data, size_t size) -> ssize_t {
                    if (calls++ == 0) return real().write(file, data, (size + 1) / 2);
                    errno = ENOSPC;
                    return -1;
                };
                break;
            case Flush: diskCalls.flush = [](int) { return failed(); }; break;
            case FlushFolder: diskCalls.flush = [](int file) { return calls++ ? failed() : real().flush(file); }; break;
            case Rename: diskCalls.rename = [](const char*, const char*) { return failed(); }; break;
        }
    }
    ~FailingDisk() { diskCalls = real(); }
    FailingDisk(const FailingDisk&) = delete;

private:
    static const DiskCalls& real() {
        static const DiskCalls calls = diskCalls;
        return calls;
    }
    static int failed() {
        errno = EIO;
        return -1;
    }
    const DiskCalls& _real = real();  // saves the real functions before any of them is replaced
};
