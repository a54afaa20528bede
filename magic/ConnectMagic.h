#pragma once

// Fills the battle's ports for magics and special attacks.
void ConnectMagic();
