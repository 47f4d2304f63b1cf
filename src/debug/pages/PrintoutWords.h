#pragma once
#include <utility>

#include "core/text/LocID.h"
#include "core/time/TimeSpan.h"
#include "debug/console/PrintoutBuilder.h"
#include "engine/data/content.h"

// These functions format names, texts and times for printouts.

template <class T>
std::string NameOr(const Asset<T>& asset, std::string_view otherwise = "None") {
    return asset ? asset.name() : std::string(otherwise);
}
std::string TextOr(LocID text, std::string_view otherwise = "None");  // in the player's language
std::string ClockText(TimeSpan duration);                             // [days.]hh:mm:ss[.fffffff]

template <class Values>
std::string Joined(const Values& values, std::string_view between) {
    std::string text;
    bool isFirst = true;
    for (const auto& value : values) {
        if (!std::exchange(isFirst, false)) text += between;
        text += DebugText(value);
    }
    return text;
}
