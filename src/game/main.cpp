// build/game [PLACE]: the program that players start. Developers may name a place to start at, see start.h.
#include <SDL.h>

#include <stdexcept>
#include <string>

#include "engine/audio.h"
#include "engine/files.h"
#include "engine/game_loop.h"
#include "engine/log.h"
#include "engine/maths.h"
#include "engine/window.h"
#include "game/start.h"

int main(int argc, char** argv) {
    try {
        window_open(game_title);
        game_load(true);
        window_start_drawing();
        data_folder_set(player_folder(game_title));
        add_types_and_rooms();
        randomize();
        if (!start_game(argc > 1 ? argv[1] : "splash"))
            throw std::runtime_error("there is no place " + std::string(argv[1]));
        game_run();
        audio_stop();
        window_close();
        return 0;
    } catch (const std::exception& error) {
        show_debug_message(error.what());
        window_close();  // or the message would lie behind it
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, game_title, error.what(), nullptr);
        return dynamic_cast<const NoDisplay*>(&error) ? 3 : 1;  // ./play looks at this
    }
}
