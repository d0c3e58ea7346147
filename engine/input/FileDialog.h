/// Opens a file dialog of the system, in which the player chooses a file or a place for a new one. The program doesn't
/// wait for it: call HasEnded in each frame. Destroying this object closes the dialog.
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
    /// Lets the player choose a file of these kinds: "*/*", "image/png,image/jpeg" or ".txt".
    static FileDialog Open(const std::string& kinds);
    /// Lets the player choose a place for a new file. Suggests this name, in the folder for documents.
    static FileDialog Save(const std::string& fileName);

    FileDialog(FileDialog&&) noexcept;
    FileDialog& operator=(FileDialog&&) noexcept;
    ~FileDialog();

    bool HasEnded();
    /// Returns the file's path, "" if the player has closed the dialog, or an error.
    const Result<std::string>& Choice() const { return choice; }

    /// Answers for the next dialogs, which are then not shown: a path, "cancel", "fail", or "nothing" for a dialog that
    /// stays open. Drive scripts add them with `choose`.
    static inline std::deque<std::string> answers;
    static inline std::string program = "/usr/bin/yad"; ///< shows the dialog

private:
    class Window;

    explicit FileDialog(const std::vector<std::string>& options);
    void Take(std::deque<std::string>& prepared);

    std::unique_ptr<Window> window; ///< while the dialog is open
    Result<std::string> choice{std::string()};
};

} // namespace engine
