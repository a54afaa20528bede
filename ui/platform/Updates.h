#pragma once

// What the update server has to say. Each runs beside the game; without a server nothing happens.
namespace Updates {

// Fills GamePublic's VersionServer, and offers a newer package.
void CheckUpdateInStart();
// The same, asked for by the player, who also hears that there is none.
void CheckUpdate();
void CheckNoticeInStart();

// Offer the two companion programs.
void Check1();
void CheckModCreater();

} // namespace Updates
