// The memory that the program has from the system.
#pragma once

namespace tuft {

// Gives back what has been freed: after a page has gone, which held much. It takes some milliseconds.
void give_back_memory();

}  // namespace tuft
