#pragma once
#include "editors/mod/rules/References.h"

// The shop sells only what has a price, so who has just made an item is offered one.

// Of the items that `formerly` lacked, those without a price. What there is only one of is found, not sold.
Names NewWithoutPrice(const TableMap& formerly, const TableMap& now, const Renames& renames);
// That of the item of its kind whose level is nearest; empty when none has one.
std::string PriceOfAlike(const TableRecord& item);

void OfferPrices(const Names& items);
