#include "outside/games/LocalGamesPlatform.h"

#include <algorithm>
#include <climits>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/canvas/texts.h"
#include "engine/platform/events.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "outside/SimulatedFaults.h"
#include "outside/SocialSignIn.h"
#include "outside/dialog/MockPlatformDialog.h"

static constexpr double secondsBetweenWrites = 30;
static constexpr size_t achievementsOnAPage = 10;

LocalGamesPlatform::LocalGamesPlatform() {
    const std::string path = _options->data + File;
    if (const Result<std::string> text = readFile(path); text && !fromJson(_accounts, *text, {File, false})) {
        if (const Result<std::string> aside = setAside(path); !aside) logError("{}", aside.error);
    }
    const auto writeNow = [this] {
        if (!_writing.running()) return;
        _writing.cancel();
        Write();
    };
    on([writeNow](const ProgramPaused&) { writeNow(); });
    on([writeNow](const ProgramEnding&) { writeNow(); });
}

bool LocalGamesPlatform::IsAuthenticated() const { return _signIn->Account(LoginKinds::GooglePlay); }

GamesAccountProgress* LocalGamesPlatform::Account() {
    const SocialAccount* account = _signIn->Account(LoginKinds::GooglePlay);
    return account ? &_accounts[account->Id] : nullptr;
}

PlatformAchievement LocalGamesPlatform::WithProgress(PlatformAchievement achievement) {
    const int steps = Account()->Steps[achievement.Id];
    achievement.IsUnlocked = steps >= achievement.TotalSteps;
    achievement.CurrentSteps = achievement.IsIncremental() ? steps : 0;
    return achievement;
}

Task<std::vector<PlatformAchievement>> LocalGamesPlatform::LoadAchievements() {
    if (!co_await _faults->Answers("LoadAchievements") || !Account()) throw Error("The achievements cannot be loaded");
    std::vector<PlatformAchievement> all;
    for (const PlatformAchievement& achievement : _registered) all.push_back(WithProgress(achievement));
    co_return all;
}

void LocalGamesPlatform::ReportProgress(const std::string& id, double percent) {
    if (percent >= 100) SetStepsAtLeast(id, INT_MAX);
}

void LocalGamesPlatform::IncrementAchievement(const std::string& id, int steps) {
    if (GamesAccountProgress* account = Account())
        SetStepsAtLeast(id, int(std::min<int64_t>(int64_t(account->Steps[id]) + steps, INT_MAX)));
}

void LocalGamesPlatform::SetStepsAtLeast(const std::string& id, int steps) {
    const auto achievement = std::ranges::find(_registered, id, &PlatformAchievement::Id);
    if (!_faults->Works("ReportProgress") || !Account() || achievement == _registered.end()) return;
    int& reached = Account()->Steps[id];
    if (std::min(steps, achievement->TotalSteps) <= reached) return;
    reached = std::min(steps, achievement->TotalSteps);
    if (reached < achievement->TotalSteps) return WriteSoon();
    _writing = WriteAfter(0);
    OnUnlocked(WithProgress(*achievement));
}

void LocalGamesPlatform::RecordEvent(const std::string& name, Json properties) {
    if (!_faults->Works("RecordEvent") || !Account()) return;
    GamesAccountProgress::Stat& stat = Account()->Stats[name];
    ++stat.Count;
    stat.Latest = std::move(properties);
}

void LocalGamesPlatform::WriteSoon() {
    if (!_writing.running()) _writing = WriteAfter(secondsBetweenWrites);
}

Task<> LocalGamesPlatform::WriteAfter(double seconds) {
    co_await realSeconds(seconds);
    Write();
}

void LocalGamesPlatform::Write() {
    if (const Result<> written = writeFile(_options->data + File, toJson(_accounts).write(1)); !written)
        logError("{}", written.error);
}

Task<> LocalGamesPlatform::ShowList() {
    if (!IsAuthenticated()) co_return logWarning("The games platform shows nothing while nobody is signed in");
    const Texts& texts = Texts::current();
    const std::vector<PlatformAchievement> all = co_await LoadAchievements();
    for (size_t next = 0;;) {
        DialogContent content{.Title = texts("Sheet_AchievementsTitle")};
        for (const size_t end = std::min(all.size(), next + achievementsOnAPage); next < end; ++next) {
            const PlatformAchievement& each = all[next];
            content.Text += format("{}{}  {}/{}", content.Text.empty() ? "" : "\n", texts(each.Title),
                                   each.IsUnlocked ? each.TotalSteps : each.CurrentSteps, each.TotalSteps);
        }
        if (next < all.size()) content.Buttons.push_back(texts("Sheet_More"));
        content.Buttons.push_back(texts("Sheet_Back"));
        if (co_await _dialog->Ask(std::move(content)) != 0 || next == all.size()) co_return;
    }
}
