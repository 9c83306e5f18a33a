#pragma once

// Heroes that fight the same monster stand in one spot. Their pictures step aside until each can be
// seen; their true places stay.
namespace ElbowRoom {
void Make();  // once a frame
}
