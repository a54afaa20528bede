#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"
#include "world/Interlude.h"
#include "world/Pointers.h"

// The screens behind those few calls of scripts on the world that speak or ask. What is not filled does nothing.
struct WorldScreens : Singleton<WorldScreens> {
    using Text = const std::string&;

    Handler<Text> showMessage;
    Handler<Text, Callback> ask;      // calls back on OK only
    Handler<Text, Text, Text> inform; // a general, what he hears, and the situation in which he answers
    Handler<const Names&, Handler<Text>> chooseGeneral;
    Handler<Interlude::Kind, Text, Text> startDuel; // the opponent, the player's general
    Handler<Text> showItem;
    Callback endTournament, openRecordEditor;
};
