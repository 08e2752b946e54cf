#pragma once

namespace client::match {

void RegisterEbblingViews();

}  // namespace client::match
