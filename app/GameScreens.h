#pragma once

// Enters the game's screens into the GameStatesManager.
void RegisterGameScreens();

// Asks the scripts for the first screen and enters it; for one that cannot be had, the start menu.
void EnterFirstScreen();
