#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/console/PrintoutBuilder.h"
#include "events/bonerace/BoneRaceCycle.h"
#include "events/bonerace/BoneRaceRewardTrack.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "events/bonerace/JubbleBoneRaceSettings.h"
#include "rewards/granting/Reward.h"

// Adds the bone race to the pet's category in the debug console. PetWumbleDebugs adds the outfits to the same category.
class PetRaceDebugs : public BaseDebugOptions {
public:
    PetRaceDebugs() {
        category("Pet Wumble Options");
        button("PrintRaceSettingsToConsole", &PetRaceDebugs::PrintSettings);
        button("StartPetWumble", [this] { Change([this] { _race->ActivatePet(); }); });
        button("EndPetWumble", [this] { Change([this] { _race->DeactivatePet(); }); });
        field(
            "BonesCollected", [this] { return _race->RaceInitalized() ? _cycle->Race().JubbleBonesCollected : 0; },
            [this](int bones) {
                const int last = int(_track->Rewards().size()) - 1;
                Change([&] { _cycle->Race().JubbleBonesCollected = std::max(0, std::min(bones, last)); });
            });
        field(
            "GatesOpened", [this] { return _race->RaceInitalized() ? _cycle->Race().GatesActivated : 0; },
            [this](int gates) {
                Change([&] {
                    _cycle->Race().GatesActivated =
                        std::max(0, std::min(gates, _cycle->Race().RequiredGatesToActivated));
                });
            });
        button("EndBoneRace", [this] { Change([this] { _cycle->End(); }); });
    }

private:
    template <class F>
    void Change(F change) {
        if (!_race->RaceInitalized()) return;
        change();
        publish(JubbleBoneRaceUpdatedEvent());
        publish(SaveGameEvent());
    }

    void PrintSettings() {
        const auto* settings = _configService->GetDynamicConfig<JubbleBoneRaceSettings>();
        if (!settings) return;
        PrintoutBuilder text;
        text.line("Jubble Bone Race Settings").rule(51).row("Gates To Activate Pet", settings->RequiredGatesToActivate);
        text.line("Cost Per Hour For Reativation: {} Gems Per Hour", settings->ReactivatePetGemPerHourCost);
        int number = 0;
        for (const int gems : settings->GemCostPerFinalBoneRewards)
            text.line("Gem Cost For Final Bone Offer {}: {} Gems", ++number, gems);
        number = 0;
        for (const RewardPool& pool : settings->RewardPool) {
            std::string options;
            for (const Asset<Reward>& option : pool.RewardOptions)
                options += (options.empty() ? "" : " OR ") + option.name();
            text.line("Bone {} Rewards: {}", ++number, options);
        }
        text.print();
    }

    Inject<ConfigService> _configService;
    Inject<JubbleBoneRaceService> _race;
    Inject<BoneRaceCycle> _cycle;
    Inject<BoneRaceRewardTrack> _track;
};
DEBUG_PAGE(PetRaceDebugs, MainCampaignLevel)
