#include "ui/toolkit/PlayerPictures.h"

void ImportPlayerPicture(const std::string&, const std::string&, Handler<std::string>) {}
