#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/json.h"
#include "engine/math/math.h"

class Mistakes;

// The `vars` of a model file: names and what they stand for, seen by a node and all below it.
class Variables {
public:
    const Json* find(std::string_view name) const;
    void set(std::string_view name, const Json& value);
    // The value with its `$name` filled in; null when there is no such variable.
    Json fill(const Json& value) const;

private:
    std::vector<Json::Member> _values;
};

// "#rrggbb", or "*0.9 #rrggbb" for a darker and "*1.2 #rrggbb" for a lighter one. False when it is no colour.
bool readModelColor(std::string_view text, Color& color);

// One node of a model or scene file: its members with variables filled in. Whatever does not fit is logged with its
// line and replaced by the default.
class NodeReader {
public:
    NodeReader(const Json& node, const Variables& variables, Mistakes& mistakes);
    NodeReader(const NodeReader&) = delete;
    // Names the members that nobody has asked for.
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
    std::vector<Vec3> points(std::string_view name);  // of two or three numbers each
    const Json& member(std::string_view name);        // as it stands in the file; null when missing

    void mistake(const Json& where, std::string_view text) const;
    Mistakes& mistakes() const { return _mistakes; }
    const Variables& variables() const { return _variables; }

private:
    Json value(std::string_view name, std::string_view wanted, bool (*fits)(const Json&));

    const Json& _node;
    const Variables& _variables;
    Mistakes& _mistakes;
    unsigned long long _asked = 0;  // a bit for each member
};
