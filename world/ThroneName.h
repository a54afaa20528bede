#pragma once

class GeneralInfo;

// Before he founds or inherits a force, or when he has handed his own on. He gives up his former name, and all that
// names him in the current world follows; whoever still asks for the former name, a script say, finds him too.
void TakeThroneName(GeneralInfo& heir);
