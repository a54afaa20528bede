#pragma once

// Since the first year of the current world's era.
int YearsPlayed();
