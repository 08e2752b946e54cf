/*
 * Registers the components that hold card data, and the message classes in this list, through two
 * separate registries. It is one function without state or conditions.
 */
#include "framework/online/cards/abilities.h"
#include "framework/online/cards/archetypes_source.h"
#include "framework/online/cards/cache_store.h"
#include "framework/online/cards/collection.h"
#include "framework/online/cards/decks_source.h"
#include "framework/online/cards/drafts.h"
#include "platform/scene/components.h"

namespace framework::online {

void RegisterCardData() {
  // Components go through components::Register, messages through classes::Register below.
  components::Register<CachedDataProvider, DataCacheStore>();
  components::Register<DroskAbilitiesSource, DroskArchetypesSource, Collection, DroskDecksSource>();
  components::Register<DraftProvider, DroskDraftSource>();
  // From here on each call lists the messages of one subject, such as abilities, checksums or
  // drafts. Deck messages take three calls: results, failures and validation.
  classes::Register<AllAbilitiesFound, AddAbilities, UpdateAbilities, DeleteAbilities>();
  classes::Register<ChecksumDiff, ChecksumDiffInfo, ChecksumMatch, GetChecksummedDataError>();
  classes::Register<ArchetypeListFound, AllArchetypesChecksumMatch>();
  classes::Register<CollectionCountFound, ItemsAddedToCollection, ItemsRemovedFromCollection,
                    ItemsRemovedFromCollectionById>();
  classes::Register<OnlineDecksFound, DeckSaved, DeckPropertiesSaved, DeckDeleted, DecksDeleted>();
  // Failures are message classes of their own, apart from the successes above.
  classes::Register<DeckSaveFailed, DeleteDeckFailed, DeckRetrievalFailed>();
  classes::Register<DeckValidationResult, DeckValidationDetail>();
  classes::Register<ActiveDrafts, DraftStateUpdated, DraftEnded, DraftUserState, DraftResult>();
}

}  // namespace framework::online
