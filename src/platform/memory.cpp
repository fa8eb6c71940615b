#include "platform/memory.h"

#include <cstdlib>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace tuft {

void give_back_memory() {
#ifdef __GLIBC__
    malloc_trim(0);  // other libraries see to it themselves
#endif
}

}  // namespace tuft
