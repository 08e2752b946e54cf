/*
 * Checks how a component is looked up by type among scene objects that carry the finder's tag. The
 * fixture tags an object and adds a component to it in one step, and the tests compare the address
 * that Finder returns while objects are added, deactivated and destroyed. Finder remembers results
 * between calls, so the order of the lookups inside a test matters.
 */
#include "foundation/commands/finder.h"

#include <gmock/gmock.h>

#include "runtime/loop_test.h"

namespace foundation {
namespace {

struct IService {
  virtual ~IService() = default;
};
struct Service : Component, IService {};
struct SpecialService : Service {};

class FinderTest : public LoopTest {
 protected:
  template <class T>
  T& newService(SceneObject& object) {
    object.SetTag(Finder::Tag);
    return object.Add<T>();
  }
};

TEST_F(FinderTest, FindsTheFirstActiveServiceByAnyOfItsTypes) {
  NewObject().Add<Service>();  // without the tag
  EXPECT_EQ(Finder::TryFind<Service>(), nullptr);

  SceneObject& parent = NewObject();
  SpecialService& first = newService<SpecialService>(parent.CreateChild("First"));
  Service& second = newService<Service>(NewObject());
  EXPECT_EQ(Finder::TryFind<Service>(), &first);
  EXPECT_EQ(Finder::TryFind<IService>(), &first);
  EXPECT_EQ(&Finder::FindOrThrow<SpecialService>(), &first);

  parent.SetActive(false);
  // `first` sits on a child of `parent`, so it becomes inactive too. The remembered result no
  // longer serves, and `second` is found and remembered in its place.
  EXPECT_EQ(Finder::TryFind<Service>(), &second);
  EXPECT_EQ(Finder::TryFind<SpecialService>(), nullptr);
  parent.SetActive(true);
  EXPECT_EQ(Finder::TryFind<Service>(), &second) << "remembered";
  EXPECT_EQ(Finder::TryFind<SpecialService>(), &first) << "what was missing is not";
  Finder::ClearCache();
  EXPECT_EQ(Finder::TryFind<Service>(), &first);

  first.Destroy();
  EXPECT_EQ(Finder::TryFind<Service>(), &second);
}

TEST_F(FinderTest, EachLoadOfASceneSearchesAnew) {
  SceneObject& older = NewObject();
  const Service& remembered = newService<Service>(NewObject());
  EXPECT_EQ(Finder::TryFind<Service>(), &remembered);
  // `older` was created first, so a fresh search reaches `better` before `remembered`. Until a
  // scene is loaded the old answer stands.
  const Service& better = newService<Service>(older);
  EXPECT_EQ(Finder::TryFind<Service>(), &remembered);
  scenes.Load("Next", LoadMode::Additive, [](Scene&) {});
  EXPECT_EQ(Finder::TryFind<Service>(), &better);
}

TEST_F(FinderTest, AMissingServiceIsNamed) {
  EXPECT_THAT([] { Finder::FindOrThrow<SpecialService>(); },
              testing::ThrowsMessage<std::runtime_error>("Could not find SpecialService"));
}

}  // namespace
}  // namespace foundation
