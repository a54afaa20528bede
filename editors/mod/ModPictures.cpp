#include "editors/mod/ModPictures.h"

Names ModEditorHelper::GetPictureList(const std::string&) {
    return {};
}
void ModEditorHelper::ImportDir(const std::string&, Callback) {}
void ModEditorHelper::ImportPicture(const std::string&, const std::string&, Callback) {}
