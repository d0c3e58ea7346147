/// Components, records and files in memory for tests that load scenes, templates and assets.
#pragma once

#include "engine/scene/Package.h"
#include "tests/engine/base/TestLog.h"
#include "tests/engine/object/Probe.h"

namespace test {

// Provides types that scene and template files can name, and a package whose files live in memory.
// Methods of Panel and Guest append a line to the shared Notes(), so a test raises an event and
// reads the notes to learn which calls ran, in what order and with what argument. MakePackage
// moves a map from path to text into MemoryFiles, which the Package then owns and reads through
// the PackageFiles interface.
enum class Mood { Calm, Angry, Sad = 5 };

struct Picture { ///< a resource that comes from a .png file
    std::string path;
};

struct Rule {
    // Makes the type polymorphic, which the dynamic_cast from Rule to MoodRule in the template
    // tests needs.
    virtual ~Rule() = default;
    void Describe(engine::Describer&);
    int weight = 1;
};
struct MoodRule : Rule {
    void Describe(engine::Describer&);
    Mood mood = Mood::Calm;
};

struct Line {
    void Describe(engine::Describer&);
    std::string who, text;
    float seconds = 2;
};

struct Dialogue : engine::Asset {
    void Describe(engine::Describer&);
    std::vector<Line> lines;
    // Two dialogues may name each other here; a test that builds such a cycle has to cut it, or
    // neither is freed.
    std::shared_ptr<Dialogue> next;
    engine::Ref<Probe> speaker;
};

/// A component with a field of every kind.
class Panel : public engine::Component {
public:
    void Describe(engine::Describer&);

    void Show() { Notes().push_back(Name() + ".Show"); }
    // Cuts off after hundredths: 0.25 is noted as "volume 25", 1 as "volume 100".
    void SetVolume(float value) { Notes().push_back("volume " + std::to_string(int(value * 100))); }
    // Notes the number behind the mood, so Sad gives "mood 5".
    void Feel(Mood mood) { Notes().push_back("mood " + std::to_string(int(mood))); }
    void Look(std::shared_ptr<Picture> picture) { Notes().push_back("picture " + picture->path); }
    void Point(engine::Ref<Probe> probe) { Notes().push_back("point " + probe->Name()); }

    bool flag = false;
    uint8_t small = 0;
    float speed = 1;
    std::string text;
    std::optional<std::string> hint;
    Mood mood = Mood::Calm;
    engine::Vec2 spot;
    engine::Vec3 place;
    engine::Color color;
    engine::Rect frame;
    std::vector<uint8_t> bytes;
    Line line;
    std::vector<int> numbers;
    std::array<float, 2> pair{};
    engine::Ref<engine::Object> object, row;
    engine::Ref<Probe> probe;
    std::vector<engine::Ref<Probe>> probes;
    std::shared_ptr<Dialogue> dialogue;
    std::shared_ptr<Rule> rule;
    std::vector<std::shared_ptr<Rule>> rules;
    std::shared_ptr<Picture> picture;
    engine::Event<> click;
    engine::Event<float> changed;
    // The template tests expect a file that sets this field to be refused.
    int secret = 3;
};

struct Loud {
    virtual ~Loud() = default;
    void Describe(engine::Describer&);
    int volume = 1;
};
/// Its first base class isn't a component, so that a pointer to its component part has another address.
class LoudProbe : public Loud, public Probe {
public:
    void Describe(engine::Describer&);
};

/// The only class in this file that downloaded content may use.
class Guest : public engine::Component {
public:
    void Describe(engine::Describer&);
    void Wave() { Notes().push_back("wave"); }
    void Steal() { Notes().push_back("steal"); }
    engine::Event<> hello;
};

// Derives from Guest so that as=Burglar names the right kind of class and can be refused only for
// not being open.
class Burglar : public Guest {
public:
    void Describe(engine::Describer&);
};

class MemoryFiles : public engine::PackageFiles {
public:
    explicit MemoryFiles(std::map<std::string, std::string> files) : files(std::move(files)) {}
    bool Has(const std::string& path) const override { return files.contains(path); }
    // at() throws for a path that isn't in the map, so ask Has() first or take the path from
    // List().
    engine::Result<std::string> Read(const std::string& path) const override { return files.at(path); }
    std::vector<std::string> List() const override
    {
        std::vector<std::string> names;
        for (auto& [name, text] : files)
            names.push_back(name);
        return names;
    }

private:
    std::map<std::string, std::string> files;
};

inline engine::Package MakePackage(std::map<std::string, std::string> files,
                                   engine::Package::Trust trust = engine::Package::Trust::Ours)
{
    return {"test", std::make_unique<MemoryFiles>(std::move(files)), trust};
}

} // namespace test
