#pragma once
#include <ostream>
#include <vector>

#include "core/types/TutorialTypes.h"
#include "support/driver.h"

class WorkerInstanceBase;
enum class SystemUnlockingTypes;

// Describes how a test triggers a tutorial section, and what the section must achieve.
struct Lesson {
    FTUESectionId section;
    int level;
    void (*prepare)(Driver& game) = nullptr;  // called before the tutorial is enabled
    void (*provoke)(Driver& game) = nullptr;  // called after the tutorial is enabled
    bool (*isLearnt)(Driver& game) = nullptr;
    DateTime date = Player().date;
    void (*save)(AccountData& account) = nullptr;
    std::optional<SystemUnlockingTypes> unlocks;  // the system that the section unlocks, however it ends

    Player player() const;
    // Prepares the game, and waits until the section starts. All other sections count as completed.
    void begin(Driver& game) const;
};

inline void PrintTo(const Lesson& lesson, std::ostream* out) { *out << enumName(lesson.section); }

const std::vector<Lesson>& allLessons();  // one for each section that can currently occur
const Lesson& lessonOf(FTUESectionId section);

// These functions are shortcuts for getting through a level.

WorkerInstanceBase& addWorker(Driver& game, int levelIndex = 0);  // adds a worker to the base
void putToWork(Driver& game, WorkerInstanceBase& worker, GridVector obstacle);
void putOneToWork(Driver& game);               // puts a new level 1 worker to work on a reachable obstacle
void breakObstacles(Driver& game, int count);  // breaks this many plain obstacles, nearest first
void digUpTo(Driver& game, int row);           // breaks all obstacles before this row
void passGates(Driver& game, int row);         // calls digUpTo(), and opens all buildings and gates before this row
void fillTheGrid(Driver& game);                // fills the free cells with boxes
