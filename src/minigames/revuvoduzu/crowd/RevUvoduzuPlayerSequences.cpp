// These functions move the player's crowd while it fights, and when it jumps into the chest.
#include <algorithm>

#include "core/util/Random.h"
#include "core/util/Vectors.h"
#include "engine/particles/particle_system.h"
#include "minigames/api/RevUvoduzuMessages.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"

static constexpr Vec3 alongTheTrack{0, 0, 1};
static constexpr float meetingDistance = 0.1f;
static constexpr float fightOvershoot = 5;  // how far the crowd may run past the centre of the enemy group
static constexpr float chestHitSpread = 0.3f;

static Vec3 MovedTowards(Vec3 from, Vec3 goal, float step) { return LerpWithDistanceControl(from, goal, 1, step); }

Task<> RevUvoduzuPlayer::ChangeSpeed(Vec3 direction, float oldSpeed, float newSpeed) {
    for (float timer = 0; timer < speedChangeDuration;) {
        co_await nextFrame();
        const auto seconds = float(Game::current().frameTime());
        timer += seconds;
        const float speed = lerp(oldSpeed, newSpeed, speedChangeCurve.at(timer / speedChangeDuration));
        object().setPosition(object().position() + direction * (speed * seconds));
    }
}

void RevUvoduzuPlayer::TriggerFight(RevUvoduzuUnitRenderer& group) {
    publish(MCFightStartSFXEvent());
    std::vector<int> members = SlotsNearestTo(group.object().position());
    const size_t enemies = size_t(group.Formation().Placed());
    if (!preventDeath && enemies < members.size()) std::erase(members, 0);  // the leader need not fight
    members.resize(std::min(members.size(), enemies));
    for (const int slot : members) Formation().Pin(slot, Formation().PlaceOf(slot));
    _state = State::Fighting;
    run(HandleFightPositions(std::move(members), &group));
}

Task<> RevUvoduzuPlayer::HandleFightPositions(std::vector<int> members, Ref<RevUvoduzuUnitRenderer> group) {
    const Vec3 target = group->object().position();
    co_await ChangeSpeed(normalized(target - object().position()), moveSpeed, fightMovementSpeed);

    std::vector<Duel> duels = PairOff(members, *group);
    const Vec3 direction = normalized(target - object().position());
    while (!duels.empty() && UnitCount() > 0) {
        co_await nextFrame();
        const Vec3 before = object().position();
        const float step = fightMovementSpeed * float(Game::current().frameTime());
        object().setPosition(MovedTowards(before, target + direction * fightOvershoot, step));
        const Vec3 crowdStep = object().position() - before;
        std::erase_if(duels, [&](const Duel& duel) { return StepDuel(duel, *group, crowdStep, direction); });
    }
    if (IsDead()) co_return;

    Formation().CloseGaps();
    co_await ChangeSpeed(alongTheTrack, fightMovementSpeed, moveSpeed);
    if (IsDead()) co_return;
    _state = State::Running;
    if (_manager) _manager->ResetFTUETimer();
}

// Pairs each member with the nearest free enemy. The remaining enemies attack the leader.
std::vector<RevUvoduzuPlayer::Duel> RevUvoduzuPlayer::PairOff(const std::vector<int>& members,
                                                              RevUvoduzuUnitRenderer& group) {
    std::vector<Duel> duels;
    const auto engage = [&](int member, int enemy, Vec3 meeting) {
        duels.push_back({member, group.Formation().SlotOf(enemy), meeting});
        group.Formation().Pin(duels.back().Enemy, group.Formation().OffsetOf(enemy));
    };
    for (const int slot : members) {
        if (!Formation().PinOf(slot)) continue;  // an obstacle has killed this member in the meantime
        const Vec3 place = object().position() + *Formation().PinOf(slot);
        const int enemy = group.FindClosestUnitToPosition(place, true);
        engage(slot, enemy, (place + group.GetUnitWorldPosition(enemy)) / 2);
    }
    for (int enemy = 0; enemy < group.Formation().Placed(); ++enemy) {
        if (!group.Formation().PinOf(group.Formation().SlotOf(enemy))) engage(CrowdFormation::None, enemy, {});
    }
    return duels;
}

// Advances a duel by one frame. Returns true once the enemy is dead.
bool RevUvoduzuPlayer::StepDuel(const Duel& duel, RevUvoduzuUnitRenderer& group, Vec3 crowdStep, Vec3 direction) {
    if (UnitCount() == 0) return false;
    const float step = fightMovementSpeed * float(Game::current().frameTime());
    const Vec3 crowd = object().position(), enemies = group.object().position();
    const Vec3 enemy = enemies + *group.Formation().PinOf(duel.Enemy);
    const bool isPaired = duel.Member != CrowdFormation::None && Formation().PinOf(duel.Member);
    const Vec3 goal = isPaired ? duel.Meeting : GetUnitWorldPosition(0);

    bool isOver;
    if (isPaired) {
        const Vec3 member = MovedTowards(crowd + *Formation().PinOf(duel.Member) - crowdStep, goal, step);
        Formation().Pin(duel.Member, member - crowd);
        isOver = length(goal - member) <= meetingDistance;
        if (isOver) {
            RemoveSpecificUnit(Formation().UnitIn(duel.Member));
            deathEffectSystem->burstAt(goal);
        }
    } else {
        const Vec3 way = goal - MovedTowards(enemy - crowdStep, goal, step);
        isOver = length(way) <= meetingDistance || dot(way, direction) > 0;
    }

    if (isOver) {
        evilWumbleDeathEffectSystem->burstAt(enemy);
        group.RemoveSpecificUnit(group.Formation().UnitIn(duel.Enemy));
    } else {
        group.Formation().Pin(duel.Enemy, MovedTowards(enemy, goal, step) - enemies);
    }
    return isOver;
}

void RevUvoduzuPlayer::TriggerChestAnim(Vec3 chestCenter) {
    publish(MCWumblesEnterChestSFXEvent());
    _state = State::Over;
    run(RunChestAnimAsync(chestCenter));
}

Task<> RevUvoduzuPlayer::RunChestAnimAsync(Vec3 chestCenter) {
    co_await ChangeSpeed(alongTheTrack, moveSpeed, 0);
    if (IsDead()) co_return;
    Formation().RemoveUnplaced(UnitCount() - Formation().Placed());
    const int total = UnitCount();
    _manager->SetPoints(total);  // from now on, the prizes are paid even if the player closes the game
    _manager->WumbleStartEnterChest();
    const std::vector<int> slots = SlotsNearestTo(chestCenter);
    std::vector<Vec3> starts;
    for (const int slot : slots) starts.push_back(Formation().OffsetOf(Formation().UnitIn(slot)));
    const Vec3 enter = chestCenter - object().position();
    _manager->AnimateCamera(chestCenter, chestCameraFov, unitChestAnimDuration + unitChestAnimDelay * float(total - 1));

    for (float timer = 0; UnitCount() > 0;) {
        co_await nextFrame();
        timer += float(Game::current().frameTime());
        for (size_t i = 0; i < slots.size(); ++i) {
            const float share = std::min(1.f, (timer - unitChestAnimDelay * float(i)) / unitChestAnimDuration);
            if (share < 0) break;
            if (Formation().UnitIn(slots[i]) == CrowdFormation::None) continue;
            const float height = unitChestAnimHeightCurve.at(share) * unitChestAnimHeight;
            Formation().Pin(slots[i], lerp(starts[i], enter, share) + Vec3{0, height, 0});
            if (share == 1) LandInChest(slots[i], total);
        }
    }
    co_await seconds(endDelay);
    publish(MCTriggerEndGameEvent());
}

void RevUvoduzuPlayer::LandInChest(int slot, int total) {
    const int unit = Formation().UnitIn(slot);
    const Vec3 spread{GameRandom->Range(-1.f, 1.f), GameRandom->NextFloat(), GameRandom->Range(-1.f, 1.f)};
    chestHitEffectSystem->burstAt(GetUnitWorldPosition(unit) + spread * chestHitSpread);
    RemoveSpecificUnit(unit, Removal::Leaves);
    _manager->WumbleEnterChest(total);
}
