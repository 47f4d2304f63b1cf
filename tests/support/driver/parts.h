#pragma once
#include <mutex>

#include "core/util/Random.h"
#include "engine/base/log.h"
#include "engine/platform/program_services.h"
#include "engine/storage/fake_http.h"
#include "support/driver.h"

// A temporary folder, in memory if the system supports that, so that saves need not wait for the disk.
class ScratchFolder {
public:
    ScratchFolder();
    ~ScratchFolder();
    ScratchFolder(const ScratchFolder&) = delete;
    const std::string& path() const { return _path; }

private:
    std::string _path;
};

// Collects the errors that are logged while it exists.
class LoggedErrors {
public:
    std::vector<std::string> all() const;

private:
    void hear(const LogEntry& entry);
    mutable std::mutex _mutex;
    std::vector<std::string> _all;
    LogListener _listener{[this](const LogEntry& entry) { hear(entry); }};
};

// The driver's data that survives a restart of the game.
struct Driver::Lasting {
    ScratchFolder folder;
    const std::string data = folder.path() + "/data";
    DateTime closedAt;
    int starts = 0;
    Random chance;           // for touches and uneven frame times
    double minutesAway = 0;  // the offline time of the most recent earnings popup
    LoggedErrors errors;
    std::vector<std::string> expectedErrors;
    std::vector<std::string> lastSteps;
};

// One run of the game, with the services that runProgram provides, but without a window or network.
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
