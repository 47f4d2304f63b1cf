#include "core/save/CampaignProgress.h"
#include "core/util/EnumValues.h"
#include "debug/pages/PrintoutWords.h"
#include "debug/pages/level/BaseLevelDebugOptions.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/chests/ChestSettings.h"

static constexpr size_t ChestRule = 41;

static void PrintChestLook(const ChestSettings& chest, const std::string& title) {
    PrintoutBuilder()
        .line("[{}] INFO & VISUAL SETTINGS", title)
        .row("Chest Data", chest.name())
        .row("Base Type", chest.GetChestBaseTypeSettings().name())
        .rule(ChestRule)
        .line("Visuals:")
        .row("Model", chest.LevelChestModelPrefab().Address)
        .row("Icon", chest.GetChestIconAddress())
        .row("Open Icon", chest.ChestOpenIconAddress())
        .row("Visual Prefab", chest.GetChestVisualPrefabAddress().Address)
        .row("Reward Prefab", chest.GetLevelChestRewardPrefabAddress().Address)
        .row("Open Front", chest.ChestOpenFrontIconAddress())
        .row("Open PFX", chest.ChestOpenPFXIconAddress())
        .rule(ChestRule)
        .print();
}

static void PrintChestBase(const ChestBaseTypeSettings& base, const std::string& title) {
    PrintoutBuilder out;
    const auto curve = [&](std::string_view total, const CardTotalRewardSettingsDef& copies) {
        out.row(total, copies.BaseTotalCardsToReceive)
            .row("Linear", copies.LinearProgression)
            .row("Coeff²", copies.Coefficient2)
            .row("Coeff³", copies.Coefficient3)
            .rule(ChestRule);
    };
    out.line("[{}] BASE VALUES", title).line("-- Base Card Values --");
    curve("Total Cards", base.CardTotalRewardSettings);
    out.line("-- Base Magic Wumble Values --");
    curve("Total Shards", base.WumbleMetaWumbleTotalRewardSettings);
    out.line("-- Base Currency Values --");
    for (const auto& [currency, each] : base.CurrencyTypeToCurrencySettingsDict) {
        out.row("Currency", currency)
            .row("Required Index", each.MinIndexRequired)
            .line("Base Amount: {} - {}", each.BaseMinAmountToReceive, each.BaseMaxAmountToReceive)
            .line("Linear: {} - {}", each.MinLinearProgression, each.MaxLinearProgression)
            .line("Coeff²: {} - {}", each.MinCoefficient2, each.MaxCoefficient2)
            .line("Coeff³: {} - {}", each.MinCoefficient3, each.MaxCoefficient3)
            .line("");
    }
    out.rule(ChestRule).print();
}

template <class Rarity>
static void PrintGuarantees(PrintoutBuilder& out, const ChestSettings& chest) {
    for (const Rarity rarity : enumValues<Rarity>()) {
        const auto* own = chest.GetRewardSettingsForRarity(rarity);
        const auto each = own ? *own : IndividualChestCardRewardSettingsPerRarity();
        out.row("Rarity", rarity)
            .row("Min Guaranteed", each.MinimumGuaranteedCards)
            .row("Guaranteed %", each.NumGuaranteedCardsPercentage)
            .line("");
    }
}

static void PrintChestRewards(const ChestSettings& chest, const std::string& title) {
    PrintoutBuilder out;
    out.line("[{}] REWARD SETTINGS", title)
        .line("-- Card Rewards --")
        .row("Min Cards", chest.CardRewardSettings().MinPossibleCardsToReceive)
        .row("Multiplier", chest.CardRewardSettings().FinalCardsCountMultiplier)
        .line("")
        .line("-- Card Rarity Rewards --");
    PrintGuarantees<CardRarityTypes>(out, chest);
    out.line("-- Meta Wumble Rewards --")
        .row("Min Shards", chest.MetaWumbleRewardSettings().MinPossibleCardsToReceive)
        .row("Multiplier", chest.MetaWumbleRewardSettings().FinalCardsCountMultiplier);
    PrintGuarantees<MetaWumbleRarityTypes>(out, chest);
    out.line("-- Currency Rewards --")
        .line("Gold ×{}", chest.CurrencyMultipliers().FinalGoldMultiplier)
        .line("Elixir ×{}", chest.CurrencyMultipliers().FinalElixirMultiplier)
        .line("Gems ×{}", chest.CurrencyMultipliers().FinalGemMultiplier)
        .line("Trophies ×{}", chest.CurrencyMultipliers().FinalTrophyMultiplier)
        .rule(ChestRule)
        .print();
}

// Debug page that grants chests of any type, and prints the settings of all chests.
class ChestRewardsDebug : public BaseLevelDebugOptions {
public:
    ChestRewardsDebug();

private:
    int Progression() const { return _campaignProgress->CurrentRewardProgressionLevel(); }
    bool IsKnown() const;  // returns whether the selected chest has settings; logs an error if not
    void PrintAllChests() const;

    ChestTypes _selectedChestType = ChestTypes::Wooden;
    int _chestAmount = 1, _overrideRewardScalingIndex = 1;
    bool _useScalingIndexOverride = false;
    Inject<ChestFactory> _chestFactory;
};
DEBUG_PAGE(ChestRewardsDebug, Level)

ChestRewardsDebug::ChestRewardsDebug() {
    category("Chest Options");
    field("SelectedChestType", _selectedChestType);
    field("ChestAmount", _chestAmount).range(1, 100);
    button("GrantChest", [this] {
        if (!IsKnown()) return;
        publish(
            GrantChestEvent{{.ChestType = _selectedChestType,
                             .ProgressionLevel = _useScalingIndexOverride ? _overrideRewardScalingIndex : Progression(),
                             .CollectionMethod = ChestCollectionMethodTypes::FromCheatMenu},
                            _chestAmount});
    });
    button("GrantChestSkipFlow", [this] {
        if (!IsKnown()) return;
        _chestFactory->GrantChestContents({.ChestType = _selectedChestType,
                                           .ProgressionLevel = Progression(),
                                           .CollectionMethod = ChestCollectionMethodTypes::FromCheatMenu});
        logInfo("Granted chest content for {}", enumName(_selectedChestType));
    });
    field("UseScalingIndexOverride", _useScalingIndexOverride);
    field("OverrideRewardScalingIndex", _overrideRewardScalingIndex).range(0, 150);
    value("CurrentRewardScalingIndex", [this] { return Progression() + 1; });
    button("PrintSelectedChestDataToConsole", &ChestRewardsDebug::PrintAllChests);
}

bool ChestRewardsDebug::IsKnown() const {
    const auto* all = _configService->GetDynamicConfig<AllChestSettings>();
    if (all && all->Has(_selectedChestType)) return true;
    all ? logError("[ChestRewardsDebug] Unable to retrieve chest settings for '{}'.", enumName(_selectedChestType))
        : logError("[ChestRewardsDebug] Unable to retrieve 'AllChestSettings' asset.");
    return false;
}

void ChestRewardsDebug::PrintAllChests() const {
    if (!IsKnown()) return;
    for (const ChestSettings* chest : Settings<AllChestSettings>().GetAllChestSettings()) {
        const std::string title = TextOr(chest->GetLocID());
        PrintChestLook(*chest, title);
        PrintChestBase(chest->GetChestBaseTypeSettings(), title);
        PrintChestRewards(*chest, title);
    }
}
