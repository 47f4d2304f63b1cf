#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/json.h"
#include "engine/math/math.h"

class MistakeLog;

// The variables of a model file (`vars`). A node sees its own variables and those of the nodes above it.
class ModelVariables {
public:
    const Json* find(std::string_view name) const;
    void set(std::string_view name, const Json& value);
    // Returns the value with `$name` replaced by the value of that variable, or null if there is no such variable.
    Json fill(const Json& value) const;

private:
    std::vector<Json::Member> _values;
};

// Reads "#rrggbb", or "*0.9 #rrggbb" for a darker and "*1.2 #rrggbb" for a lighter colour. Returns false if the text is
// not a colour.
bool readModelColor(std::string_view text, Color& color);

// Reads one node of a model file, with variables filled in. Invalid values are logged with their line, and replaced by
// valid ones.
class NodeReader {
public:
    NodeReader(const Json& node, const ModelVariables& variables, MistakeLog& mistakes);
    NodeReader(const NodeReader&) = delete;
    // Logs the members that were never read, such as misspelt ones.
    ~NodeReader();

    bool has(std::string_view name) const { return _node.find(name) != nullptr; }
    float number(std::string_view name, float otherwise);
    int count(std::string_view name, int otherwise, int most);
    bool flag(std::string_view name, bool otherwise);
    std::string text(std::string_view name, std::string_view otherwise = "");
    Color color(std::string_view name, Color otherwise);
    Vec3 vector(std::string_view name, Vec3 otherwise = {});
    Vec3 scale(std::string_view name);  // one number for all axes, or three
    std::vector<float> numbers(std::string_view name);
    std::vector<Vec3> points(std::string_view name);  // points of two or three numbers each
    const Json& member(std::string_view name);        // the raw member, with variables not filled in; null if missing

    void mistake(const Json& where, std::string_view text) const;
    MistakeLog& mistakes() const { return _mistakes; }
    const ModelVariables& variables() const { return _variables; }

private:
    Json value(std::string_view name, std::string_view wanted, bool (*fits)(const Json&));

    const Json& _node;
    const ModelVariables& _variables;
    MistakeLog& _mistakes;
    unsigned long long _asked = 0;  // one bit per member: whether it has been read
};
