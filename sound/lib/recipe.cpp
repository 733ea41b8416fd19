/*
 * Registers recipes by name as the static entries of the sources are constructed.
 */
#include "sound/lib/recipe.h"

#include <cstdio>
#include <cstdlib>

std::map<std::string, Recipe>& recipes() {
    // Built on first use, because the order of static construction across sources is not fixed.
    static std::map<std::string, Recipe> all;
    return all;
}

RecipeEntry::RecipeEntry(const char* name, Recipe recipe) {
    if (recipes().emplace(name, recipe).second) return;
    std::fprintf(stderr, "sound %s has two recipes\n", name);
    std::exit(1);
}
