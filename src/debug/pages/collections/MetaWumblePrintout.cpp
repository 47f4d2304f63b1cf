#include "debug/pages/collections/MetaWumblePrintout.h"

#include <map>

#include "abilities/framework/AbilityValues.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/config/ValueDefinition.h"
#include "core/types/RewardTypes.h"
#include "core/util/ClassName.h"
#include "core/util/EnumValues.h"
#include "debug/pages/PrintoutWords.h"

namespace {
// How to print one field of an ability. The field is looked up by name, so the ability classes need not be visible
// here.
struct AbilityLine {
    enum Forms { Value, PerLevel, ObstacleMask, BoxMask, Area, DropTable } Form;
    const char *Label, *Field;
};

const std::map<std::string, std::vector<AbilityLine>>& LinesByKind() {
    using enum AbilityLine::Forms;
    static constexpr AbilityLine chance{PerLevel, "Ability Trigger Chance", "TriggerChancePerLevel"},
        display{Value, "Ability Stat Display Format", "ScaledStatDisplayFormat"},
        obstacles{ObstacleMask, "Supported Obstacle Types", "SupportedObstacleRewardsMask"},
        shots{PerLevel, "Number of Projectiles", "ProjectileCountPerLevel"};
    static const std::map<std::string, std::vector<AbilityLine>> table{
        {"HappyGoLuckyAbility",
         {{Value, "Currency Affected", "Currency"},
          {PerLevel, "Ability Initial Trigger Chance", "TriggerChancePerLevel"},
          {PerLevel, "Ability Follow Up Trigger Chance", "ReTriggerLimitPerLevel"},
          {PerLevel, "Bonus Multiplier", "BonusMultiplierPerLevel"},
          {ObstacleMask, "Supported Obstacles To Trigger Reward", "SupportedObstacleRewardsMask"}}},
        {"FriendshipAbility", {chance, {PerLevel, "Mins Of Damage", "DamageDurationPerLevel"}, display}},
        {"GoadAbility",
         {chance,
          {PerLevel, "Seconds Of Income", "EarnedSecondsPerLevel"},
          {Value, "Exclude Manual Income?", "ExcludeManualIncome"},
          display}},
        {"DragonsBreathAbility",
         {{PerLevel, "Bonus Damage Multiplier", "AdditionalDamageMultiplierPerLevel"},
          {Area, "Ability Area of Effect Size", "TargetAreaSize"},
          {Value, "Minimum Number of Affected Obstacles", "MinimumAffectedObstacles"},
          {ObstacleMask, "Obstacles Affected Include", "SupportedObstacleRewardsMask"}}},
        {"GoodNightsSleepAbility",
         {chance,
          {PerLevel, "Level Modifier", "LevelModifierPerLevel"},
          {Value, "Supported Worker Types", "SupportedWorkerTypesMask"},
          {BoxMask, "Supported Box Types", "SupportedBoxTypesMask"}}},
        {"HauntAbility", {{PerLevel, "Mins of Damage", "DamageDurationPerLevel"}, shots}},
        {"TrickOrTreatAbility",
         {chance,
          {PerLevel, "Trick Odds", "TrickOddsPerLevel"},
          {Value, "Supported Box Types", "SupportedBoxTypes"},
          {PerLevel, "Trick Damage", "DamageSecondsPerLevel"},
          shots,
          {PerLevel, "Treat Earned Income", "EarnedSecondsPerLevel"}}},
        {"NervousPaceAbility", {{PerLevel, "Bonus Income Per Second", "EarnedSecondsPerLevel"}, display}},
        {"ShardSmashAbility",
         {chance,
          {PerLevel, "Shard Count", "ShardCountPerLevel"},
          {PerLevel, "Shard Damage", "DamageSecondsPerLevel"},
          obstacles,
          {Value, "Restrict Shards To Current Play Area?", "RestrictToCurrentPlayArea"},
          display}},
        {"SniffOutAbility", {chance, {Value, "Ignore Spawn Limits?", "IgnoreSpawnLimit"}}},
        {"SodaWaveAbility",
         {{PerLevel, "Wave Damage", "DamageDurationPerLevel"},
          {Value, "Scaled Stat Display Format", "ScaledStatDisplayFormat"}}},
        {"SplashAbility",
         {{PerLevel, "Percent of Obstacle HP to Deal as Damage", "TargetDamagePercentagePerLevel"},
          obstacles,
          {Value, "New Position Row Offset", "SelectorRowOffset"}}},
        {"BlizzardAbility",
         {{PerLevel, "Seconds of damage to apply to accessible obstacles.", "ObstacleMinutesDamage"}}},
        {"SurpriseAbility",
         {{PerLevel, "Amount of obstacles to replace.", "ObstacleReplaceCount"},
          obstacles,
          {DropTable, "Replace obstacle drop table", "ObstacleItemDropTable"}}},
    };
    return table;
}

void PrintPerLevel(PrintoutBuilder& out, std::string_view label, const Json& values) {
    if (values.size() == 0) return void(out.row(label, "None"));
    if (values.size() == 1) return void(out.line("{} At All Levels: {}", label, values[size_t(0)].asReal()));
    out.line("{} Per Level:", label);
    for (size_t i = 0; i < values.size(); ++i) out.line(" Level {}: {}", i + 1, values[i].asReal());
}

template <class Enum>
std::string NamesInMask(const Json& mask) {
    std::vector<Enum> held = enumValues<Enum>();
    std::erase_if(held, [&](Enum value) { return !MaskHolds(int(mask.asInteger()), value); });
    return held.empty() ? "None" : Joined(held, "\n, ");
}

std::string DropTableText(const Json& items) {
    double total = 0;
    for (size_t i = 0; i < items.size(); ++i) total += items[i]["Weight"].asReal();
    std::vector<std::string> pieces;
    for (size_t i = 0; i < items.size(); ++i)
        pieces.push_back(
            format("{}: {:.2f} %", items[i]["RewardType"].asText(), 100 * items[i]["Weight"].asReal() / total));
    return pieces.empty() ? "None" : Joined(pieces, "\n");
}

std::string PlainText(const Json& value) {
    if (value.kind() == Json::Kind::Bool) return DebugText(value.asBool());
    return value.isText() ? std::string(value.asText()) : value.write();
}

void PrintAbilityLine(PrintoutBuilder& out, const AbilityLine& line, const Json& value) {
    switch (line.Form) {
        case AbilityLine::Value: out.row(line.Label, PlainText(value)); break;
        case AbilityLine::PerLevel: PrintPerLevel(out, line.Label, value); break;
        case AbilityLine::ObstacleMask: out.row(line.Label, NamesInMask<ObstacleRewardTypes>(value)); break;
        case AbilityLine::BoxMask: out.row(line.Label, NamesInMask<RewardBoxTypes>(value)); break;
        case AbilityLine::Area:
            out.line("{}: {} by {} Area", line.Label, value["x"].asInteger(), value["z"].asInteger());
            break;
        case AbilityLine::DropTable: out.line("{}:\n {}", line.Label, DropTableText(value["dropTableItems"])); break;
    }
}

void PrintSwitchForMetaAbilities(PrintoutBuilder& out, BaseAbility& ability) {
    const std::string kind = ClassName(typeid(ability));
    const auto lines = LinesByKind().find(kind);
    if (lines == LinesByKind().end())
        return void(
            out.line("New Meta Ability Added - Please Request Update PrintSwitchForMetaAbilities to Engineering"));

    std::vector<std::string> triggers;
    for (const auto& trigger : ability.AutomaticTriggers)
        triggers.push_back(trigger._eventType.empty() ? "[Null]" : trigger._eventType);
    out.row("Ability Effect Title", TextOr(ability.ValueTitle))
        .row("Ability Trigger", triggers.empty() ? "None" : Joined(triggers, ", "))
        .row("Ability Processor", ability.Processor.ToString())
        .row("Ability Listeners", ability.PersistentListener.ToString());
    const ContentClass& described = *ContentClass::find(kind);
    const Json fields = writeFields(described.type(), described.fields(&ability), true);
    for (const AbilityLine& line : lines->second) {
        if (fields[line.Field].isNull()) logError("{} has no field '{}' to print", kind, line.Field);
        PrintAbilityLine(out, line, fields[line.Field]);
    }
}
}  // namespace

PrintoutBuilder DescribeMetaWumble(const MetaWumbleData& wumble) {
    constexpr size_t rule = 46, longRule = 82;
    PrintoutBuilder out;
    out.line("Data For {}:", wumble.name())
        .rule(rule)
        .row("Unlock Level", wumble.UnlockLevel)
        .row("Max Level", wumble.MaxLevel)
        .row("Shards To Own", wumble.AmountToActivate)
        .row("Rarity", wumble.RarityType)
        .row("Wumble Pedestal Type", wumble.WumblePedestalAddress)
        .row("Can Appear In Town", wumble.CanAppearInTownPresence)
        .row("Can Bridge Shards", wumble.CanResourceBridgeMetaWumbles)
        .row("Can Bridge Currency", wumble.CanResourceBridge)
        .row("Upgrade Currency", wumble.CurrencyToUpgrade)
        .row("Manual Unlock?", wumble.IsManualUnlocked)
        .row("Found in Events", wumble.FoundInEvents)
        .row("Event Found In", wumble.EventId.empty() ? "Not Unlocked in Events" : wumble.EventId);
    const auto printCosts = [&](std::string_view label, const Asset<ValueDefinition>& costs) {
        PrintPerLevel(out, label, costs ? toJson(costs->StatValueDefinitions) : Json());
        out.line("");
    };
    printCosts("Upgrade Currency Costs", wumble.CurrencyValuesDefinitions);
    printCosts("Upgrade Shard Costs", wumble.MetaWumbleValuesDefinitions);

    out.rule(rule).line("Ability Data").rule(rule).row("Number of Abilities", wumble.Abilities.size());
    int number = 0;
    for (const UnlockableAbility& slot : wumble.Abilities) {
        out.line("Ability {}:", ++number).rule(rule);
        if (BaseAbility* ability = slot.Ability.get()) {
            out.row("Ability Title", TextOr(ability->Title))
                .row("Ability Description", TextOr(ability->Description))
                .row("Ability Unlock Level", slot.UnlockLevel + 1)
                .row("Ability Icon String", ability->Icon);
            PrintSwitchForMetaAbilities(out, *ability);
        } else {
            out.line("No Ability");
        }
        out.rule(longRule);
    }
    return out;
}
