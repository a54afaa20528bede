#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"

#include <string>

class FloatTipsControl;
enum class SpeechPlace;

// How the screens of ui/ reach the rooms above it; app/ fills these.
struct Doors : Singleton<Doors> {
    Handler<int> OpenRecordEditor; // loads this slot, or tells why not
    Callback OpenModEditor, OpenModCreation, OpenModBackups;

    // Hand a king's name to the open alliance or gift screen.
    Handler<std::string> SetAlliance, SetAllianceEnemy, SetGiftTarget;

    // Holds the world map still, or lets it go on; nothing while another screen is current.
    Handler<bool> PauseMap;
    Callback QuitChallenge;

    // Moves a general's short line from the middle to where he stands.
    Handler<const std::string&, SpeechPlace&> PlaceSpeech;
    // Moves a tip aside from what it speaks of.
    Handler<FloatTipsControl&> PlaceTip;
};
