#include <algorithm>
#include <map>

#include "engine/scene/prefab.h"

using Vars = std::vector<Json::Member>;

static const Json* findVar(const Vars& vars, std::string_view name) {
    for (const Json::Member& var : vars) {
        if (var.name == name) return &var.value;
    }
    return nullptr;
}

static std::vector<std::string> namesOf(const Vars& vars) {
    std::vector<std::string> names;
    for (const Json::Member& var : vars) names.push_back(var.name);
    return names;
}

// Replaces each "$name" in a text with the variable's value. If the whole text is a single "$name", returns the value
// itself, which may be of any type.
static Json filledText(const Json& json, const Vars& vars) {
    const std::string& text = json.asText();
    std::string filled;
    for (size_t i = 0, dollar; i < text.size();) {
        dollar = std::min(text.find('$', i), text.size());
        filled.append(text, i, dollar - i);
        const bool hasBraces = text.compare(dollar, 2, "${") == 0;
        const size_t start = std::min(dollar + 1 + hasBraces, text.size());
        size_t end = start;
        while (end < text.size() && (std::isalnum(static_cast<unsigned char>(text[end])) || text[end] == '_')) ++end;
        const std::string name = text.substr(start, end - start);
        i = std::min(end + hasBraces, text.size());
        if (const Json* value = findVar(vars, name)) {
            if (dollar == 0 && i == text.size()) return *value;
            filled += value->isText() ? value->asText() : value->write();
            continue;
        }
        if (!name.empty() && std::isalpha(static_cast<unsigned char>(name[0]))) {
            FieldReader("").error(json, format("there is no variable '{}'{}", name, didYouMean(name, namesOf(vars))));
        }
        filled.append(text, dollar, i - dollar);
    }
    Json whole(filled);
    whole.copyLocation(json);
    return whole;
}

static void fillIn(Json& json, const Vars& vars) {
    if (json.isList()) {
        for (Json& item : json.items()) fillIn(item, vars);
    } else if (json.isObject()) {
        for (Json::Member& member : json.members()) fillIn(member.value, vars);
    } else if (json.asText().find('$') != std::string::npos) {
        json = filledText(json, vars);
    }
}

static void layOver(Json& below, Json& above);

// Merges each child in `above` into the child of the same name in `below`, or adds it if there is none.
static void layChildrenOver(Json& below, Json& above) {
    const auto count = std::ssize(below.items());
    for (Json& child : above.items()) {
        const auto own = below.items().begin();
        const auto part = std::find_if(own, own + count, [&](const Json& each) {
            const std::string name = each.find("name") ? each["name"].asText() : nameIn(each["use"].asText());
            return !name.empty() && name == child["name"].asText();
        });
        if (part == own + count)
            below.add(std::move(child));
        else
            layOver(*part, child);
    }
}

static void layOver(Json& below, Json& above) {
    for (Json::Member& member : above.members()) {
        Json* old = below.find(member.name);
        if (old && member.name == "children" && old->isList() && member.value.isList()) {
            layChildrenOver(*old, member.value);
        } else if (old && old->isObject() && member.value.isObject()) {
            layOver(*old, member.value);
        } else {
            below.set(member.name, std::move(member.value));
        }
    }
}

static Vars takeVars(Json& file);

// A prefab file that other prefabs use. These files are cached, because many prefabs share them.
struct UsedPrefab {
    Json json;
    Vars vars;
};
static const UsedPrefab& usedPrefabAt(const std::string& address) {
    static PerGame<std::map<std::string, UsedPrefab>> all;
    const auto [place, isNew] = all->try_emplace(address);
    UsedPrefab& used = place->second;
    if (isNew && ContentFiles::readJson(address, used.json)) used.vars = takeVars(used.json);
    return used;
}

// Removes the variables from a prefab's file and returns them. If the file's root object uses another prefab, the
// result includes the variables of that prefab.
static Vars takeVars(Json& file) {
    Vars vars = file["vars"].members();
    file.remove("vars");
    std::string problem;
    const std::string& address = file["use"].asText();
    if (ContentFiles::find(address, ".json", problem).empty()) return vars;
    for (const Json::Member& var : usedPrefabAt(address).vars) {
        if (!findVar(vars, var.name)) vars.push_back(var);
    }
    return vars;
}

// Sets the variables of a nested prefab to the values from the prefab that uses it.
static void setVars(Vars& vars, const Json& values, const std::string& usedAddress) {
    for (const auto& [name, value] : values.members()) {
        const auto known = std::ranges::find(vars, name, &Json::Member::name);
        if (known != vars.end())
            known->value = value;
        else
            FieldReader("").error(
                value, format("{} has no variable '{}'{}", usedAddress, name, didYouMean(name, namesOf(vars))));
    }
}

enum class Extent { Whole, Top };  // with children, or without

// Expands the prefabs that a node and its descendants use. Returns false if the prefabs form a cycle or are nested too
// deeply.
static bool putTogether(Json& node, int depth, const Vars& handedOn = {}, Extent extent = Extent::Whole) {
    if (!node.isObject()) return true;
    if (depth > 40) {
        FieldReader("").error(node, "prefabs use one another in a circle, or too deeply");
        return false;
    }
    if (const Json* use = node.find("use")) {
        FieldReader reader("");
        const UsedPrefab* found = contentExists(*use, reader) ? &usedPrefabAt(use->asText()) : nullptr;
        if (found && found->json.isObject()) {
            auto [used, vars] = *found;
            for (Json::Member& var : vars) {
                if (const Json* value = findVar(handedOn, var.name)) var.value = *value;
            }
            setVars(vars, node["vars"], use->asText());
            if (extent == Extent::Top) used.remove("children");
            fillIn(used, vars);
            if (!used.find("name")) used.set("name", nameIn(use->asText()));
            node.remove("use");
            node.remove("vars");
            layOver(used, node);
            node = std::move(used);
            return putTogether(node, depth + 1, vars, extent);
        }
        node.remove("use");  // a missing or unreadable file was already reported
        node.remove("vars");
    }
    if (Json* children = node.find("children")) {
        for (Json& child : children->items()) {
            if (!putTogether(child, depth + 1)) return false;
        }
    }
    return true;
}

static Json readPrefab(std::string_view address, Extent extent) {
    Json json;
    if (!ContentFiles::readJson(address, json)) return {};
    const Vars vars = takeVars(json);
    if (extent == Extent::Top) json.remove("children");
    fillIn(json, vars);
    if (!putTogether(json, 0, vars, extent)) json = {};
    return json;
}

Json topComponentsAt(std::string_view address) { return readPrefab(address, Extent::Top)["components"]; }

static PerGame<std::map<std::string, Json, std::less<>>> prefabs;

const Json& prefabAt(std::string_view address) {
    const auto found = prefabs->find(address);
    if (found != prefabs->end()) return found->second;
    Json json = readPrefab(address, Extent::Whole);
    if (!json.isObject() && json.line()) FieldReader("").error(json, "expected an object with components and children");
    if (json.isObject() && !json.find("name")) json.set("name", nameIn(address));
    return prefabs->emplace(address, std::move(json)).first->second;
}
