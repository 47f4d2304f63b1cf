#pragma once

// More was played on another device. The next start finds that game here, and nothing of this one is saved any more.
struct SaveReplacedEvent {};
