/*
 * Defines the server address here, so the header needs no DUNMERE_SERVER.
 */
#include "config/GlobalConfig.h"

std::string GlobalConfig::ServerDress = DUNMERE_SERVER;
