// The motel's lobby. By night its cash register opens for her who knows its code.
#pragma once

namespace motel_lobby {

void openRegister();

} // namespace motel_lobby
