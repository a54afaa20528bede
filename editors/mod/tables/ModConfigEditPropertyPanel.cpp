#include "editors/mod/tables/ModConfigEditPropertyPanel.h"

void ModConfigEditPropertyPanel::Show(const std::string&, const std::string&, TableRecord, TableMapPtr,
                                      Handler<std::string>) {}
