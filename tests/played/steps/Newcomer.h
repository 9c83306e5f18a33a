#pragma once

// A player for played sessions who does only what the guide points at. Between lessons they close
// what is open, take a skill card, and touch the title.
//
//   newcomer 6 3           plays until step 3 of lesson 6, or a later one, waits for its answer,
//                          or until the guide is over; fails when a step comes up again and again
//   newcomer answers 6 3   answers that step if it is the one that waits, and no more
namespace Newcomer {
void OfferStep();
}
