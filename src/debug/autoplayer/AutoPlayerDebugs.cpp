#include <algorithm>

#include "core/config/ConfigService.h"
#include "debug/autoplayer/AutoPlayerProfile.h"
#include "debug/autoplayer/AutoPlayerService.h"
#include "debug/console/BaseDebugOptions.h"

namespace {
// Debug page that selects a bot profile, and starts or stops the bot.
class AutoPlayerDebugs : public BaseDebugOptions {
public:
    AutoPlayerDebugs() {
        category("Auto Player");
        value("ProfileId", [this] { return Selected() ? Selected()->name() : "Unassigned Profile"; });
        field("ProfileNum", [this] { return _profileNum; }, &AutoPlayerDebugs::Select);
        button("ToggleAutoPlayer", &AutoPlayerDebugs::Toggle);
    }

private:
    const TollmarkAutoPlayerProfile* Selected() const {
        return size_t(_profileNum) < _container.Profiles.size() ? _container.Profiles[size_t(_profileNum)].get()
                                                                : nullptr;
    }
    void Select(int number) { _profileNum = std::max(0, std::min(number, int(_container.Profiles.size()) - 1)); }
    void Toggle() {
        if (_autoPlayer->IsRunning())
            publish(StopAutoPlayer());
        else if (Selected())
            publish(StartAutoPlayer{Selected()});
    }

    Inject<AutoPlayerService> _autoPlayer;
    const TollmarkAutoPlayerProfilesContainer& _container =
        Inject<ConfigService>()->GetGlobalConfig<TollmarkAutoPlayerProfilesContainer>();
    int _profileNum = 0;
};
}  // namespace
DEBUG_PAGE(AutoPlayerDebugs, Level)
