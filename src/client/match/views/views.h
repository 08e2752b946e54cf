#pragma once

namespace client::match {

// The components of views/, layouts/ and moves/.
void RegisterMatchViews();

}  // namespace client::match
