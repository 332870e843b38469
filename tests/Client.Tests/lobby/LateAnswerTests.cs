using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.views.popups;
using common;
using common.controllers;
using common.ims;
using common.models;
using Gallery.quests;
using LocalServer;
using rummy.controllers;

namespace Client.Tests;

/// <summary>On a slow line the player has often opened something else when an answer comes.</summary>
public sealed class LateAnswerTests : IDisposable
{
    private const double LateBy = 6;

    private readonly TestWorld world = new();
    private readonly TestGame game;
    private int gifts;

    public LateAnswerTests()
    {
        world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
        game = world.Launch(SamplePlayer.Device).RunToLobby();
        world.Run(2);
        Popups.RemoveAllPopups();
        world.Run(1);
    }

    private static CardGamesPopupManager Popups => CardGamesPopupManager.Instance;

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("code", "command:claimBonus")]
    [InlineData("video", "web:/adverts/watched")]
    [InlineData("video that loads late", "web:/adverts/watched")]
    [InlineData("video that doesn't load", "web:/adverts/watched")]
    [InlineData("gift", "command:claimDynamicBonus")]
    [InlineData("refused gift", "command:claimDynamicBonus")]
    [InlineData("stage of a quest", "command:quests/collectStagePrizes")]
    [InlineData("refused stage", "command:quests/collectStagePrizes")]
    [InlineData("refused pack", "command:collectibles/openPack")]
    [InlineData("refused album", "command:collectibles/assignReactivatedAlbum")]
    [InlineData("broken deck", "content:Decks/missing.bundle")]
    public void OnlyWhatThePlayerHasAskedFromGivesWayToTheAnswer(string what, string slow)
    {
        foreach (var goesOn in new[] { false, true })
        {
            world.Faults.Add(Fault.Delay(slow, LateBy, times: 1));
            if (what.StartsWith("refused"))
                world.Faults.Add(Fault.Error(slow, 704, times: 1));
            Ask(what);
            var asking = Popups.GetOpenPopup;
            world.Run(1);
            PopupBase? opened = null;
            if (goesOn)
            {
                opened = Popups.ShowMavatarCreationPopup(AddMode.ShowAndRemove, close_delegate: null);
                world.Run(1);
            }
            world.RunUntil(() => Popups.GetOpenPopup is { IsClosing: false } answer && answer != asking && answer != opened, 20);
            game.Host.TakeErrors();
            Popups.HidePopup();
            world.Run(1);
            Assert.Same(opened, Popups.GetOpenPopup);
            Popups.RemoveAllPopups();
            world.Run(3);
            Assert.Null(Popups.GetOpenPopup);
        }
    }

    private void Ask(string what)
    {
        switch (what)
        {
            case "code":
                world.Backend.Get<Presents>().WaitsAtLogin = true;
                game.LogIn();
                Popups.ShowRedeemCodePopup(AddMode.ShowAndRemove, close_delegate: null);
                world.Run(1);
                var popup = (RedeemCodePopup)Popups.GetOpenPopup!;
                popup.m_code_text.Text = ((GeneralBonus)ModelManager.Instance.FindBonus(Bonus.BonusTypes.GeneralBonus, subType: 0)!).Token!;
                popup.OnRedeemClick();
                break;
            case "video":
                world.RunUntil(() => VideoAdController.Instance.VideosAreAvailable);
                Popups.ShowMessagePopup("Watch", AddMode.ShowAndRemove);
                VideoAdController.Instance.ShowRewardedVideo(Bonus.BonusTypes.RewardedVideoBonus, originIzone: null);
                world.RunUntil(() => VideoAdController.Instance.IsBusy && Popups.IsWaitingIndicationOn(), 40);
                break;
            case "video that loads late" or "video that doesn't load":
                var adverts = VideoAdController.Instance;
                adverts.isAgentInitialized = false;
                adverts.ShowRewardedVideo(Bonus.BonusTypes.RewardedVideoBonus, originIzone: null);
                ViewManager.Instance.DelayAction(2.5, () => adverts.isAgentInitialized = what.EndsWith("late"));
                break;
            case "gift" or "refused gift":
                gifts++;
                world.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => Presents.Offer(visit, new($"gift-{gifts}"), new() { Coins = 1_500 }));
                Popups.ShowMessagePopup("A gift", AddMode.ShowAndRemove);
                IMSController.Instance.ExecuteAction(new() { Id = "1", Location = "", Action = new(18, [new($"gift-{gifts}", "", "")]) });
                break;
            case "stage of a quest" or "refused stage":
                game.BeginQuest(QuestKind.Boost);
                game.FinishStages(1);
                QuestsController.Instance.OpenQuestPopup();
                world.Run(1);
                QuestsController.Instance.CollectStageFromPopup(1);
                break;
            case "refused pack":
                CardGamesCollectiblesController.Instance.SendOpenPackCommand(game.OpenAlbum().Model!.id, packId: 1, answer: null);
                break;
            case "refused album":
                CardGamesCollectiblesController.Instance.TakeUpAlbum(game.OpenAlbum().Model!.id);
                break;
            case "broken deck":
                DeckController.Instance.LoadDeck(new() { ID = "9", BundleAddress = "Decks/missing.bundle" }, deckId => DeckController.Instance.LoadDeckCompleted(deckId));
                break;
        }
    }
}
