#pragma once
#include <mutex>

#include "core/util/Random.h"
#include "engine/base/log.h"
#include "engine/platform/program_services.h"
#include "engine/storage/fake_http.h"
#include "support/driver.h"

// A temporary folder in memory, where the system has that: a save then waits for no disk.
class ScratchFolder {
public:
    ScratchFolder();
    ~ScratchFolder();
    ScratchFolder(const ScratchFolder&) = delete;
    const std::string& path() const { return _path; }

private:
    std::string _path;
};

// The errors that are logged while it exists.
class LoggedErrors {
public:
    std::vector<std::string> all() const;

private:
    void hear(const LogEntry& entry);
    mutable std::mutex _mutex;
    std::vector<std::string> _all;
    LogListener _listener{[this](const LogEntry& entry) { hear(entry); }};
};

// What stays from one start to the next.
struct Driver::Lasting {
    ScratchFolder folder;
    const std::string data = folder.path() + "/data";
    DateTime closedAt;
    int starts = 0;
    Random chance;           // of the finger and the frames
    double minutesAway = 0;  // before the last level began
    LoggedErrors errors;
    std::vector<std::string> expectedErrors;
    std::vector<std::string> lastSteps;
};

// One run of the program: what runProgram puts around the game, without window, network and loudspeaker.
struct Driver::Program {
    Program(const std::string& data, DateTime date, SoundOutput output);

    Game game;
    FakeHttp network;
    HttpClient http{network};
    ProgramServices services;
    Scope& scope = services.scope;
    double time = 0;
    bool wantsToQuit = false;
};
