/*
 * Checks that account data taken from a token is held, counted in versions and used to keep
 * preferences apart by account. AccountOf builds accounts that differ by one digit; the tests
 * change one directly, then switch between two through AccountProvider.
 */
#include "client/core/quiet_test.h"
#include "client/core/settings/pref_definition.h"
#include "client/online/account/account_provider.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/platform_token.h"
#include "platform/device/device.h"

namespace client::online {
namespace {

using AccountTest = QuietTest;

// The digit fills the first group of the id: '1' gives 11111111-0000-0000-0000-000000000000.
SerializableAccount AccountOf(char digit, Value::Map clientAttributes = {}) {
  PlatformToken token;
  token.accountID = std::string(8, digit) + "-0000-0000-0000-000000000000";
  token.username = "ada";
  token.attributes.clientAttributes = std::move(clientAttributes);
  return ToSerializableAccount(token);
}

TEST_F(AccountTest, ATokenGivesItsScreenNameAndEachChangeIsAStep) {
  EXPECT_TRUE(AccountOf('1').attributes.empty());
  AccountComponent account(AccountOf('1', {{"ScreenName", "Ada"}, {"ScreenNameID", 12}}));
  EXPECT_EQ(account.GetAttributeValue(CoreAttributes::ScreenName), "Ada");
  // The number 12 is not taken as an attribute, while the string "12" below is.
  EXPECT_EQ(account.GetAttributeValue(CoreAttributes::ScreenNameID), std::nullopt);

  account.UpdateUsername("ada");
  EXPECT_EQ(account.Version(), 1);
  account.UpdateUsername("bo");
  account.UpdateWith(AccountOf('1', {{"ScreenNameID", "12"}}).attributes);
  account.Remove(CoreAttributes::ScreenName);
  // Three steps up from 1: the new username, the added ScreenNameID and the removed ScreenName.
  EXPECT_EQ(account.Version(), 4);
  EXPECT_EQ(account.GetAttributeValue(CoreAttributes::ScreenName), std::nullopt);
  EXPECT_EQ(account.GetAttributeValue(CoreAttributes::ScreenNameID), "12");
}

TEST_F(AccountTest, ViewsAndPreferencesFollowWhoIsSignedIn) {
  Start();
  const Device device({.home = folder});
  PrefDefinition<bool> accepted("test.accepted", false, PerAccount);
  auto& provider = Create("Accounts").Add<AccountProvider>();
  EXPECT_THROW(provider.Account(), std::logic_error);

  provider.Initialize(AccountOf('1'));
  EXPECT_EQ(provider.Version(), 2);
  accepted.Set(true);
  provider.Initialize(AccountOf('2'));
  EXPECT_EQ(provider.Version(), 3);
  // Account 2 sees the default, and the value set for account 1 is back once that account returns.
  EXPECT_FALSE(accepted.Get());
  provider.Initialize(AccountOf('1'));
  EXPECT_TRUE(accepted.Get());

  provider.Clear();
  EXPECT_FALSE(provider.Initialized());
  // A PerAccount preference has no account to be read for now, so it throws instead of giving its
  // default.
  EXPECT_THROW(accepted.Get(), std::logic_error);
}

}  // namespace
}  // namespace client::online
