#include "core/save/data/CohortingTrackingSaveData.h"

#include <cmath>

#include "core/text/NumberText.h"
#include "core/types/CohortTypes.h"
#include "engine/base/error.h"
#include "engine/base/log.h"

static Json parse(std::string_view text) {
    Json json;
    std::string error;
    if (!Json::parse(text, json, error)) throw Error(error);
    return json;
}

static void expectTexts(const Json& object) {
    if (!object.isObject()) throw Error("expected an object of texts");
    for (const auto& [name, value] : object.members()) {
        if (!value.isText() && !value.isNull()) throw Error("expected a text for '{}'", name);
    }
}

static Json toList(const std::string& text) {
    Json list = parse(text);
    if (!list.isList()) throw Error("expected a list");
    for (const Json& item : list.items()) expectTexts(item);
    return list;
}

static const std::string& member(const Json& item, std::string_view name) {
    if (!item[name].isText()) throw Error("there is no '{}'", name);
    return item[name].asText();
}

static DateTime toDate(const std::string& text) {
    DateTime date;
    if (!DateTime::FromIsoText(parse(text).asText(), date)) throw Error("{} is no date", text);
    return date;
}

static int toWhole(const std::string& text) {
    int number;
    if (!ParseWhole(text, number)) throw Error("");
    return number;
}

static float toReal(const std::string& text) {
    double number;
    if (!ParseReal(text, number) || !std::isfinite(float(number))) throw Error("");
    return static_cast<float>(number);
}

bool CohortingTrackingSaveData::ApplyBackFillData(std::string_view backfillJson) {
    using enum CohortingBackfillTypes;
    const Json document = parse(backfillJson);
    expectTexts(document);

    bool succeeded = true;
    const auto attempt = [&](CohortingBackfillTypes type, auto step) {
        try {
            step();
        } catch (const Error& error) {
            logError(*error.what() ? "{} errored {}" : "{} errored", enumName(type), error.what());
            succeeded = false;
        }
    };
    const auto take = [&](CohortingBackfillTypes type, auto read) {
        const Json& text = document[enumName(type)];
        if (text.isText()) attempt(type, [&] { read(text.asText()); });
    };

    take(FIRSTTIMEINSTALLDATE, [&](auto& text) { FirstTimeInstallDate = toDate(text); });
    take(LIFETIMESPEND, [&](auto& text) { LifeTimeSpend = toReal(text); });
    take(LASTPURCHASEDATE, [&](auto& text) { LastPurchaseDate = toDate(text); });
    take(LIFETIMEPURCHASECOUNT, [&](auto& text) { LifetimePurchaseCount = toWhole(text); });
    take(ALLPURCHASES, [&](auto& text) {
        const Json list = toList(text);
        for (const Json& item : list.items()) {
            const std::string &count = member(item, "B"), &cost = member(item, "C");
            DateOfPurchase& purchase = AllPurchases.emplace_back();
            attempt(ALLPURCHASES, [&] { purchase.PurcahseDate = toDate(member(item, "A")); });
            attempt(ALLPURCHASES, [&] { purchase.Count = toWhole(count); });
            attempt(ALLPURCHASES, [&] { purchase.Cost = toReal(cost); });
        }
    });
    take(ADSWATCHED, [&](auto& text) {
        const Json list = toList(text);
        AdsWatched.clear();
        for (const Json& item : list.items()) {
            const std::string& count = member(item, "B");
            AdWatched& ad = AdsWatched.emplace_back();
            attempt(ADSWATCHED, [&] { ad.WatchDate = toDate(member(item, "A")); });
            attempt(ADSWATCHED, [&] { ad.Count = toWhole(count); });
        }
    });
    take(LASTSEEN, [&](auto& text) { LastSeen = toDate(text); });
    take(LASTSEENDAYS, [&](auto& text) { LastSeenDays = toWhole(text); });
    return succeeded;
}
