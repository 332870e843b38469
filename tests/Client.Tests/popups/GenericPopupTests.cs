using cardGames;
using common;
using common.comm;
using Engine;
using Velmora.Bits.Minigame;

namespace Client.Tests;

public sealed class GenericPopupTests : IDisposable
{
    private readonly PopupRun run = new();

    private CardGamesPopupManager Stack => run.Stack;

    public void Dispose() => run.Dispose();

    private void Click(string name) => run.Host.Click(Stack.GetOpenPopup!.Node.Find(name)!);

    private void PressBack()
    {
        run.Host.PressKey(KeyCode.Escape);
        run.Settle();
    }

    [Fact]
    public void AQuestionIsAnsweredOnceAndTheBackKeyMeansYes()
    {
        var answers = "";
        void Ask() => Stack.ShowQuestionPopup(AddMode.ShowAndRemove, "Leave?", "Really?", "Stay", "Leave", () => answers += "yes ", () => answers += "no ");
        Ask();
        run.Settle();
        Click("Yes");
        Click("Yes");
        Click("No");
        run.Settle();
        Ask();
        run.Settle();
        PressBack();
        Assert.Equal(("yes yes ", 0), (answers, Stack.ActivePopupCount));
        PressBack();
        Assert.Equal("yes yes ", answers);
    }

    [Theory]
    [InlineData("Title", null, null, "OK", null, null, 665, "Regular")]
    [InlineData(null, null, "Sub", null, "Play", "Later", 665, "Quit CTA")]
    [InlineData("Title", null, null, null, null, null, 665, "")]
    public void AMessageHasTheButtonsThatItsTextsName(string? title, string? message, string? subtitle, string? regular, string? cta, string? quit, float height, string buttons)
    {
        var popup = Stack.ShowGenericPopup(AddMode.ShowAndRemove, title, message ?? "Hello", subtitle, regular, null, cta, null, quit, null);
        Assert.Equal(height, popup.Node.Height);
        Assert.Equal(title != null, popup.m_title.Node.IsActive);
        Assert.Equal(buttons, string.Join(' ', popup.m_buttons.Children.Where(button => button.IsActive).Select(button => button.Name)));
        Assert.Equal(buttons != "", popup.m_buttons.Active);
    }

    [Fact]
    public void AMessageGrowsWithItsText()
    {
        var popup = Stack.ShowGenericPopup(AddMode.ShowAndRemove, "News", string.Join('\n', Enumerable.Repeat("A line", 20)), "Today", "OK", null, null, null, null, null);
        Assert.Equal(665 + popup.m_texts.Height - 400, popup.Node.Height, .01f);
        Assert.True(popup.m_texts.Height > 600);
        Assert.Equal(popup.m_text_room.Height, popup.m_texts.Height, 30f);
    }

    [Fact]
    public void AnAutomaticMessageEndsItselfWhereverItLies()
    {
        var ends = 0;
        Stack.ShowAutoMessagePopup("Soon", 2, AddMode.ShowAndRemove, () => ends++);
        run.Host.Run(1);
        run.Add("B", AddMode.ShowAndKeep);
        run.Host.Run(.1);
        Assert.Equal((1, 2), (ends, Stack.ActivePopupCount));
        run.Host.Run(1.5);
        Assert.Equal((1, "B", 1), (ends, run.Shown, Stack.ActivePopupCount));
    }

    [Theory]
    [InlineData(Command.Reason.ConnectedFromAnotherDevice)]
    [InlineData(Command.Reason.SGD_FullMaintenance)]
    [InlineData(Command.Reason.SGD_PartialMaintenance)]
    [InlineData(Command.Reason.SessionTimeOut)]
    [InlineData(Command.Reason.SocketDisconnectedWhileSearchingGame)]
    [InlineData(Command.Reason.S2SErrorDisconnected)]
    public void EveryForcedDisconnectOffersANewLoginAlsoAfterAnotherMessage(Command.Reason reason)
    {
        Stack.ShowForceDisconnectedPopup(reason);
        run.Settle();
        Stack.ShowMessagePopup("The server can't be reached.", AddMode.ShowAndRemove);
        run.Settle();
        Stack.HidePopup();
        run.Settle();
        Click(((DisconnectPopup)Stack.GetOpenPopup!).m_button.Node.Active ? "Red" : "Green");
        Assert.True(rummy.controllers.LobbyController.Instance.IsLoggingIn);
    }

    [Fact]
    public void OneQuestionLiesOverThePopupsAndItsActionsEndIt()
    {
        run.Add("A");
        Stack.ShowQuestionOverPopups("First", "", "", "", null, null, 5);
        Stack.ShowQuestionWithGoodsOverPopups("Second", "", "", "", Stack.HideQuestionOverPopups, null, new() { CoinsValue = 5 }, 5);
        run.Host.Run(.1);
        Assert.Single(Stack.m_over_popups.AllBelow<AnswerPopup>());
        Assert.True(Stack.IsQuestionPopupOn);
        PressBack();
        Assert.Empty(Stack.m_over_popups.AllBelow<AnswerPopup>());
        Assert.Equal((false, "A"), (Stack.IsQuestionPopupOn, run.Shown));
    }

    [Fact]
    public void TheLatestWaitingSignDecidesWhenItGoes()
    {
        Stack.ShowWaitingIndication(true, 1);
        run.Host.Run(.5);
        Stack.ShowWaitingIndication(true, 1);
        run.Host.Run(.8);
        Assert.True(Stack.IsWaitingIndicationOn());
        run.Host.Run(.3);
        Assert.False(Stack.IsWaitingIndicationOn());
    }

    [Fact]
    public void TheWaitingSignStaysUntilThePopupThatFollowsTheAnswerAndFadesWhileThatDarkensTheScreen()
    {
        var sign = Stack.m_waiting_indication;
        Stack.ShowWaitingIndication(true);
        run.Host.Run(1);
        Stack.ShowWaitingIndication(false);
        run.Host.Run(.05);
        Assert.Equal((1, false), (sign.Get<Group>()!.Opacity, Stack.IsWaitingIndicationOn()));
        run.Add("A");
        run.Host.Run(.05);
        Assert.InRange(sign.Get<Group>()!.Opacity, .3f, .9f);
        run.Host.Run(.15);
        Assert.False(sign.Active);
    }

    [Fact]
    public void TheWaitingSignCoversNoNoticeWhicheverComesFirst()
    {
        Stack.ShowWaitingIndication(true);
        Stack.ShowAutoMessagePopup("Your game is still running!", 5, AddMode.ShowAndRemove, override_depth: Depths.Notice);
        AssertIsBelow();
        Stack.ShowWaitingIndication(true);
        AssertIsBelow();
        run.Host.Run(7);
        Stack.ShowWaitingIndication(true);
        Assert.Equal(Depths.Waiting, Stack.m_waiting_indication.Get<Canvas>()!.Order);

        void AssertIsBelow() => Assert.InRange(Stack.m_waiting_indication.Get<Canvas>()!.Order, Depths.Popup, Depths.Notice - 1);
    }

    [Fact]
    public void SeveralDownloadsHaveOneProgress()
    {
        var popup = Stack.ShowLoadingMultiAssetPopup("a.png", 2, null, null, null);
        popup.UpdateProgress(.4567f);
        Assert.Equal("%45.67", popup.m_progress_text.Content);
        Assert.Equal(-353.145f, popup.m_progress.X, .01f);
        popup.UpdateMultiProgress(1, .5f);
        Assert.Equal("%25.00", popup.m_progress_text.Content);
        popup.AddUrl("b.png", 1);
        Assert.Throws<ArgumentException>(() => popup.AddUrl("c.png", 0));
        run.Add("B", AddMode.DontShowIfPopupShown);
        Assert.Equal("shown LoadingAssetPopup, last, hiding, shown B, 1 left", run.Settle());
        // A part that arrives late finds nobody.
        popup.UpdateProgress(1);

        popup = Stack.ShowLoadingMultiAssetPopup("a.png", 1, null, null, null);
        popup.UpdateMultiProgress(0, .5f);
        Assert.Equal("%50.00", popup.m_progress_text.Content);
    }

    /// <param name="foundRoom">Null for tickets that the player doesn't have yet.</param>
    [Theory]
    [InlineData(null, 3)]
    [InlineData(true, 0)]
    public void ARewardAddsUpItsGoodsAndCreditsNewTickets(bool? foundRoom, long credited)
    {
        MiniGameModel.Instance.MainCurrencyMaxCapacity = 10;
        var popup = run.Host.Templates.Open<RewardPopupBase>(Stack.Node);
        popup.Init(new() { CoinsValue = 100, MiniGameTickets = { new(1, 3) { FoundRoom = foundRoom } } }, new() { CoinsValue = 50 });
        Stack.AddPopup(popup.Node, AddMode.ShowAndRemove);
        run.Settle();
        Assert.Equal(["<sprite=1>150", "3x"], popup.goodsListPanelsView!.Node.AllBelow<Text>(onlyActive: true).Select(text => text.Content));
        Click("Claim");
        Click("Claim");
        run.Settle();
        Assert.Equal((credited, 0), (MiniGameModel.Instance.MainCurrency.balance, Stack.ActivePopupCount));
    }
}
