#include "engine/world/models/library.h"

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/world/models/builder.h"
#include "engine/world/models/clip.h"

ModelLibrary::ModelLibrary() {
    for (const std::string& address : ContentFiles::addresses()) {
        if (!address.starts_with("models/") && !address.ends_with("/Models")) continue;
        Json file;
        if (!ContentFiles::readJson(address, file)) continue;
        for (Json::Member& member : file.members()) {
            const bool isClip = member.value.find("tracks");
            if (isClip ? _clips.contains(member.name) : _texts.contains(member.name))
                _mistakes.add(member.value,
                              format("there is another '{}'{}", member.name,
                                     isClip ? "" : " in " + ContentFiles::nameOf(_texts[member.name].file())));
            else if (isClip)
                _clips.emplace(member.name, readClip(member.value, _mistakes));
            else
                _texts.emplace(member.name, std::move(member.value));
        }
    }
}

ModelLibrary::~ModelLibrary() = default;

const Model& ModelLibrary::model(std::string_view name, const Json& variables, float detail) {
    const std::string key = format("{} {} {}", name, detail, variables.write());
    std::unique_ptr<Model>& model = _models[key];
    if (model) return *model;
    if (!_texts.contains(name)) logError("There is no model '{}'", name);
    model = std::make_unique<Model>(buildModel(_texts, name, variables, detail, _mistakes));
    _occlusion.bake(*model);
    return *model;
}

const Clip* ModelLibrary::clip(std::string_view name) const {
    const auto found = _clips.find(name);
    return found == _clips.end() ? nullptr : &found->second;
}
