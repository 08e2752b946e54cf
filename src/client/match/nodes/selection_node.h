#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "foundation/json/value.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "runtime/event.h"

// A question of the rules is a tree of nodes, one for each step of the answer. Whoever presents it reads the current
// node, makes a choice in it through one of the interfaces of choices.h, and advances or cancels the root:
//
//   node.As<IEntityListSelection>()->Select(clearing);
//   if (node.MayAdvance()) node.Root().Advance();

namespace client::match {

class IAnswerWriter;
class RootSelection;

// One step of a question. It belongs to the node above it, and so to the root.
class SelectionNode {
 public:
  virtual ~SelectionNode() = default;
  SelectionNode(const SelectionNode&) = delete;
  SelectionNode& operator=(const SelectionNode&) = delete;

  RootSelection& Root() const { return *root; }
  // None for the root.
  SelectionNode* Parent() const { return parent; }
  bool IsRoot() const { return !parent; }
  const std::vector<std::unique_ptr<SelectionNode>>& Children() const { return children; }
  // For those who hold the node across frames: keeps the whole tree alive.
  std::shared_ptr<SelectionNode> Share();

  // The node as a class or an interface, or none.
  template <class T>
  T* As() {
    return dynamic_cast<T*>(this);
  }
  template <class T>
  const T* As() const {
    return dynamic_cast<const T*>(this);
  }

  // Tells how the step is presented; may be empty.
  virtual std::string Kind() const { return {}; }
  // May be none.
  virtual std::shared_ptr<LocalizableTextVariables> Prompt() const = 0;
  virtual const ReadOnlyAttributes& Attributes() const = 0;

  virtual bool MayAdvance() const = 0;
  virtual bool MayCancel() const = 0;
  // Where the choice that is made leads. None when the answer is complete with it.
  virtual SelectionNode* NodeToAdvanceTo() const { return nullptr; }

  // The node becomes the current one, and forgets its choice. It may move on by itself inside this call.
  virtual void Enter(bool /*fromCancel*/) { clearState(); }
  // Forgets the choice, and answers whether there was one.
  bool Cancelled();

 protected:
  // Only a root has no parent.
  explicit SelectionNode(SelectionNode* parent) : root(parent ? parent->root : nullptr), parent(parent) {}

  virtual bool hasClearableState() const = 0;
  virtual void clearState() = 0;

  // Takes a child, if there is one, and answers with it.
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

// The first step of a question. It walks the tree, and writes the one answer.
class RootSelection : public SelectionNode, public std::enable_shared_from_this<RootSelection> {
 public:
  // The node that is being answered.
  SelectionNode& Current() const { return *current; }
  const SelectionMessage& Request() const { return *request; }

  // Goes to the next node, or answers when there is none. Throws std::logic_error unless the current node MayAdvance().
  void Advance();
  // Clears the choice of the current node. When it holds none, goes back to its parent; at the root, declines the
  // question. Throws std::logic_error unless the current node MayCancel().
  void Cancel();

  bool ResponseSent() const { return responseSent; }
  // Once the question is answered or withdrawn, Advance() and Cancel() do nothing: no second answer can leave.
  bool Closed() const { return closed; }
  void Close() { closed = true; }

  // With the node at which a walk has stopped. Never raised for a question that is closed.
  Event<SelectionNode&> OnChoiceEntered;
  Event<> OnSelectionSent;

  std::shared_ptr<LocalizableTextVariables> Prompt() const override { return request->prompt; }
  const ReadOnlyAttributes& Attributes() const override { return orEmpty(request->attributes); }
  bool MayCancel() const override { return true; }

 protected:
  // The writer must be there until the question is closed.
  RootSelection(std::shared_ptr<const SelectionMessage> request, IAnswerWriter& writer);

  virtual Value getResponseMessage() const = 0;
  // What was chosen in the target nodes from the root down to the current one.
  TargetResponses getResponses() const;

 private:
  void moveToNode(SelectionNode& node, bool fromCancel);
  void answer();

  std::shared_ptr<const SelectionMessage> request;
  IAnswerWriter& writer;
  SelectionNode* current = this;
  bool responseSent = false;
  bool closed = false;
};

// The root for one class of request.
template <class Message>
class RootFor : public RootSelection {
 protected:
  RootFor(std::shared_ptr<const Message> request, IAnswerWriter& writer)
      : RootSelection(request, writer), message(*request) {}

  const Message& message;
};

}  // namespace client::match
