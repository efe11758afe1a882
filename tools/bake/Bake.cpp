#include "tools/bake/Icons.h"
#include "tools/bake/Letters.h"
#include <cstdio>
#include <exception>
#include <string>

// Makes what the game loads from what people edit; the build runs it.
int main(int count, char** arguments) {
    try {
        std::string what = count > 2 ? arguments[1] : "";
        if (what == "letters")
            BakeLetters(arguments[2]);
        else if (what == "icons")
            BakeIcons(arguments[2]);
        else {
            std::fprintf(stderr, "bake letters|icons FOLDER\n");
            return 2;
        }
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "bake: %s\n", error.what());
        return 1;
    }
}
