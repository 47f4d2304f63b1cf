#include "backend/client/BackendTelemetry.h"

#include <algorithm>

#include "backend/client/PackageLog.h"
#include "backend/client/util/StringExtensions.h"
#include "core/GameVersion.h"
#include "outside/BackendClient.h"

Task<> BackendTelemetry::WriteTelemetryEvent(Json eventData, std::string eventName, std::string customNamespace) {
    if (PlayFabTelemetryEventLoggingDisabled) co_return;
    Log(*this, "Writing telemetry event for {}.", eventName);
    eventData.set("GameVersion", GameVersion::Number());
    TelemetryEvent event{"custom." + (Trimmed(customNamespace).empty() ? ProjectNamespace : customNamespace),
                         std::move(eventName), std::move(eventData)};
    Task<Answer<>> writing =
        _settings.UseTelemetry ? _client->WriteTelemetryEvent(std::move(event)) : _client->WriteEvent(std::move(event));
    const Answer<> answer = co_await writing;
    if (answer.Error) LogError(*this, "{}", answer.Error->Report());
}

void BackendTelemetry::StartErrorReports() {
    _listener.emplace([this](const LogEntry& entry) { Hear(entry); });
    on(Game::current().phase(Phase::Input), &BackendTelemetry::ReportWhatWasHeard);
}

void BackendTelemetry::Hear(const LogEntry& entry) {
    // Skip errors from this file: a failed report must not trigger another one.
    if (!entry.isError() || std::string_view(entry.place.file) == SourceLocation::here().file) return;
    const std::lock_guard lock(_heardMutex);
    const std::string place = format("{}:{}\n{}", entry.place.file, entry.place.line, entry.place.function);
    _heard.push_back({std::string(entry.text), place, entry.level});
    _hasHeard = true;
}

void BackendTelemetry::ReportWhatWasHeard() {
    if (!_hasHeard.exchange(false)) return;
    std::vector<LoggedError> errors;
    {
        const std::lock_guard lock(_heardMutex);
        errors.swap(_heard);
    }
    if (!_settings.LogErrors || PlayFabTelemetryEventLoggingDisabled) return;
    for (LoggedError& error : errors) run(SendPlayFabErrorTelemetryEvent(std::move(error)));
}

Task<> BackendTelemetry::SendPlayFabErrorTelemetryEvent(LoggedError error) {
    if (!_existingErrors.insert(std::hash<std::string>()(error.Message + error.StackTrace)).second) co_return;
    const size_t length = CharacterCount(error.Message), maxLength = size_t(_settings.ErrorMessageMaxLength);
    if (length > maxLength)
        error.Message = format("{}... Truncated (Length: {})", FirstCharacters(error.Message, maxLength), length);
    const char* type = error.Level == LogLevel::Exception ? "Exception" : "Error";
    Json report = Json::object();
    report.set("LogMessage", error.Message);
    report.set("StackTrace", toJson(CompressStackTrace(error.StackTrace, _settings.ErrorStacktraceMaxLength,
                                                       _settings.ErrorStacktraceMaxLines)));
    report.set("LogType", type);
    report.set("Version", GameVersion::Number());
    try {
        co_await WriteTelemetryEvent(std::move(report), format("{}_Encountered", type));
    } catch (const std::exception& failure) {
        LogError(*this, "{}", failure.what());
    }
}

// "Game.Shop.List<Game.Offer>.Add(int)" becomes "List<Offer>.Add".
static std::string compressedFrame(std::string_view frame) {
    std::string line(Trimmed(RemoveInsideTag(std::string(frame), '(', ')')));
    line.erase(0, size_t(FindLastIndexNotInsideTag(line, '.', "{(<", "})>", -1, 2) + 1));
    return ModifyTags(std::move(line), '<', '>', [](std::string_view arguments) {
        std::string names;
        for (std::string_view name : SplitText(arguments, ",")) {
            name = Trimmed(name);
            names.append(names.empty() ? "" : ",").append(name.substr(name.rfind('.') + 1));
        }
        return "<" + names + ">";
    });
}

std::vector<std::string> BackendTelemetry::CompressStackTrace(std::string_view stackTrace, int maxLength,
                                                              int maxLines) {
    std::string text(stackTrace);
    std::ranges::replace(text, '\r', '\n');
    std::vector<std::string> lines;
    size_t room = size_t(std::max(maxLength, 0));
    for (const std::string_view frame : SplitText(text, "\n")) {
        if (int(lines.size()) >= maxLines) break;
        const bool isOfTheLog = frame.find("Log", frame.rfind(':')) != frame.npos;
        if (isOfTheLog) continue;
        std::string& line = lines.emplace_back(compressedFrame(frame));
        if (CharacterCount(line) > room) {
            line = format("{}... Truncated", FirstCharacters(line, room));
            break;
        }
        room -= CharacterCount(line);
    }
    return lines;
}
