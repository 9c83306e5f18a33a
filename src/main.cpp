/*
 * Passes the command line, less the program's own name, to Game::Main and returns its result.
 */
#include "app/Game.h"

int main(int count, char** arguments) { return Game::Main({arguments + 1, arguments + count}); }
