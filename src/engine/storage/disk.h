#pragma once
#include <sys/types.h>

// The system calls that files.cpp uses to write, and DataFolder to lock its folder. Tests replace them to simulate disk
// errors.
struct DiskCalls {
    ssize_t (*write)(int file, const void* data, size_t size);
    int (*flush)(int file);
    int (*rename)(const char* from, const char* to);
    int (*lock)(int file);  // fails when another process has locked the file
};
extern DiskCalls diskCalls;
