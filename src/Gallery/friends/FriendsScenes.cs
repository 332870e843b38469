/*
 * Shows the popups about friends, each scene over a lobby that the shared base class opens first.
 * Scenes that need a signed-in account, gifts or invited friends arrange these in Prepare on the
 * test game, and Build relies on them. The steps act on the open popup and on the singletons
 * behind it, so some depend on what an earlier step has left.
 */
using cardGames.controllers;
using cardGames.models;
using cardGames.views.popups;
using common;
using common.models;
using LocalServer;
using rummy;

namespace Gallery.friends;

/// <summary>The popups of friends over the lobby of a newcomer.</summary>
public abstract class FriendsScene : GalleryScene
{
    public override string Player => "newcomer";

    protected static RummyPopupManager Popups => RummyPopupManager.Instance;

    public override void Build(Stage stage) => SampleLobby.OpenOnStore(stage.Root);

    protected static void Open<T>(Stage stage) where T : PopupBase
    {
        // Clears what is open first, so that the new popup doesn't wait behind it or share the
        // screen.
        Popups.RemovePopups();
        Popups.AddPopup(stage.Open<T>().Node, AddMode.ShowAndRemove);
    }
}

/// <summary>Nobody has signed in yet.</summary>
public sealed class InvitationsScene : FriendsScene
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        var popup = Popups.ShowSocialPopup(AddMode.ShowAndRemove, SocialPopup.SocialTab.Invite);
        stage.Step("Copied", popup.CopyReferralCodeToClipboard);
        stage.Step("Friend's code", () => popup.SelectSubtab(refer: false));
        stage.Step("Typed", () => popup.m_redeemInputField.Text = "friend");
        stage.Step("Wrong letter", () => popup.m_redeemInputField.Text = "frien7");
        // Gets no code of its own, so it works with what the typing steps above have left in the
        // popup.
        stage.Step("Wrong code", popup.RedeemCodeEntered);
        stage.Step("Gifts of a guest", popup.GiftClicked);
        stage.Step("Share sheet", SocialController.Instance.ShowNativeInviteWithDefaults);
        stage.Step("Without a prize", () =>
        {
            // Takes the prizes out of the shared model and then asks for the popup again, since
            // the open one was built while they were still there.
            ModelManager.Instance.Bonuses!.RemoveAll(bonus => bonus.Type is Bonus.BonusTypes.Invite or Bonus.BonusTypes.Redeem);
            Popups.ShowSocialPopup(AddMode.ShowAndRemove, SocialPopup.SocialTab.Invite);
        });
    }
}

/// <summary>Fifty friends, and the gifts that wait after the first sign-in.</summary>
public sealed class FriendListsScene : FriendsScene
{
    public override void Prepare(TestGame game)
    {
        game.SignIn("Tobias Lindqvist");
        game.Do(SocialController.Instance.RequestFacebookSocialData);
        game.Do(SocialController.Instance.StartAppRequestCheck);
        // The calls above only set requests going, so the world runs on until at least one gift is
        // in the model for Build to show.
        game.World.RunUntil(() => ModelManager.Instance.Social_model.App_Requests.Count > 0);
    }

    public override void Build(Stage stage)
    {
        base.Build(stage);
        var popup = Popups.ShowSocialPopup(AddMode.ShowAndRemove, SocialPopup.SocialTab.App_requests);
        stage.Step("Send", () =>
        {
            popup.SendClicked();
            // The friends may come later than the click, so the step lasts until their holder has
            // a child.
            stage.IsComplete = () => popup.m_app_friends_holder.Children.Count > 0;
        });
        stage.Click("SelectAll", "All");
        stage.Step("Dialog", () => popup.m_send_gifts_button.Click());
        stage.Step("Invite over the network", () =>
        {
            // Closes a dialog that the step before may have left open; if there is none, nothing
            // happens.
            stage.Host.Root.GetBelow<platform.RequestDialog>()?.Cancel();
            SocialController.Instance.InviteButtonClicked();
        });
        stage.Step("No gifts", () =>
        {
            stage.Host.Root.GetBelow<platform.RequestDialog>()?.Cancel();
            ModelManager.Instance.Social_model.RemoveAllAppRequests();
            // The list is rebuilt after the model has been emptied, so that it no longer shows the
            // removed gifts.
            popup.BuildAppRequestList();
            popup.GiftClicked();
        });
    }
}

/// <summary>
/// The bonus popups on both sides of an invitation: first for the player whose friends have joined,
/// then, by the steps, for a friend who came by a code or a link.
/// </summary>
public sealed class FriendRewardsScene : FriendsScene
{
    public override void Prepare(TestGame game)
    {
        game.LogIn();
        var invitations = game.World.Backend.Get<Invitations>();
        // The first login provides the user whose ID the two friends are tied to. The second comes
        // after they were added on the server, so that the game logs in with them already there.
        invitations.AddFriendOf(ModelManager.Instance.GetUser()!.GetID());
        invitations.AddFriendOf(ModelManager.Instance.GetUser()!.GetID());
        game.LogIn();
    }

    public override void Build(Stage stage)
    {
        base.Build(stage);
        Popups.ShowInviteBonusPopup(close_delegate: null);
        Step("Friend's code", hasExitButton: true, fromLink: false);
        Step("Invitation's link", hasExitButton: false, fromLink: true);

        void Step(string name, bool hasExitButton, bool fromLink) => stage.Step(name, () =>
        {
            // Both steps open the same kind of popup, so the one before has to go first.
            Popups.RemovePopups();
            Popups.ShowReferRedeemBonusPopup(Bonus.BonusTypes.Redeem, AddMode.ShowAndRemove, close_delegate: null, hasExitButton, fromLink);
        });
    }
}

/// <summary>Nothing in the game opens these two.</summary>
public sealed class PlayWithFriendsScene : FriendsScene
{
    public override void Build(Stage stage)
    {
        base.Build(stage);
        Open<PWF_WEB_InvitePopup>(stage);
        stage.Step("Information", () => Open<PlayWithFriendsInfoPopup>(stage));
    }
}
