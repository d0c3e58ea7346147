#include "game/menus/notices/RatePopup.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/Describe.h"
#include "game/data/StoredValue.h"
#include "game/ui/dialogs/UiUtil.h"

namespace rvx {

using namespace engine;

DESCRIBE(RatePopup)
{
    BASES(Popup)
    FIELDS(status, btnYes, btnNo)
    CALLABLE(RandomShow, showUnlike)
}

static constexpr StoredValue<bool> hasRated{"Rated", false};

void RatePopup::OnStarted()
{
    Popup::OnStarted();
    ShowLikeQuestion();
}

void RatePopup::RandomShow()
{
    LogInfo("The player has rated the game: {}", hasRated ? "yes" : "no");
    if (hasRated || SharedRandom().Index(3) != 0)
        return;
    ShowLikeQuestion();
    showPopup();
}

void RatePopup::Ask(std::string_view question, std::string_view yes, void (RatePopup::*onYes)(), std::string_view no,
                    void (RatePopup::*onNo)())
{
    status->SetText(question);
    auto offer = [this](Button& button, std::string_view text, void (RatePopup::*answer)()) {
        button.GetObject().GetInChildren<Label>(true)->SetText(text);
        button.click.RemoveAll();
        button.click.Add(this, [this, answer] { (this->*answer)(); });
    };
    offer(*btnYes, yes, onYes);
    offer(*btnNo, no, onNo);
}

void RatePopup::ShowLikeQuestion()
{
    Ask("Bạn yêu quí có thích trò chơi này hay cần thêm bài hát không?", "Có chứ <3", &RatePopup::ShowLike, "Ghét vãi",
        &RatePopup::NotRate);
}

void RatePopup::ShowLike()
{
    Ask("Hãy bình luận trên trang ứng dụng giúp mình nhé?", "Ngay và luôn", &RatePopup::RateNow, "Biến !!!",
        &RatePopup::RemindLater);
    ReShow();
}

void RatePopup::showUnlike()
{
    Ask("Méo thích thì thôi :))", "Ok, sure", &RatePopup::RateNow, "No, thanks", &RatePopup::RemindLater);
    ReShow();
}

void RatePopup::RateNow()
{
    hidePopup();
    UiUtil::OpenStore();
    hasRated = true;
}

} // namespace rvx
