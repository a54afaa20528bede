#pragma once

class GeneralInfo;

// What a sensible general orders, by what is left of both armies.

// He has so few men left that they decide nothing.
bool IsAlone(const GeneralInfo& general);
// His troops are bowmen, on foot or mounted.
bool LeadsBowmen(const GeneralInfo& general);
// The computer's bowmen shoot from where they stand, and leave it to the other to come.
bool StandsOff(const GeneralInfo& own, const GeneralInfo& enemy);
// His men would be shot down where they wait.
bool IsShotAt(const GeneralInfo& own, const GeneralInfo& enemy);
// The player's waits for the enemy's charge, so that the first spells don't find both armies in one place; but not
// under arrows that his own men can't answer, or for a man without an army.
bool LetsEnemyCome(const GeneralInfo& own, const GeneralInfo& enemy);
// His men are worth more where they stand: bowmen, who would go down one by one before a general who is left alone.
// Once that one has come to theirs, they help him. gap: units between the two.
bool KeepsMenBack(const GeneralInfo& own, const GeneralInfo& enemy, float gap);
// He decides the battle himself, because he is better off than his men are, or has nobody else. He neither rides alone
// into a crowd, nor stakes on himself what his men have won.
bool RidesOut(const GeneralInfo& own, const GeneralInfo& enemy);

// Too much better for the enemy's general to do him harm.
bool Outfights(const GeneralInfo& own, const GeneralInfo& enemy);
// He leaves the fight to his men, as long as both sides have some.
bool StaysWithMen(const GeneralInfo& own, const GeneralInfo& enemy);
// He has gone ahead and sinks, though his men could cover him. crowd: of the enemy's around him, beyond his own.
bool FallsBack(const GeneralInfo& own, const GeneralInfo& enemy, int crowd);
// There is nothing left to win, and he may still get away. menBefore: with whom he came.
bool IsLost(const GeneralInfo& own, const GeneralInfo& enemy, int menBefore);
