#pragma once
#include <sys/types.h>

// The system calls with which files.cpp writes, and which reserve a data folder for one instance. Tests replace them to
// simulate a disk that fails.
struct DiskCalls {
    ssize_t (*write)(int file, const void* data, size_t size);
    int (*flush)(int file);
    int (*rename)(const char* from, const char* to);
    int (*lock)(int file);  // fails when another process has locked the file
};
extern DiskCalls diskCalls;
