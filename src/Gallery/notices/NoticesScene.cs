/*
 * Opens the notices one after another above the lobby, straight through the popup manager and with
 * fixed values, so no server state has to be arranged. The first error shows at once, and the
 * steps bring the rest.
 */
using cardGames;
using cardGames.views.popups;
using common;
using static common.models.CommonUser;

namespace Gallery.notices;

/// <summary>The popups about account, version and rating, in all their states. Those of a lost connection are in "Server line".</summary>
public sealed class NoticesScene : GalleryScene
{
    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    public override void Build(Stage stage)
    {
        stage.Open("Lobby");
        Popups.ShowGameServerGeneralErrorPopup("E3");
        stage.Step("Error without a code", () => Popups.ShowGameServerGeneralErrorPopup(""));
        // Every account status but the active one gets its own step, so a status added to the enum
        // appears here by itself.
        foreach (var status in Enum.GetValues<AccountStatus>().Except([AccountStatus.Active]))
            stage.Step(Words(status.ToString()), () => Popups.ShowBanUserPopup(AddMode.ShowAndRemove, status));
        stage.Step("New version", () => Popups.ShowNewVersionPopup(new(2_015_003, m_force_update: false), 1_000_000, null));
        stage.Step("Forced update", () => Popups.ShowNewVersionPopup(new(2_015_003, m_force_update: true), 1_000_000, null));
        stage.Step("Rating", () => AskForRating());
        stage.Step("Three kavrels", () => AskForRating().BT_RateKavrelClicked(3));
        stage.Step("Five kavrels", () => AskForRating().BT_RateKavrelClicked(5));
        stage.Step("Thanks for a rating", () =>
        {
            // The thanks are reached without a click on a kavrel, by switching the popup's two
            // parts by hand.
            var popup = AskForRating();
            popup.m_rate_question.Active = false;
            popup.m_rate_store.Active = true;
        });
        stage.Step("Log in as another player", Popups.ShowChooseUserIDPopup);
    }

    private static RateUsPopup AskForRating()
    {
        // Cleared each time, because several steps ask for the same popup.
        Popups.UserSeenRateUsPopup = false;
        Popups.ShowRateQuestionPopup(force_show: true, null);
        // Popups of earlier steps may still be below the manager, so the last one is taken as the
        // one just opened.
        return Popups.Node.AllBelow<RateUsPopup>().Last();
    }
}
