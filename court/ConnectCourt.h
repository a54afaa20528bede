#pragma once

// Fills the ports through which the rooms below reach the court's screens.
void ConnectCourt();
