#include "platform/ui/text_layout.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "platform/ui/utf8.h"

namespace platform {
namespace {

// Chinese and Japanese are written without spaces, so a line may end after nearly every character. These characters
// take three bytes, and lie between U+2E80 and the private use area.
bool isIdeograph(std::string_view character) {
  return character.size() == 3 && character >= "\xE2\xBA\x80" && character < "\xEE\x80\x80";
}

// Divides pieces in which the font lacks some characters. The parts with these characters get another font that has
// them.
std::vector<TextPiece> withFonts(const std::vector<TextPiece>& pieces) {
  std::vector<TextPiece> divided;
  for (const TextPiece& piece : pieces) {
    FontPtr font = piece.look.font;
    std::size_t begin = 0;
    const auto add = [&](std::size_t end) {
      if (end == begin && end < piece.text.size()) return;
      TextPiece& part = divided.emplace_back(piece);
      part.begin += begin;
      part.text = piece.text.substr(begin, end - begin);
      part.look.font = font;
      begin = end;
    };
    for (std::size_t place = 0; place < piece.text.size();) {
      const std::string_view character = CharacterAt(piece.text, place);
      // Any font has spaces.
      if (character != " " && character != "\n") {
        FontPtr wanted = piece.look.font;
        while (wanted->others && !wanted->Has(DecodeCharacter(character))) wanted = wanted->others;
        if (wanted != font) {
          add(place);
          font = std::move(wanted);
        }
      }
      place += character.size();
    }
    add(piece.text.size());
  }
  return divided;
}

bool mayNotBegin(std::string_view character) {
  static constexpr std::string_view marks[] = {"、", "。", "，", "．", "！", "？", "）", "」", "』", "：", "；", "ー"};
  return std::ranges::count(marks, character) > 0;
}
bool mayNotEnd(std::string_view character) { return character == "（" || character == "「" || character == "『"; }

// The maximum length of a word, in bytes. A word that has to be cut is measured again for each line, so an endless one
// would take forever.
constexpr std::size_t longestWord = 250;

// Returns the end of the word that begins at `begin`: a space, a new line, or another place where a line may end.
std::size_t wordEnd(std::string_view text, std::size_t begin) {
  std::string_view before;
  for (std::size_t end = begin;; end += before.size()) {
    if (end == text.size() || text[end] == ' ' || text[end] == '\n') return end;
    const std::string_view next = CharacterAt(text, end);
    // A line may end after the hyphen in "mill-wheel", but not in "-5" or "3-4".
    const bool hyphen = before == "-" && end - begin > 1 && !(next[0] >= '0' && next[0] <= '9');
    const bool ideographs = !before.empty() && (isIdeograph(next) || isIdeograph(before));
    if (hyphen || (ideographs && !mayNotBegin(next) && !mayNotEnd(before)) || end - begin > longestWord) return end;
    before = next;
  }
}

float textWidth(std::string_view text, const TextLook& look) { return look.font->Width(text, look.size, look.style); }

// Returns how many bytes of a text fit into the width `room`, in whole characters. Text far beyond that isn't measured,
// because other users may send names of any length.
std::size_t fittingLength(std::string_view text, const TextLook& look, float room) {
  std::vector<std::size_t> ends;  // the position after each character
  for (std::size_t end = 0; end < text.size();) ends.push_back(end += CharacterAt(text, end).size());
  const auto fits = [&](std::size_t end) { return textWidth(text.substr(0, end), look) <= room; };
  std::size_t count = 8;
  while (count < ends.size() && fits(ends[count])) count *= 2;
  ends.resize(std::min(count, ends.size()));
  const auto beyond = std::ranges::partition_point(ends, fits);
  return beyond == ends.begin() ? 0 : *std::prev(beyond);
}

// A part of a TextPiece that stays together on a line.
struct Word {
  std::size_t piece;
  std::size_t begin, end;  // in the piece's text
  float width = 0;
  float space = 0;      // the width of the spaces after it
  bool mayEnd = false;  // a line may end after it
  bool mustEnd = false;
};

class Breaker {
 public:
  Breaker(std::vector<TextPiece> pieces, TextLayout& layout, const TextLayout::Options& options, const TextLook& look)
      : pieces(std::move(pieces)), layout(layout), options(options), look(look) {}

  void Run() {
    for (std::size_t i = 0; i < pieces.size(); ++i) split(i);
    std::size_t first = 0;
    while (first < words.size()) first = fill(first);
    // Even an empty text has a line, and so has the end of a text after a line break: somebody may type there.
    if (words.empty() || words.back().mustEnd) addLine(words.size(), words.size());
    if (options.ellipsis) shorten();
    place();
  }

 private:
  static float widthOf(const TextPiece& piece, std::size_t begin, std::size_t end) {
    return textWidth(piece.text.substr(begin, end - begin), piece.look);
  }

  // Returns whether the space before `place` separates a picture from a word.
  bool joinsPicture(std::size_t index, std::size_t place) const {
    if (index == 0 || !pieces[index - 1].picture) return false;
    if (place < pieces[index].text.size()) return pieces[index].text[place] != '\n';
    return index + 1 < pieces.size() && !pieces[index + 1].picture;
  }

  void split(std::size_t index) {
    const TextPiece& piece = pieces[index];
    if (piece.picture) {
      const vec2 size = piece.picture->Size();
      words.push_back({index, 0, 0, piece.look.size * TextLayout::PictureHeight * size.x / size.y});
      return;
    }
    const std::string_view text = piece.text;
    for (std::size_t begin = 0; begin < text.size();) {
      const std::size_t end = wordEnd(text, begin);
      const std::size_t next = std::min(text.find_first_not_of(' ', end), text.size());
      Word word{index, begin, end, widthOf(piece, begin, end), widthOf(piece, end, next)};
      word.mustEnd = next < text.size() && text[next] == '\n';
      // No line ends where a word may continue in the next TextPiece, or between a picture and the word behind it.
      word.mayEnd = (next > end || next < text.size()) && !(end == 0 && joinsPicture(index, next));
      words.push_back(word);
      begin = next + (word.mustEnd ? 1 : 0);
    }
  }

  // Makes a line of the words from `first` on. Returns the index of the first word of the next line.
  std::size_t fill(std::size_t first) {
    const float room = options.wraps ? options.width + 0.01f : 1e9f;
    std::size_t end = first;      // after the words that surely fit
    std::size_t shorter = first;  // the previous value of `end`
    std::size_t next = first;     // the word to look at next
    float width = 0;
    // `width` is the sum of the words' widths. The whole line can be narrower, because of the kerning between words and
    // spaces. So when the sum first exceeds the room, the line is measured as a whole. Once for each line is enough.
    bool measured = false;
    while (next < words.size()) {
      width += words[next].width;
      if (width > room && !std::exchange(measured, true)) width = widthOfLine(first, next + 1);
      if (width > room) break;
      const Word& word = words[next++];
      width += word.space;
      if (word.mayEnd || word.mustEnd || next == words.size()) shorter = std::exchange(end, next);
      if (word.mustEnd) break;
    }
    if (next == first) return fillWithPart(first, room);
    if (end == first) end = next;
    addLine(first, end);
    // The sum of the words' widths isn't exact, so the finished line may still be slightly too wide. If it is, it ends
    // one word earlier.
    const TextLayout::Line& line = layout.lines.back();
    if (shorter == first || !options.wraps || line.width <= options.width + tolerance) return end;
    dropLine();
    return addLine(first, shorter);
  }

  void dropLine() {
    layout.runs.resize(layout.lines.back().firstRun);
    layout.lines.pop_back();
  }

  float widthOfLine(std::size_t first, std::size_t end) {
    addLine(first, end);
    const float width = layout.lines.back().width;
    dropLine();
    return width;
  }

  // Like fill(), but for a word that is wider than the line. The line gets the beginning of the word, at least one
  // character, and the rest becomes the first word of the next line.
  std::size_t fillWithPart(std::size_t index, float room) {
    const TextPiece& piece = pieces[words[index].piece];
    const Word word = words[index];
    const std::string_view text = piece.text.substr(word.begin, word.end - word.begin);
    const std::size_t length = std::max(fittingLength(text, piece.look, room), CharacterAt(text, 0).size());
    if (piece.picture || length == text.size()) return addLine(index, index + 1);
    layout.breaksWord = true;
    words[index].end = word.begin + length;
    addLine(index, index + 1);
    words[index] = word;
    words[index].begin += length;
    words[index].width = widthOf(piece, words[index].begin, word.end);
    return index;
  }

  std::size_t addLine(std::size_t first, std::size_t end) {
    TextLayout::Line line{.firstRun = layout.runs.size()};
    for (std::size_t i = first; i < end;) {
      // The words of one TextPiece are drawn together, without the spaces at the end of the line.
      std::size_t last = i;
      while (last + 1 < end && words[last + 1].piece == words[i].piece) ++last;
      const TextPiece& piece = pieces[words[i].piece];
      const bool endsLine = last + 1 == end;
      TextLayout::Run run{piece.begin + words[i].begin, {}, piece.look, piece.picture, std::string(piece.link)};
      if (piece.picture) {
        run.width = words[i].width;
        last = i;
        line.ascent = std::max(line.ascent, piece.look.size * (TextLayout::PictureHeight - TextLayout::PictureDescent));
        line.descent = std::max(line.descent, piece.look.size * TextLayout::PictureDescent);
      } else {
        const std::size_t stop = endsLine ? words[last].end : spaceEnd(words[last]);
        run.text = piece.text.substr(words[i].begin, stop - words[i].begin);
        run.width = widthOf(piece, words[i].begin, stop);
        measure(piece.look, line);
      }
      run.baseline.x = line.width;
      line.width += run.width;
      line.end = piece.begin + (piece.picture ? 0 : endsLine ? spaceEnd(words[last]) : words[last].end);
      layout.runs.push_back(std::move(run));
      i = last + 1;
    }
    line.endRun = layout.runs.size();
    if (first == end) {
      measure(pieces.empty() ? look : pieces.back().look, line);
      line.begin = line.end = pieces.empty() ? 0 : pieces.back().begin + pieces.back().text.size();
    } else {
      line.begin = layout.runs[line.firstRun].begin;
    }
    layout.lines.push_back(line);
    return end;
  }

  std::size_t spaceEnd(const Word& word) const {
    const std::string_view text = pieces[word.piece].text;
    return std::min(text.find_first_not_of(' ', word.end), text.size());
  }

  static void measure(const TextLook& look, TextLayout::Line& line) {
    line.ascent = std::max(line.ascent, look.font->Ascent(look.size));
    line.descent = std::max(line.descent, look.font->Descent(look.size));
  }

  // Cuts off what doesn't fit into the area, and puts three dots in its place. The first line is kept even if the area
  // is too low for it.
  void shorten() {
    const float room = options.width + (options.wraps ? tolerance : 0.01f);
    std::size_t fitting = 0;
    for (float bottom = 0; fitting < layout.lines.size(); ++fitting) {
      const TextLayout::Line& line = layout.lines[fitting];
      bottom += (line.ascent + line.descent) * (fitting ? options.lineSpacing : 1);
      if (fitting && bottom > options.height + 0.01f) break;
    }
    const bool moreFollows = fitting < layout.lines.size();
    layout.lines.resize(fitting);
    const std::vector<TextLayout::Run> all = std::exchange(layout.runs, {});
    for (TextLayout::Line& line : layout.lines) {
      const std::size_t first = std::exchange(line.firstRun, layout.runs.size());
      for (std::size_t i = first; i < line.endRun; ++i) layout.runs.push_back(all[i]);
      if (line.width > room || (moreFollows && &line == &layout.lines.back())) endWithDots(line);
      line.endRun = layout.runs.size();
    }
  }

  // Shortens a line until three dots fit at its end. Its runs must be the last ones of the layout.
  void endWithDots(TextLayout::Line& line) {
    TextLayout::Run dots{line.end, "…", look};
    dots.width = textWidth(dots.text, look);
    line.width = 0;
    for (; layout.runs.size() > line.firstRun; layout.runs.pop_back()) {
      TextLayout::Run& run = layout.runs.back();
      const float room = options.width + 0.01f - dots.width - run.baseline.x;
      if (!run.picture) {
        run.text.resize(fittingLength(run.text, run.look, room));
        run.text.resize(run.text.find_last_not_of(' ') + 1);
        run.width = textWidth(run.text, run.look);
      }
      if (run.picture ? run.width > room : run.text.empty()) continue;
      dots.look.color = run.look.color;
      line.width = run.baseline.x + run.width;
      break;
    }
    dots.baseline.x = line.width;
    line.width += dots.width;
    layout.runs.push_back(std::move(dots));
  }

  // Gives each line, and each run in it, its place.
  void place() {
    const vec2 before = RoomBefore(options.alignment);
    float bottom = 0;
    for (TextLayout::Line& line : layout.lines) {
      const float height = line.ascent + line.descent;
      // Line spacing adds space above each line but the first, so there is none around the text.
      const float leading = height * (options.lineSpacing - 1);
      if (&line != &layout.lines.front()) bottom += leading;
      line.baseline = {(options.width - line.width) * before.x, -bottom - line.ascent};
      bottom += height;
      layout.size.x = std::max(layout.size.x, line.width);
    }
    layout.size.y = bottom;
    const float down = (options.height - bottom) * before.y;
    for (TextLayout::Line& line : layout.lines) {
      line.baseline.y -= down;
      for (std::size_t i = line.firstRun; i < line.endRun; ++i) layout.runs[i].baseline += line.baseline;
    }
  }

  // A wrapped line may be wider than its area by this much. To fill a line, the widths of its words are added up, but
  // the finished line can be slightly wider than this sum.
  static constexpr float tolerance = 1;

  const std::vector<TextPiece> pieces;
  TextLayout& layout;
  const TextLayout::Options& options;
  const TextLook& look;
  std::vector<Word> words;
};

}  // namespace

TextLayout::TextLayout(const std::vector<TextPiece>& pieces, const TextLook& look, const Options& options) {
  Breaker(withFonts(pieces), *this, options, look).Run();
}

}  // namespace platform
