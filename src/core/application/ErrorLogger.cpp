#include "core/application/ErrorLogger.h"

#include <algorithm>

#include "analytics/api/FireBaseEvents.h"
#include "core/util/Newest.h"
#include "engine/base/error.h"
#include "engine/base/utf8.h"
#include "engine/storage/codecs.h"

static constexpr size_t MaxStackTraceLength = 400, MessageLengthThreshold = 500, MessageTrimLength = 100;

static std::string shortened(std::string_view text, size_t threshold, size_t kept) {
    if (firstCharacters(text, threshold).size() == text.size()) return std::string(text);
    return std::string(firstCharacters(text, kept)) + "...";
}

ErrorLogger::ErrorLogger() { on(Game::current().phase(Phase::Input), &ErrorLogger::TakeLines); }

void ErrorLogger::Hear(const LogEntry& entry) {
    if (!entry.isError()) return;
    const std::lock_guard lock(_linesTurn);
    AddAsNewest(_lines, {std::string(entry.text), entry.place, entry.level});
    _hasLines = true;
}

void ErrorLogger::TakeLines() {
    if (!_hasLines) return;
    std::vector<Line> lines;
    {
        const std::lock_guard lock(_linesTurn);
        lines.swap(_lines);
        _hasLines = false;
    }
    for (const Line& line : lines) HandleLog(line);
}

void ErrorLogger::HandleLog(const Line& line) {
    const std::string trace = line.Location.text();
    if (SendErrorsToCrashlytics && line.Level == LogLevel::Error)
        FireBaseEvents::LogException(format("{}\n{}", line.Text, trace));
    ErrorMessage error{shortened(line.Text, MessageLengthThreshold, MessageTrimLength),
                       shortened(trace, MaxStackTraceLength, MaxStackTraceLength)};
    const auto known = std::ranges::find_if(_errors, [&](const ErrorMessage& each) {
        return each.Log == error.Log && each.StackTrace == error.StackTrace;
    });
    if (known != _errors.end()) {
        error.Count += known->Count;
        _errors.erase(known);
    }
    AddAsNewest(_errors, std::move(error));
}

ErrorGroup ErrorLogger::GetErrors(int lastIndex) const {
    const int count = std::clamp(lastIndex + 1, 0, int(_errors.size()));
    return {{_errors.rbegin(), _errors.rbegin() + count}};
}

std::string ErrorLogger::GetCompressedJson() const {
    const std::string json = toJson(GetErrors(3)).write();
    logInfo("{}", json);
    return CompressedJson(json);
}

std::string ErrorLogger::CompressedJson(std::string_view json) {
    std::string packed = toBase64(gzip(json));
    std::ranges::replace(packed, '+', '*');  // the support web page would decode a plus as a space
    return R"({"ErrorLog":")" + packed + R"("})";
}

void ErrorLogger::PrintDecompressedMessage(std::string_view payload) {
    if (payload.empty()) return;
    const auto parsed = [](std::string_view text) {
        Json json;
        std::string problem;
        if (!Json::parse(text, json, problem)) throw Error(problem);
        return json;
    };
    const auto unpacked = [](const Result<std::string>& bytes) {
        if (!bytes) throw Error(bytes.error);
        return *bytes;
    };
    // In transit, a payload may pick up line breaks. Its plus signs arrive as asterisks (see CompressedJson) or as
    // spaces.
    std::string unbroken(payload);
    std::erase_if(unbroken, [](char sign) { return sign == '\r' || sign == '\n' || sign == '\t'; });
    std::string packed = parsed(unbroken)["ErrorLog"].asText();
    std::ranges::replace_if(packed, [](char sign) { return sign == ' ' || sign == '*'; }, '+');
    logError("{}", packed);
    const Json group = parsed(unpacked(gunzip(unpacked(fromBase64(packed)))));
    for (const Json& error : group["AllErrors"].items()) {
        logError("Log: {} \nCount: {} \nTrace: {} \n", error["Log"].asText(), error["Count"].asInteger(),
                 error["StackTrace"].asText());
    }
}
