#pragma once
#include "editors/mod/rules/References.h"

// The shop sells only what has a price, so who has just made an item is offered one.

// Of the items that `formerly` lacked, those without a price. What there is only one of is found, not sold.
Names NewWithoutPrice(const TableMap& formerly, const TableMap& now, const Renames& renames);
void OfferPrices(const Names& items);
