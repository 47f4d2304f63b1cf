#pragma once
#include <string>
#include <typeinfo>

// The name of an object's own class, which may derive from the one that the code knows, without the names around it:
// ClassName(typeid(object)).
std::string ClassName(const std::type_info& type);
