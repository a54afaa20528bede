#pragma once

// Fills the ports through which lower folders reach higher ones.
void ConnectPorts();
