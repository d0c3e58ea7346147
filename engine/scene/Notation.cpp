/*
 * Parses indented text into a tree of nodes in a single pass. ReadLines follows the indentation
 * and calls ReadLine, which reads a name and its fields, and ReadValue goes down into quotes,
 * lists, records and words. The methods share the position "at" and, on success, leave it behind
 * what they have read. On a problem they report it and return false, and ReadLines goes on with
 * the next line, so one run can find several problems. FindLine has to run before ReadLines,
 * because it sets the indentation.
 */
#include "engine/scene/Notation.h"

#include <algorithm>

namespace engine {

// Returns the first match. The pointer leads into fields, so adding fields can make it invalid.
const Node* Node::Field(std::string_view name) const
{
    for (const Node& field : fields)
        if (field.key == name)
            return &field;
    return nullptr;
}

namespace {

// Limits two recursions separately, that of lines in ReadLines and that of values in ReadValue, so
// that deep nesting can't exhaust the stack.
constexpr int MaxDepth = 64;
constexpr size_t MaxFields = 1000; ///< of one record; limited because each new key is compared with all earlier ones

class Reader {
public:
    Reader(std::string_view text, Problems& problems, const NotationLimits& limits)
        : text(text), problems(problems), limits(limits)
    {}

    Node ReadAll()
    {
        Node file = NewNode(Node::Kind::Record);
        if (text.size() > limits.bytes) {
            Fail("the file is too big");
            return file;
        }
        // Skips the byte order mark of UTF-8. Moving lineStart too keeps the first line at
        // indentation 0 and column 1.
        if (text.starts_with("\xEF\xBB\xBF"))
            at = lineStart = 3;
        FindLine();
        ReadLines(file, 0, 0);
        return file;
    }

private:
    // Shows the end of the text as a line break, so loops that stop at a break also stop there. A
    // loop that goes past breaks must compare the position with the size itself, as SkipSpace
    // does, or it would never end.
    char Peek() const { return at < text.size() ? text[at] : '\n'; }
    bool IsSpace() const { return Peek() == ' ' || Peek() == '\r' || Peek() == '\t' || Peek() == '\n'; }
    bool IsComment() const
    {
        // The character behind the # decides: "# note" is a comment, while "#ff8000" is a value.
        char next = at + 1 < text.size() ? text[at + 1] : '\n';
        return Peek() == '#' && (next == ' ' || next == '\r' || next == '\n');
    }
    int Column() const { return int(at - lineStart) + 1; }

    bool Fail(std::string_view message)
    {
        problems.Add(line, Column(), message);
        return false;
    }

    Node NewNode(Node::Kind kind)
    {
        ++nodes;
        Node node;
        node.kind = kind;
        node.line = line;
        node.column = Column();
        return node;
    }

    /// Returns false at the end of the text. If there are too many nodes or problems, skips the rest of the text.
    bool GoesOn()
    {
        if (nodes >= limits.nodes && at < text.size()) {
            Fail("the file is too big");
            at = text.size();
        }
        if (problems.AreTooMany())
            at = text.size();
        return at < text.size();
    }

    void SkipBlanks()
    {
        while (Peek() == ' ' || Peek() == '\r' || Peek() == '\t')
            ++at;
        if (IsComment())
            at = std::min(text.find('\n', at), text.size());
    }

    void NextLine()
    {
        // If no break follows, min yields size - 1, so the position becomes exactly the size: in a
        // text of 10 bytes, 9 + 1 = 10.
        at = std::min(text.find('\n', at), text.size() - 1) + 1;
        lineStart = at;
        ++line;
    }

    /// Skips line breaks too, because inside brackets a value may continue on the next line with any indentation.
    void SkipSpace()
    {
        SkipBlanks();
        while (Peek() == '\n' && at < text.size()) {
            NextLine();
            SkipBlanks();
        }
    }

    /// Goes to the first word of the next line that has one, and sets `indent`.
    void FindLine()
    {
        for (; at < text.size(); NextLine()) {
            while (Peek() == ' ')
                ++at;
            indent = Column() - 1;
            // Only remembered here and reported once the line turns out to have content, so blank
            // lines and comments may contain tabs.
            bool hasTab = Peek() == '\t';
            SkipBlanks();
            if (Peek() == '\n')
                continue;
            if (hasTab)
                Fail("indent with spaces, not with tabs");
            return;
        }
        // Lower than any depth, so all running calls of ReadLines end.
        indent = -1;
    }

    /// Reads all lines with this indentation below the parent, with the lines that belong to them.
    void ReadLines(Node& parent, int depth, int level)
    {
        while (indent >= depth && GoesOn()) {
            // With the indentations 0, 4 and 2, the third line ends the loop for depth 4 and
            // arrives here at depth 0. It is reported but still read as a child of this parent, so
            // that its own problems are found too.
            if (indent > depth)
                Fail("this line has no parent: its indentation doesn't match the lines above");
            int start = indent;
            size_t count = parent.children.size();
            bool isRead = ReadLine(parent, level);
            NextLine();
            FindLine();
            if (indent <= start)
                continue;
            // Takes the lines below a line that gave no node, so that they are still checked
            // although nothing of them is kept.
            Node dropped;
            bool isNew = parent.children.size() > count;
            if (level == MaxDepth || (isRead && !isNew))
                Fail(isNew ? "nested too deeply" : "a line that only has fields can't have lines that belong to it");
            if (level == MaxDepth)
                return;
            ReadLines(isNew ? parent.children.back() : dropped, indent, level + 1);
        }
    }

    /// Reads `Name key=value key=value`, or a line that only has fields, which are added to the parent.
    bool ReadLine(Node& parent, int level)
    {
        size_t start = at;
        Node head = NewNode(Node::Kind::Record);
        if (!ReadName(head.text))
            return false;
        if (Peek() != '=') {
            // Added before its fields are read, so that even after a wrong field the lines below
            // have a node to belong to.
            parent.children.push_back(std::move(head));
            return ReadFields(parent.children.back(), '\n', 0);
        }
        // The first word was a key, as in "power=2", so ReadFields has to read it again. A name
        // can't cross a line break, so the line number is still right.
        at = start;
        if (level == 0)
            return Fail("fields need an element or a class above them");
        return ReadFields(parent, '\n', 0);
    }

    /// Reads the name of an element, a class or a field. It ends before a "=".
    bool ReadName(std::string& name)
    {
        if (Peek() == '"')
            return ReadQuoted(name);
        size_t start = at;
        while (!IsSpace() && std::string_view("=[]{}\"").find(Peek()) == std::string_view::npos)
            ++at;
        name = text.substr(start, at - start);
        return !name.empty() || Fail("a name is missing here");
    }

    /// Reads fields up to the end of the line or of the record.
    bool ReadFields(Node& record, char end, int level)
    {
        for (;;) {
            end == '\n' ? SkipBlanks() : SkipSpace();
            if (Peek() == end)
                return true;
            if (!GoesOn())
                return Fail("the record isn't closed");
            if (!ReadField(record, level))
                return false;
            if (!IsSpace() && Peek() != end)
                return Fail("a space is missing here");
        }
    }

    bool ReadField(Node& record, int level)
    {
        Node field;
        const int keyLine = line, keyColumn = Column();
        std::string key;
        if (!ReadName(key))
            return false;
        if (Peek() != '=')
            return Fail("\"" + key + "\" needs a value: key=value");
        if (record.fields.size() == MaxFields)
            return Fail("too many fields in one record");
        // A repeated key keeps its first value. The second value is parsed all the same, so that
        // reading can go on behind it.
        bool isNew = !record.Field(key);
        if (!isNew)
            problems.Add(line, keyColumn, "\"" + key + "\" is there twice");
        ++at;
        if (!ReadValue(field, level + 1))
            return false;
        // Must come after ReadValue, which replaces the whole node. The position is that of the
        // key, so later problems point there.
        field.key = std::move(key);
        field.line = keyLine;
        field.column = keyColumn;
        if (isNew)
            record.fields.push_back(std::move(field));
        return true;
    }

    bool ReadValue(Node& value, int level)
    {
        // The value of a field in a line has level 1, and each list or record around a value adds
        // 1. So 64 nested lists pass, and the 65th is refused.
        if (level > MaxDepth)
            return Fail("nested too deeply");
        value = NewNode(Node::Kind::Word);
        switch (Peek()) {
        case '"':
            value.kind = Node::Kind::Text;
            return ReadQuoted(value.text);
        case '[':
            value.kind = Node::Kind::List;
            return ReadList(value, level);
        case '{':
            value.kind = Node::Kind::Record;
            return ReadRecord(value, level);
        default:
            return ReadWord(value, level);
        }
    }

    bool ReadQuoted(std::string& out)
    {
        // The two strings belong together by index: "t" is at index 1 of codes, and index 1 of
        // meanings is the tab. A new code needs an entry at the same place in both.
        constexpr std::string_view codes = "nt\"\\", meanings = "\n\t\"\\";
        for (++at; Peek() != '"'; ++at) {
            if (Peek() == '\n')
                return Fail("the text isn't closed in its line; write \\n for a line break");
            char letter = Peek();
            if (letter == '\\') {
                ++at;
                size_t code = codes.find(Peek());
                if (code == std::string_view::npos)
                    return Fail("a \\ must be followed by n, t, \" or another \\");
                letter = meanings[code];
            }
            out += letter;
        }
        ++at;
        return true;
    }

    /// Reads a word without quotes. It may contain "=", because addresses do. `Name(argument)` is a call.
    bool ReadWord(Node& value, int level)
    {
        size_t start = at;
        while (!IsSpace() && std::string_view("[]{}()\"").find(Peek()) == std::string_view::npos)
            ++at;
        value.text = text.substr(start, at - start);
        if (value.text.empty())
            return Fail("a value is missing here");
        if (Peek() != '(')
            return true;
        // "Lamp.Set(0.5)" becomes a word with the text "Lamp.Set" and one field, the word "0.5".
        // Empty brackets add no field, so "Lamp.Reset()" gives the same node as "Lamp.Reset" apart
        // from its position.
        ++at;
        SkipBlanks();
        if (Peek() != ')' && !ReadValue(value.fields.emplace_back(), level + 1))
            return false;
        SkipBlanks();
        if (Peek() != ')')
            return Fail("expected \")\": a call has at most one argument");
        ++at;
        return true;
    }

    bool ReadList(Node& list, int level)
    {
        for (++at;;) {
            SkipSpace();
            if (Peek() == ']')
                break;
            // At the end of the text Peek shows a line break and not a bracket, so a list that was
            // never closed ends up here.
            if (!GoesOn())
                return Fail("the list isn't closed");
            if (!ReadValue(list.fields.emplace_back(), level + 1))
                return false;
            if (!IsSpace() && Peek() != ']')
                return Fail("a space is missing here");
        }
        ++at;
        return true;
    }

    /// Reads `{key=value}` or `{Class key=value}`.
    bool ReadRecord(Node& record, int level)
    {
        ++at;
        SkipSpace();
        size_t start = at;
        // Takes the first word as the class and gives it back if a "=" follows: "{Lamp power=2}"
        // keeps the text "Lamp", while "{power=2}" gets an empty text and is read again from
        // "power".
        if (Peek() != '}' && !ReadName(record.text))
            return false;
        if (Peek() == '=') {
            record.text.clear();
            at = start;
        }
        if (!ReadFields(record, '}', level))
            return false;
        ++at;
        return true;
    }

    std::string_view text;
    Problems& problems;
    const NotationLimits& limits;
    size_t at = 0, lineStart = 0, nodes = 0;
    int line = 1, indent = 0; ///< `indent` is that of the current line, or -1 at the end of the file
};

} // namespace

// Returns what could be read even if there were problems, so a caller that needs the complete file
// must check them.
Node ReadNotation(std::string_view text, Problems& problems, const NotationLimits& limits)
{
    return Reader(text, problems, limits).ReadAll();
}

} // namespace engine
