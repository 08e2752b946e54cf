#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "foundation/json/value.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "runtime/event.h"

// A question that the rules ask the player is a tree of nodes, one for each step of the answer. To answer it, make a
// choice in the current node through one of the interfaces of choices.h, and advance or cancel the root:
//
//   node.As<IEntityListSelection>()->Select(clearing);
//   if (node.MayAdvance()) node.Root().Advance();

namespace client::match {

class IAnswerWriter;
class RootSelection;

// One step of a question. Its parent node owns it, and so the root owns the whole tree.
class SelectionNode {
 public:
  virtual ~SelectionNode() = default;
  SelectionNode(const SelectionNode&) = delete;
  SelectionNode& operator=(const SelectionNode&) = delete;

  RootSelection& Root() const { return *root; }
  // Returns nullptr for the root.
  SelectionNode* Parent() const { return parent; }
  bool IsRoot() const { return !parent; }
  const std::vector<std::unique_ptr<SelectionNode>>& Children() const { return children; }
  // Returns a pointer that keeps the whole tree alive. Use it to hold the node across frames.
  std::shared_ptr<SelectionNode> Share();

  // Returns the node as a T, or nullptr if it isn't one.
  template <class T>
  T* As() {
    return dynamic_cast<T*>(this);
  }
  template <class T>
  const T* As() const {
    return dynamic_cast<const T*>(this);
  }

  // Returns the kind of step, which decides how it is presented. May be empty.
  virtual std::string Kind() const { return {}; }
  // May return nullptr.
  virtual std::shared_ptr<LocalizableTextVariables> Prompt() const = 0;
  virtual const ReadOnlyAttributes& Attributes() const = 0;

  virtual bool MayAdvance() const = 0;
  virtual bool MayCancel() const = 0;
  // Returns the step that follows the current choice, or nullptr if that choice completes the answer.
  virtual SelectionNode* NodeToAdvanceTo() const { return nullptr; }

  // Called when the player comes to this step, and clears its choice. `fromCancel` means that they have gone back to it
  // from a later step. If there is nothing to choose in a step, its class can override this function to call
  // Root().Advance() or Root().Cancel(). Then another step may be the current one when this function returns.
  virtual void Enter(bool /*fromCancel*/) { clearState(); }
  // Clears the choice, and returns whether there was one.
  bool Cancelled();

 protected:
  // `parent` is nullptr only for a root.
  explicit SelectionNode(SelectionNode* parent) : root(parent ? parent->root : nullptr), parent(parent) {}

  virtual bool hasClearableState() const = 0;
  virtual void clearState() = 0;

  // Adds `child` unless it is nullptr, and returns it.
  template <class Node>
  Node* adopt(std::unique_ptr<Node> child) {
    Node* adopted = child.get();
    if (child) children.push_back(std::move(child));
    return adopted;
  }
  static const ReadOnlyAttributes& orEmpty(const std::shared_ptr<ReadOnlyAttributes>& attributes);

 private:
  friend class RootSelection;

  RootSelection* root;
  SelectionNode* parent;
  std::vector<std::unique_ptr<SelectionNode>> children;
};

// The first step of a question. It keeps track of the current step, and sends a single answer for all steps.
class RootSelection : public SelectionNode, public std::enable_shared_from_this<RootSelection> {
 public:
  // The node that is being answered.
  SelectionNode& Current() const { return *current; }
  const SelectionMessage& Request() const { return *request; }

  // Goes to the next node, or sends the answer if there is none. Throws std::logic_error unless the current node
  // MayAdvance().
  void Advance();
  // Clears the choice of the current node. If it has none, goes back to its parent, or if it is the root, declines the
  // question. Throws std::logic_error unless the current node MayCancel().
  void Cancel();

  bool ResponseSent() const { return responseSent; }
  // Returns whether Cancel() has ended the question.
  bool Declined() const { return declined; }
  // Returns whether the question was answered or withdrawn. Advance() and Cancel() then do nothing, so that no second
  // answer is sent.
  bool Closed() const { return closed; }
  void Close() { closed = true; }

  // Raised when Advance() or Cancel() has reached a node that waits for a choice. Never raised for a closed question.
  Event<SelectionNode&> OnChoiceEntered;
  Event<> OnSelectionSent;

  std::shared_ptr<LocalizableTextVariables> Prompt() const override { return request->prompt; }
  const ReadOnlyAttributes& Attributes() const override { return orEmpty(request->attributes); }
  bool MayCancel() const override { return true; }

 protected:
  // `writer` must exist until the question is closed.
  RootSelection(std::shared_ptr<const SelectionMessage> request, IAnswerWriter& writer);

  virtual Value getResponseMessage() const = 0;
  // Returns the choices made in each TargetInfoNode, from the first step of the question to the current one.
  TargetResponses getResponses() const;

 private:
  void moveToNode(SelectionNode& node, bool fromCancel);
  void answer();

  std::shared_ptr<const SelectionMessage> request;
  IAnswerWriter& writer;
  SelectionNode* current = this;
  bool responseSent = false;
  bool declined = false;
  bool closed = false;
};

// The base class for the first step of a question. `Message` is the class of the request, which derived classes can
// read as `message`.
template <class Message>
class RootFor : public RootSelection {
 protected:
  RootFor(std::shared_ptr<const Message> request, IAnswerWriter& writer)
      : RootSelection(request, writer), message(*request) {}

  const Message& message;
};

}  // namespace client::match
