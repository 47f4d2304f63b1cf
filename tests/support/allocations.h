#pragma once

// How often this thread has asked for memory with `new`. For tests and benchmarks of what must not.
long allocations();
