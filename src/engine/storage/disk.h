#pragma once
#include <sys/types.h>

// The system calls that files.cpp writes with, and that keep a data folder to one instance. Tests put others in their
// place to see a disk fail.
struct DiskCalls {
    ssize_t (*write)(int file, const void* data, size_t size);
    int (*flush)(int file);
    int (*rename)(const char* from, const char* to);
    int (*lock)(int file);  // fails when another process has it
};
extern DiskCalls diskCalls;
