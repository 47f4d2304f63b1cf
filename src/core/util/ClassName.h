#pragma once
#include <string>
#include <typeinfo>

// Returns the name of a class without its namespaces. ClassName(typeid(object)) returns the object's dynamic type, even
// through a reference to a base class.
std::string ClassName(const std::type_info& type);
