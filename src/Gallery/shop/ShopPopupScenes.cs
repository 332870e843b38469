/*
 * Shows the shop's popups on their own, filled with sample values. Build shows one variant at once
 * and, where there are more, adds steps that show them through a local Show function, which holds
 * the arguments they share. The popup for missing coins also needs a logged-in player and a
 * started purchaser, since it is filled from the cashier model.
 */
using cardGames;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.ims.model;
using common.models;
using Gallery.popups;
using platform;
using rummy;

namespace Gallery.shop;

public sealed class PurchasePopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        Show(new() { CoinsValue = 2_500_000, Packs = { new(packId: 3, quantity: 5, numCardInPack: 4, maxRarity: 3, maxRarityNumCards: 1) }, MiniGameGems = { new(1, 20) } });
        stage.Step("Coins alone", () => Show(new() { CoinsValue = 20_000 }));
        stage.Step("Restored", () => Show(SampleGoods.Many(), isRecovery: true));
        stage.Step("Gems", () => Show(new() { MiniGameGems = { new(1, 120) } }));

        // The coin value goes in twice, by itself and within the goods. Taking both from one list
        // keeps them equal.
        static void Show(IMSGoodsList goods, bool isRecovery = false) =>
            PopupManager.Instance.ShowPurchasePopup(AddMode.ShowAndRemove, goods.CoinsValue, goods, isRecovery, close_delegate: null);
    }
}

public sealed class PurchaseFailedPopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        Show(PurchaseFailureReason.UserCancelled);
        // A reason that is added to the enum gets its step by itself. UserCancelled is shown at
        // the start and has a step here too.
        foreach (var reason in Enum.GetValues<PurchaseFailureReason>())
            stage.Step(Words(reason.ToString()), () => Show(reason));
        stage.Step("Third cancellation", () => Show(PurchaseFailureReason.UserCancelled, thirdAttempt: true));
        stage.Step("Third failure", () => Show(null, thirdAttempt: true));

        static void Show(PurchaseFailureReason? reason, bool thirdAttempt = false)
        {
            // This popup is shown without an AddMode, so what an earlier step left open is removed
            // by hand first.
            CardGamesPopupManager.Instance.RemovePopups();
            CardGamesPopupManager.Instance.ShowPurchaseFailedPopup(reason, thirdAttempt, close_delegate: null);
        }
    }
}

public class InsufficientFundsPopupScene : GalleryScene
{
    /// <summary>
    /// Naming a player gives the stage a server and makes StageHost call Prepare, which it skips
    /// otherwise.
    /// </summary>
    public override string Player => "newcomer";

    public override void Prepare(TestGame game)
    {
        game.LogIn();
        game.StartPurchaser();
    }

    public override void Build(Stage stage)
    {
        Show(37_520);
        stage.Step("A little is missing", () => Show(120));
        stage.Step("Millions are missing", () => Show(9_937_520));

        // Opens a new view for each amount and fills it before the popup manager gets its node.
        // The cashier model must exist by then, as the code doesn't check for null.
        void Show(long missing)
        {
            var popup = Open(stage);
            popup.CreateMessageAndButton(ModelManager.Instance.GetCashier()!, missing, cancel_selected_delegate: null);
            PopupManager.Instance.AddPopup(popup.Node, AddMode.ShowAndRemove);
        }
    }

    /// <summary>
    /// The one point where the subclass differs. What it returns must be an InsufficientFundsPopup,
    /// because Show fills it through CreateMessageAndButton.
    /// </summary>
    protected virtual InsufficientFundsPopup Open(Stage stage) => stage.Open<InsufficientFundsPopup>();
}

public sealed class AltInsufficientFundsPopupScene : InsufficientFundsPopupScene
{
    protected override InsufficientFundsPopup Open(Stage stage) => stage.Open<AltInsufficientFundsPopup>();
}

public sealed class ItemPurchaseConfirmationPopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        Show(autoAccept: false);
        stage.Step("Without the question", () => Show(autoAccept: true));

        static void Show(bool autoAccept) => CardGamesPopupManager.Instance.ShowItemConfirmationPopup(AddMode.ShowAndRemove, autoAccept, acceptAction: null, close_delegate: null);
    }
}

public sealed class SuccessfulDepositpopupScene : GalleryScene
{
    public override void Build(Stage stage) => RummyPopupManager.Instance.ShowSuccessfulDeposit(350_000);
}

public sealed class FreeCoinsPopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        // An interval of 2,537 seconds is 42 minutes and 17 seconds.
        Show(seconds: 2_537);
        stage.Step("Due", () => Show(seconds: 0));
        stage.Step("Daily bonus due", () => Show(seconds: 0, new DailyBonus { IsEntitled = true }));

        static void Show(int seconds, params Bonus[] others)
        {
            // Replaces the whole list before the popup is shown, so nothing is left of an earlier
            // step: "Daily bonus due" sets two bonuses, and "Due" after it sets one again.
            ModelManager.Instance.Bonuses = [new HourlyBonus { Interval = seconds }, .. others];
            CardGamesPopupManager.Instance.ShowFreeCoinsPopup(AddMode.ShowAndRemove, closeDelegate: null);
        }
    }
}
