using cardGames;
using common;
using Engine;
using rummy.controllers;
using rummy.views;
using Velmora.Bits.Minigame;

namespace Client.Tests;

public sealed class HeaderTests : IDisposable
{
    private readonly LobbyRun lobby = new();

    public HeaderTests() => Header.RefreshHeaderBalance();

    public void Dispose() => lobby.Dispose();

    private HeadlessHost Host => lobby.Host;

    private LobbyHeaderView Header => lobby.Header;

    private string Bar => LobbyRun.TextsOf(Header.progressView.Node);

    /// <summary>The values that something has taken, frame by frame.</summary>
    private List<T> Watch<T>(Func<T> read, double seconds)
    {
        List<T> seen = [read()];
        for (var left = seconds; left > 0; left -= .01)
        {
            Host.Step(.01);
            if (!Equals(seen[^1], read()))
                seen.Add(read());
        }
        return seen;
    }

    [Fact]
    public void TheHeaderFollowsThePlayerOfTheLatestLogin()
    {
        Assert.Equal("Anouk | LVL <b>16</b> | 62.0% | 0 | 212,480", LobbyRun.TextsOf(Header.Node));
        var earlier = lobby.Player.GetMAvatar()!;
        var avatar = SampleLobby.AddPlayer().GetMAvatar()!;
        Header.RefreshDataFromModel();
        avatar.NickName = "Mila";
        avatar.NewItemCount = 2;
        avatar.FireOnModelChangedEvent(false);
        earlier.FireOnModelChangedEvent(false);
        Assert.Equal("Mila | LVL <b>16</b> | 62.0% | 2 | 0 | 212,480", LobbyRun.TextsOf(Header.Node));
    }

    [Theory]
    [InlineData(1_095, "1000 1009 1018 1027 1036 1045 1054 1063 1072 1081 1090 1095")]
    [InlineData(975, "1000 998 996 994 992 990 988 986 984 982 980 975")]
    public void TheBalanceCountsInTenStepsAndEndsExactly(long balance, string expected)
    {
        lobby.Player.SetCoins(1_000);
        Host.Run(.1);
        lobby.Player.SetCoins(balance);
        Host.Time.Scale = 0;
        Header.UpdateCoinsWithoutComet();
        Assert.Equal(expected, string.Join(' ', Watch(() => Header.balanceCoinTextbox.Amount, .3)));
    }

    [Theory]
    [InlineData(16, 160, 1_600, false, "16")]
    [InlineData(15, 1_200, 1_500, true, "15 16")]
    public void TheBarFillsFromBeforeTheMatchThroughALevelUp(int oldLevel, long oldXP, long oldThreshold, bool leveledUp, string levels)
    {
        var answers = StartFill(oldLevel, oldXP, oldThreshold);
        var seen = Watch(() => (Level: Header.progressView.m_level_text.Content[7..9], Header.progressView.m_fill.Amount), 2.5);
        Assert.Equal(levels, string.Join(' ', seen.Select(each => each.Level).Distinct()));
        Assert.All(seen.GroupBy(each => each.Level, each => each.Amount), amounts => Assert.Equal(amounts.Order(), amounts));
        Assert.Equal(leveledUp ? 1 : .62, seen.Max(each => each.Amount), .02);
        Assert.Equal([leveledUp], answers);
        Assert.Equal("Anouk | LVL <b>16</b> | 62.0%", Bar);
    }

    [Fact]
    public void ASkipShowsTheEndAtOnceAndAnswersOnce()
    {
        var answers = StartFill(15, 1_200, 1_500);
        Host.Run(.2);
        Header.progressView.StartProgressAnimation(ff_animation: true, answers.Add);
        Assert.Equal(["Anouk | LVL <b>16</b> | 62.0%"], Watch(() => Bar, 2));
        Assert.Equal([false], answers);
    }

    [Theory]
    [InlineData(13, null, "")]
    [InlineData(14, null, "0")]
    [InlineData(1, 7, "145")]
    public void GemsAreShownWithAPlanOrFromTheMiniGamesLevel(int level, int? plan, string expected)
    {
        lobby.Player.SetLevel(level, 100, 0, false);
        MiniGameModel.Instance.ActivePlan = plan;
        MiniGameModel.Instance.SecondaryItemCurrency.balance = 145;
        MiniGameModel.Instance.onRefreshModel!();
        Assert.Equal(expected, LobbyRun.TextsOf(Header.HeaderGems));
    }

    [Theory]
    [InlineData(100)]
    [InlineData(145)]
    public void GemsThatLandAreNotCountedAgainIfTheBoxShowsThem(int shownBefore)
    {
        var miniGame = MiniGameModel.Instance;
        miniGame.ActivePlan = miniGame.PlanId = 7;
        miniGame.SecondaryItemCurrency.balance = shownBefore;
        Header.ShowHeaderGems();
        miniGame.SecondaryItemCurrency.balance = 145;
        BalanceFlight.OfBonus.FlyGems(Header.Node, 45, done: null);
        Host.Run(1);
        Assert.Equal(shownBefore, Header.HeaderGemsText.Amount);
        Host.Run(3);
        Assert.Equal(145, Header.HeaderGemsText.Amount);
    }

    [Fact]
    public void TheSignedInNoticeComesOnceAndNeverBelowAPopup()
    {
        string Notice() => LobbyRun.TextsOf(Header.SignedInIndicator);
        void ShowPopup() => PopupManager.Instance.ShowAutoMessagePopup("Welcome", 1, AddMode.ShowAndRemove);

        StateController.Instance.SetSignedInProvider("Google");
        ShowPopup();
        Header.ShowSignedInIndicatorState();
        Assert.Equal(["", "You're signed in with Google"], Watch(Notice, 5.5));
        Host.Run(2);
        ShowPopup();
        Assert.Equal([""], Watch(Notice, 3));

        Header.ShowSignedInIndicatorState();
        Assert.Equal(["You're signed in with Google", ""], Watch(Notice, 5.5));
    }

    [Fact]
    public void CoinsFlyToTheEndOfAMatchsHeaderAndThenToTheLobbysAgain()
    {
        var popups = CardGamesPopupManager.Instance;
        var second = Host.Templates.Open<LobbyHeaderView>(lobby.Root);
        second.isEndGameHeader = true;
        Host.Step(0);
        Assert.Same(second.balanceCoinTextbox, popups.Lobby_coins_balance);
        second.Node.DestroyNow();
        Assert.Same(Header.balanceCoinTextbox, popups.Lobby_coins_balance);
        Assert.True(popups.Lobby_flight_target!.IsWithin(Header.Node));
    }

    private List<bool> StartFill(int oldLevel, long oldXP, long oldThreshold)
    {
        var before = LobbyController.Instance;
        before.OldLevel = oldLevel;
        before.OldXP = oldXP;
        before.OldThreshold = oldThreshold;
        Header.LoadProgress(new(oldXP, oldThreshold, oldLevel, 0), null);
        var answers = new List<bool>();
        Header.progressView.StartProgressAnimation(ff_animation: false, answers.Add);
        return answers;
    }
}
