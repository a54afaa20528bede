#pragma once

class WarControl;

// What pays for the player at this moment; `dunmere_battles 300 hands` tells how much.
enum class Advice { None, Await, Cast, Charge, RideOut };

Advice AdviseNow(const WarControl& war);
