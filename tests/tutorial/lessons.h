#pragma once
#include <ostream>
#include <vector>

#include "core/types/TutorialTypes.h"
#include "support/driver.h"

class WorkerInstanceBase;
enum class SystemUnlockingTypes;

// How a player comes to see a section, and what it leaves behind.
struct Lesson {
    FTUESectionId section;
    int level;
    void (*prepare)(Driver& game) = nullptr;  // before the tutorial is switched on
    void (*provoke)(Driver& game) = nullptr;  // after that
    bool (*isLearnt)(Driver& game) = nullptr;
    DateTime date = Player().date;
    void (*save)(AccountData& account) = nullptr;
    std::optional<SystemUnlockingTypes> unlocks;  // however it ends

    Player player() const;
    void begin(Driver& game) const;  // lets the section begin by itself, as the only one still to come
};

inline void PrintTo(const Lesson& lesson, std::ostream* out) { *out << enumName(lesson.section); }

const std::vector<Lesson>& allLessons();  // of all sections that can come
const Lesson& lessonOf(FTUESectionId section);

// Short cuts through a level.
WorkerInstanceBase& addWorker(Driver& game, int levelIndex = 0);  // in the base
void putToWork(Driver& game, WorkerInstanceBase& worker, GridVector obstacle);
void putOneToWork(Driver& game);               // a weak one, at what is in reach
void breakObstacles(Driver& game, int count);  // plain ones, the nearest first
void digUpTo(Driver& game, int row);           // breaks all before it
void passGates(Driver& game, int row);         // the same, and opens all buildings and gates there
void fillTheGrid(Driver& game);                // with boxes
