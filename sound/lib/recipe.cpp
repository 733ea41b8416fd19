#include "sound/lib/recipe.h"

std::map<std::string, Recipe>& recipes() {
    static std::map<std::string, Recipe> all;
    return all;
}
