#pragma once
#include <cerrno>

#include "engine/storage/disk.h"

// While one of these exists, a step of writing files fails as on a full or broken disk.
class FailingDisk {
public:
    enum Step { Write, Flush, FlushFolder, Rename };

    explicit FailingDisk(Step step) {
        static int calls;  // what happens on the disk is one per process
        calls = 0;
        switch (step) {
            case Write:  // half of it fits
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
    const DiskCalls& _real = real();  // taken before anything is replaced
};
