#pragma once

// Puts right in the loaded registry what only a file that somebody has edited by hand can hold, and what would be found
// wrong again and again in play: alliances with forces that don't exist, armies with men or goals that they cannot
// have, men who serve nobody or stand nowhere, levels beyond the last. Logs once what it has changed.
void MendRegistry();
