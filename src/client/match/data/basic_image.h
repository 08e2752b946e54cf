/*
 * Returns a fixed name through the ImageLookup interface, for a picture that has no attribute
 * behind it.
 */
#pragma once

#include <string>
#include <utility>

#include "client/core/data/text_data.h"
#include "client/match/match.h"

namespace client::match {

// A picture that doesn't change.
class BasicImage : public ImageLookup {
 public:
  explicit BasicImage(std::string name) : name(std::move(name)) {}

  std::string ImageName() const override { return name; }

 private:
  std::string name;
};

}  // namespace client::match
