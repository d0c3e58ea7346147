/// The system's own window in which the player chooses a file, or a place for a new one. Nobody waits for it: ask in
/// each frame whether it has ended. Dropping it closes the window.
///
///     FileDialog dialog = FileDialog::Open("image/*");
///     ... each frame ... if (dialog.HasEnded()) Use(dialog.Choice());
#pragma once

#include "engine/base/Result.h"

#include <deque>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class FileDialog {
public:
    /// For files of these kinds: "*/*", "image/png,image/jpeg", ".txt".
    static FileDialog Open(const std::string& kinds);
    static FileDialog Save(const std::string& fileName);

    FileDialog(FileDialog&&) noexcept;
    FileDialog& operator=(FileDialog&&) noexcept;
    ~FileDialog();

    bool HasEnded();
    /// The file's path, "" when the player has closed the window.
    const Result<std::string>& Choice() const { return choice; }

    /// What the next windows end with, in place of the player: a path, "cancel", "fail", or "nothing" for one that
    /// stays open. Drive scripts say `choose`.
    static inline std::deque<std::string> answers;
    static inline std::string program = "/usr/bin/yad"; ///< draws the window

private:
    class Window;

    explicit FileDialog(const std::vector<std::string>& options);
    void Take(std::deque<std::string>& prepared);

    std::unique_ptr<Window> window; ///< while it is open
    Result<std::string> choice{std::string()};
};

} // namespace engine
