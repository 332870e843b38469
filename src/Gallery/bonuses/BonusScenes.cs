/*
 * Shows the lobby's bonus panel and the bonus popups for a player whose daily row has been brought
 * to its fourth day. BonusScene prepares the game and opens the lobby, and the scenes call its
 * Build first, then add their steps. StepToPrize drives a daily popup from opening to prize, and
 * DailyBonusScene and its slot variant share it, differing in brand and button. Steps that open
 * something first remove the open popups, and some replace the stage's completeness check with
 * their own.
 */
using cardGames.models;
using common;
using common.ims.model;
using common.ims.views;
using common.models;
using Engine;
using LocalServer;
using rummy;
using rummy.views;
using rummy.views.popups;

namespace Gallery.bonuses;

/// <summary>The lobby of a player on the fourth day of his row.</summary>
public abstract class BonusScene : GalleryScene
{
    public override string? Player => SamplePlayer.Device;

    protected static RummyPopupManager Popups => RummyPopupManager.Instance;

    /// <summary>
    /// The login must come before the claims, which look up the logged-in user. Three claimed days,
    /// each followed by 24 hours, leave the fourth one due.
    /// </summary>
    public override void Prepare(TestGame game)
    {
        game.LoadWardrobe();
        game.LogIn();
        game.ClaimDailyBonuses(days: 3);
    }

    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        stage.IsComplete = stage.Host.Root.HasLoadedMessages;
    }

    /// <summary>A step that presses a button of a daily popup, and whose picture is taken when the popup can be closed again.</summary>
    protected static void StepToPrize(Stage stage, string name, string button, bool withVideo) => stage.Step(name, () =>
    {
        // Without the banner at this location the popup goes on without a video.
        if (!withVideo)
            common.ims.IMSController.Instance.RemoveBannerByLocations("V1");
        Popups.RemovePopups();
        // Must come before the popup opens. It moves the clock by 24 hours if the bonus was
        // already collected and by 0 if it is still open, so the step can be repeated.
        stage.Game.MakeDailyBonusDue();
        Popups.ShowDailyPopup(AddMode.ShowAndRemove, close_delegate: null);
        var popup = Popups.GetOpenPopup!;
        // The click waits a second after opening; the button is looked up only then.
        popup.Delay(1, () => popup.Node.Find(button)!.Get<Button>()!.Click());
        // A missing node counts as complete too; only one that exists and is inactive holds the
        // picture back.
        stage.IsComplete = () => popup.Node.Find(withVideo ? "Video" : "Invite") is not { Active: false };
    });
}

public sealed class BonusPanelScene : BonusScene
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        // The panel is part of the lobby that the base method has just opened, so it can't be
        // looked up earlier.
        var panel = stage.Root.GetBelow<LobbyLeftPanelView>()!;
        stage.Step("Hourly bonus", () => cardGames.controllers.BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Daily));
        stage.Step("Countdowns", panel.ClaimHourlyBonusButtonClicked);
        stage.Step("No banners", common.ims.IMSController.Instance.RemoveAllBanners);
    }
}

public class DailyBonusScene : BonusScene
{
    public override string? Brand => "kavrels";

    /// <summary>
    /// The name of the node that StepToPrize presses; a subclass with another popup overrides it.
    /// </summary>
    protected virtual string ClaimButton => "Collect";

    public override void Build(Stage stage)
    {
        base.Build(stage);
        Popups.ShowDailyPopup(AddMode.ShowAndRemove, close_delegate: null);
        StepToPrize(stage, "Prize", ClaimButton, withVideo: true);
        StepToPrize(stage, "Prize without a video", ClaimButton, withVideo: false);
        stage.Step("Five days", () =>
        {
            Popups.RemovePopups();
            var daily = (DailyBonus)ModelManager.Instance.FindBonus(Bonus.BonusTypes.Daily, subType: 0)!;
            // Drops the sixth factor: a list of six becomes five, and a second run finds five and
            // changes nothing. It is done before the popup opens, which then gets the shortened
            // row.
            if (daily.ConsecutiveDaysFactor.Count > 5)
                daily.ConsecutiveDaysFactor.RemoveAt(5);
            Popups.ShowDailyPopup(AddMode.ShowAndRemove, close_delegate: null);
        });
    }
}

/// <summary>
/// Inherits all steps; only the brand and the button to press differ.
/// </summary>
public sealed class DailySlotScene : DailyBonusScene
{
    public override string? Brand => "brisko";

    protected override string ClaimButton => "Spin";
}

/// <summary>The small popups, among them those that nothing in the game opens.</summary>
public sealed class BonusPopupsScene : BonusScene
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        var goods = new IMSGoodsList { Coins = [5_000], FakeGoods = [new("Hug", 2)] };
        Popups.ShowGeneralBonusPopup(Bonus.BonusTypes.FacebookConnect, AddMode.ShowAndRemove, close_delegate: null);
        Step("Awarded", () => Popups.ShowGeneralBonusPopup(Bonus.BonusTypes.GeneralBonus, AddMode.ShowAndRemove, null, autoClose: true, new() { GoodsList = goods }));
        Step("Code", () => Popups.ShowRedeemCodePopup(AddMode.ShowAndRemove, close_delegate: null));
        Step("Code accepted", () => Popups.ShowRummyRedeemCodeBonusPopup(Bonus.BonusTypes.GeneralBonus, AddMode.ShowAndRemove, null, new() { GoodsList = new() { Coins = [5_000] } }));
        // The popup itself needs no filling here. The inviter goes into the player's bonus model,
        // so each run of the step adds one more.
        Step("Invite bonus", () => Add<InviteBonusPopup>(_ =>
        {
            var bonus = (InviteBonus)ModelManager.Instance.FindBonus(Bonus.BonusTypes.Invite, subType: 0)!;
            bonus.Inviters.Add(new rummy.models.RummyUser());
        }));
        Step("Fake goods", () => Add<IMSUtils_FakeGoodsPopup>(popup => popup.Init(goods)));
        Step("Video", () => Add<IMSVideoPopup>(popup =>
        {
            popup.Init("a-run", iZone: null);
            // A popup that has been closed counts as complete, so its loader can't hold up the
            // picture.
            stage.IsComplete = () => !popup.IsAlive() || !popup.m_loader.Active;
        }));

        void Step(string name, Action open) => stage.Step(name, () =>
        {
            Popups.RemovePopups();
            open();
        });

        // Fills the popup between opening it and handing it to the manager, so that it is added
        // with its content in place.
        void Add<T>(Action<T> fill) where T : PopupBase
        {
            var popup = stage.Open<T>();
            fill(popup);
            Popups.AddPopup(popup.Node, AddMode.ShowAndRemove);
        }
    }
}
