using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using cardGames.views;
using common;
using common.ims;
using common.models;
using Engine;
using Gallery.contests;
using Gallery.missions;
using Gallery.rewards;
using Gallery.table;
using LocalServer;
using rummy;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Client.Tests;

/// <summary>The summaries and the level-up on the real end screen, at a table that no server plays.</summary>
public sealed class SummaryTests : IDisposable
{
    private const double LongStep = .1;

    private readonly TestWorld world = new();
    private readonly TestGame game;
    private SampleTable table = null!;

    public SummaryTests()
    {
        game = world.Join(SamplePlayer.Device);
        game.LogIn();
        game.LoadWardrobe();
    }

    private static ModularEndGameOverlay Screen => SampleEnd.Screen;

    private static bool HasControl => Screen.EndGameUserControls.Node.Active;

    private static long Balance => ModelManager.Instance.GetUser()!.GetCoins();

    private static long CoinBox => Screen.header.balanceCoinTextbox.Amount;

    public void Dispose() => world.Dispose();

    private static string Shown(Node node) => node.AllBelow<Text>(onlyActive: true).Select(text => text.Content.Replace("<size=66>", "")).Join("|");

    private static RummySitAndGoMatch MatchOf(string kind) => kind switch
    {
        "kavrels" => SampleEnd.KavrelsMatch(),
        "points" => SampleEnd.PointsMatch(),
        _ => SampleEnd.PlainMatch(),
    };

    private void SitDown(RummySitAndGoMatch match)
    {
        table = new(game.Host.Scenes.Open("Table", SceneContent.From(_ => { })).Root, match);
        table.Refresh(GameState.GameOver, RummyGameState.EndGame);
    }

    private void Run(double seconds, Func<bool>? until = null)
    {
        for (var time = 0.0; time < seconds && until?.Invoke() != true; time += LongStep)
            world.Step(LongStep);
    }

    [Theory]
    [InlineData(EndAs.Lose, true)]
    [InlineData(EndAs.Quit, false)]
    public void ExperienceFliesAndIsPointedOutTheFirstTimeIfThereIsAny(EndAs endAs, bool hasExperience)
    {
        SitDown(SampleEnd.KavrelsMatch());
        ((RummyUser)RummyModelManager.Instance.GetUser()!).SetGamesPlayed(new(ginGames: 1, 0, 0));
        new SampleEnd(endAs).Show(table.Model);
        var hasFlown = false;
        Run(30, () =>
        {
            hasFlown |= OverlaysManager.Instance.GetActiveOverlay<CometOverlay>() != null;
            return HasControl;
        });
        Assert.Equal((true, hasExperience, hasExperience), (HasControl, hasFlown, Screen.XPTooltip.Active));
    }

    [Theory]
    [InlineData("kavrels", EndAs.Win, "10K|Coins won|3x|180|Experience")]
    [InlineData("kavrels", EndAs.TieWin, "0|Coins lost|3x|180|Experience")]
    [InlineData("kavrels", EndAs.Lose, "7500|Coins lost|3x|180|Experience")]
    [InlineData("kavrels", EndAs.Quit, "Match Over|5000|Coins lost|2x|0|Experience")]
    [InlineData("points", EndAs.Win, "5000|Coins won|<color=white>1,900|For points|180|Experience")]
    [InlineData("points", EndAs.Quit, "Match Over|-1,250|For points|0|Experience")]
    [InlineData("plain", EndAs.TieWin, "5000|Coins won|180|Experience")]
    [InlineData("plain", EndAs.TieLose, "It's a Tie!|180|Experience")]
    public void WheneverItIsSkippedTheScreenEndsOnTheSameFigures(string kind, EndAs endAs, string figures)
    {
        SitDown(MatchOf(kind));
        foreach (var skipAt in (double[])[30, .2, 2.5, 6.3, 8.5, 11])
        {
            new SampleEnd(endAs) { BringsLevel = endAs != EndAs.Quit }.Show(table.Model);
            world.Step();
            var most = Math.Max(Balance, CoinBox);
            var summary = kind == "kavrels" ? Screen.KavrelsAwardingSummary.Node : Screen.AwardingSummary.Node;
            bool IsOver()
            {
                Assert.True(CoinBox <= most + (endAs == EndAs.Lose ? SampleEnd.LevelBonus : 0), $"The box shows {CoinBox} of {Balance} coins.");
                return HasControl;
            }

            Run(skipAt, IsOver);
            if (!HasControl)
                Screen.Skip();
            Run(4, IsOver);
            Assert.True(HasControl, $"Control has not returned after a skip at {skipAt} s.");
            Run(2.5);
            Assert.Equal((skipAt, figures, Balance), (skipAt, Shown(summary), CoinBox));
            Assert.Equal($"LVL <b>{ModelManager.Instance.GetUser()!.GetLevel()}</b>", Screen.ProgressView.m_level_text.Content);
            Assert.False(Screen.KavrelsSummary.Node.Active || Screen.C4PSummary.Node.Active || Screen.LevelUpSubPopup.Node.Active);
        }
    }

    [Theory]
    [InlineData(EndAs.Lose, 10_000, "Maximum reached\nYou had 1,900")]
    [InlineData(EndAs.Lose, 1_900, "Maximum reached")]
    [InlineData(EndAs.Win, 10_000, "Maximum reached")]
    public void WhoLosesAllThatHeHadReadsHowMuchThatWas(EndAs endAs, int cap, string text)
    {
        var match = SampleEnd.PointsMatch();
        match.Coins4PointsCap = cap;
        SitDown(match);
        new SampleEnd(endAs) { IsCapped = true }.Show(table.Model);
        Assert.Equal(text, Screen.C4PSummary.maximumReachedText.Content);
    }

    [Fact]
    public void ASkipWhileTheExperienceFillsEndsThat()
    {
        SitDown(SampleEnd.PlainMatch());
        new SampleEnd(EndAs.Win) { BringsLevel = true }.Show(table.Model);
        world.Step();
        var text = Screen.ProgressView.m_progress_text;
        var before = text.Content;
        Run(10, () => text.Content != before);
        Assert.NotEqual(before, text.Content);
        Screen.Skip();
        var end = text.Content;
        Run(3, () => text.Content != end);
        Assert.Equal(end, text.Content);
    }

    [Theory]
    [InlineData("kavrels")]
    [InlineData("plain")]
    public void NothingFliesFromASummaryThatIsSkippedBeforeThat(string kind)
    {
        SitDown(MatchOf(kind));
        new SampleEnd(EndAs.Win).Show(table.Model);
        var summary = kind == "kavrels" ? Screen.KavrelsAwardingSummary.Node : Screen.AwardingSummary.Node;
        Run(30, () => summary.Active);
        Screen.Skip();
        Run(4, () => OverlaysManager.Instance.GetActiveOverlay<CometOverlay>() != null);
        Assert.Null(OverlaysManager.Instance.GetActiveOverlay<CometOverlay>());
    }

    /// <summary>Coins for points bring a second stream, which lands together with the first.</summary>
    [Theory]
    [InlineData("plain")]
    [InlineData("points")]
    public void EachLandingOfCoinsIsHeardOnce(string kind)
    {
        SitDown(MatchOf(kind));
        new SampleEnd(EndAs.Win).Show(table.Model);
        var landings = new HashSet<PlayingSound>();
        for (var seconds = 0.0; seconds < 30 && !HasControl; seconds += TestWorld.Frame)
        {
            world.Step();
            landings.UnionWith(game.Host.Sound.Sounds.Where(sound => sound.Clip.Name == "cues/coin-lands"));
        }
        Assert.Equal(5, landings.Count);
    }

    /// <param name="sound">The last that is heard before the skip.</param>
    [Theory]
    [InlineData("kavrels", "bar-fills")]
    [InlineData("points", "coins-for-points")]
    [InlineData("plain", "comets-fly")]
    [InlineData("plain", "level-up")]
    public void ASkipEndsWhatFliesAndIsHeard(string kind, string sound)
    {
        SitDown(MatchOf(kind));
        new SampleEnd(EndAs.Win) { BringsLevel = true }.Show(table.Model);
        Run(30, () => Heard().Contains(sound));
        Assert.Contains(sound, Heard());

        game.Press("Skip");
        Assert.Null(OverlaysManager.Instance.GetActiveOverlay<CometOverlay>());
        Run(.2);
        Assert.Equal(["button"], Heard());

        string[] Heard() => [.. game.Host.Sound.Sounds.Where(playing => playing.Group != SoundGroup.Music).Select(playing => Path.GetFileName(playing.Clip.Name))];
    }

    [Theory]
    [InlineData("kavrels", EndAs.Lose)]
    [InlineData("kavrels", EndAs.Quit)]
    [InlineData("points", EndAs.Lose)]
    public void WhatAMatchHasCostLeavesTheBoxWithItsSummary(string kind, EndAs endAs)
    {
        const int Prize = 25_000;
        SitDown(MatchOf(kind));
        var before = Balance;
        new SampleEnd(endAs) { QuestPrize = Prize }.Show(table.Model);
        world.Step();
        Assert.Equal(before, CoinBox);
        Run(30, () => CoinBox != before);
        Assert.Equal((Balance - Prize, false), (CoinBox, HasControl));
    }

    /// <summary>The phases that take time are 0 (the outcome), 1 and 2 (the summaries), 4 (the level-up), 7 (the contest) and 10 (the timed event).</summary>
    [Theory]
    [InlineData("kavrels", EndAs.Win, "0 1 2 4 7 10", false)]
    [InlineData("kavrels", EndAs.Lose, "1 2", true)]
    [InlineData("points", EndAs.Lose, "0 1 2 4", false)]
    [InlineData("points", EndAs.OpponentQuit, "1 2", false)]
    [InlineData("plain", EndAs.Quit, "0 2", true)]
    public void ASkipInAnyPhaseReturnsControlOnceWithTheBalanceAndAfterThePopups(string kind, EndAs endAs, string phases, bool hasQuest)
    {
        const int UnlockPhase = 6;
        const int LastPhase = 11;
        SitDown(MatchOf(kind));
        if (hasQuest)
            QuestsController.Instance.CountMatchFor(new() { QuestId = 1, State = QuestState.Active });
        var player = ModelManager.Instance.GetUser()!;
        var level = player.GetLevel();
        var begun = new List<int>();
        game.Host.Log.Written += line => begun.AddRange(Regex.Matches(line.Text, @"attempting to \w+ phase(\d+)").Select(match => int.Parse(match.Groups[1].Value)));
        foreach (var phase in phases.Split(' ').Select(int.Parse))
        {
            foreach (var hasPopup in (bool[])(phase < UnlockPhase ? [false, true] : [false]))
            {
                begun.Clear();
                // Rising levels would open tables, whose popup holds the phases too.
                player.SetLevel(level, 1200, 0, updateView: false);
                new SampleEnd(endAs) { BringsLevel = endAs != EndAs.Quit, Contest = SampleContests.Live().At(14) }.Show(table.Model);
                Run(30, until: () => begun.Contains(phase));
                Assert.Equal((phase, true), (begun[^1], Screen.m_skipButton.Reacts));
                if (hasPopup)
                    PopupManager.Instance.ShowMessagePopup("New tables", AddMode.ShowAndRemove);

                Screen.Skip();
                Run(3.5);
                Assert.Equal((phase, !hasPopup, Balance), (phase, HasControl, CoinBox));
                if (hasPopup)
                {
                    PopupManager.Instance.HidePopup();
                    Run(1);
                }
                Assert.Equal((phase, 1, Balance, false), (phase, begun.Count(each => each == LastPhase), CoinBox, Screen.m_skipButton.Reacts));
            }
        }
    }

    [Fact]
    public void TapsAtAnyTimeCloseEachStepOfTheExplanationOnce()
    {
        SitDown(SampleEnd.KavrelsMatch());
        ServerPlayerStateController.Instance.Set("Was_Kavrels_FTUE_Shown", 0);
        new SampleEnd(EndAs.Win).Show(table.Model);
        var explanation = OverlaysManager.Instance.GetActiveOverlay<KavrelsEndGameFTUE>()!;
        var opened = new HashSet<string>();
        Run(30, until: () =>
        {
            if (!explanation.IsAlive())
                return true;
            opened.UnionWith(explanation.steps.Where(step => step.Active).Select(step => step.Name));
            game.Host.Click(new Vector2(200, 500));
            explanation.CloseToolTip();
            return false;
        });
        Assert.Equal(["Score", "Bar", "Payout"], opened);
        Assert.Equal((true, false, "38"), (HasControl, explanation.IsAlive(), Screen.KavrelsSummary.kavrelsProgressBar.pointsCounter.text.Content));

        new SampleEnd(EndAs.Win).Show(table.Model);
        Assert.Null(OverlaysManager.Instance.GetActiveOverlay<KavrelsEndGameFTUE>());
    }

    [Fact]
    public void AnOfferedVideoWaitsForThePlayerAndTwoRefusalsAdvanceOnce()
    {
        SitDown(SampleEnd.PlainMatch());
        ModelManager.Instance.Bonuses = [new RewardedVideoBonus(Bonus.BonusTypes.RewardedVideoLevelUp) { IsEntitled = true }];
        IMSController.Instance.BannersByLocations["V3"] = [];
        new SampleEnd(EndAs.Win) { BringsLevel = true }.Show(table.Model);
        Run(15);
        Assert.Equal((true, false), (Screen.LevelUpSubPopup.m_videoGroup.IsActive, HasControl));

        // A popup holds the sequence at the unlocked content, which a second advance would pass.
        PopupManager.Instance.ShowMessagePopup("New tables", AddMode.ShowAndRemove);
        Screen.LevelUpSubPopup.Button_CloseLevelUp();
        Screen.LevelUpSubPopup.Button_CloseLevelUp();
        Run(1);
        Assert.False(HasControl);
        PopupManager.Instance.HidePopup();
        Run(1);
        Assert.Equal((true, Balance), (HasControl, CoinBox));
    }

    [Fact]
    public void ALevelMarksItsClothesAsNewForAPlayerWhoHasNeverOpenedTheCreator()
    {
        var user = ModelManager.Instance.GetUser()!;
        user.SetLevel(3, 1200, 0, updateView: false);
        SitDown(SampleEnd.PlainMatch());
        new SampleEnd(EndAs.Win) { BringsLevel = true }.Show(table.Model);
        var avatar = user.GetMAvatar()!;
        var opened = ModelManager.Instance.AvatarData.AllAvatarData.Values.Count(item => item.MinLevel == 4 && item.Gender == avatar.Gender);
        Assert.NotEqual(0, opened);
        Assert.Equal(opened, avatar.NewItemCount);
    }

    [Fact]
    public void TheItemsOfAMatchAreSummedUpAndTheBestPacksShown()
    {
        SitDown(SampleEnd.PlainMatch());
        CardGamesCollectiblesController.Instance.m_startGameDatas = [new(1, 1, 1, 1, false, 0), new(1, 4, 2, 2, false, 1), new(1, 2, 3, 3, false, 0)];
        var quest = new Quest { QuestId = 1, Stages = [new()] };
        ModelManager.Instance.SetQuests(new([quest]));
        QuestsController.Instance.CountMatchFor(quest);
        QuestsController.Instance.SetPromisedAwards([new(1, 1, 0, BagsCount: 2, 5, Momentum: 1), new(1, 2, 1, BagsCount: 1, 5, Momentum: 2.5f)]);
        new SampleEnd(EndAs.Win).Show(table.Model);
        var items = Screen.AwardingSummary.itemRewards;
        Run(6, until: () => items.questBoostSummaryView.quantity_text.Content == "6x");
        Assert.Equal(["album-pack-5", "album-pack-2"], items.collectibleCardViews.Select(view => view.m_pack.Art));
        Assert.Equal("+1|3|Packs|6x|Quest", Shown(items.Node));

        Run(10, until: () => HasControl);
        Screen.EndGameUserControls.DisableRematchButtonOnVerdict(accept: true);
        Assert.False(items.collectibleSection.Get<Button>()!.Reacts);
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1024, 768)]
    [InlineData(2560, 1080)]
    public void ThePanelsOfTheFeaturesCoverNeitherPlayersNorResultNorTheWayOn(int width, int height)
    {
        game.Host.SetSize(width, height);
        game.CountEveryTable();
        SitDown(SampleEnd.PlainMatch());
        game.GiveSample("");
        var strip = TableBannerView.Instance!;
        strip.Init(isFromLoseFocus: false);
        var contests = ContestPanelController.Instance!;
        var contest = SampleContests.Live();
        contests.OnGameStarted(contest.At(rank: 12), animateRanking: false, SubVariant.Regular);
        new SampleEnd(EndAs.Win) { Contest = contest.At(rank: 7) }.Show(table.Model);

        var panel = contests.Contest_panel_view;
        var mission = strip.dailyMissionInGameView.Node.Find("MissionPanel")!;
        Node[] panels = [panel.Node, panel.m_contest_panel_tooltip_points_view.m_bubble, mission, Screen.m_endGameBannerView.Node];
        Node[] shown = [Screen.playerAvatar.Node, Screen.opponentAvatar.Node];
        shown = [.. shown.SelectMany(player => new[] { "Face", "PlayerName", "PlayerPoints" }.Select(part => player.Find(part)!)),
            Screen.m_score.Node, Screen.AwardingSummary.Node, Screen.EndGameUserControls.Node];
        var wasOpen = false;
        for (var time = 0; time < 30; time++)
        {
            Run(1);
            wasOpen |= panel.IsOpen && panels[1].IsActive;
            foreach (var cover in panels.Where(cover => cover.IsActive))
                Assert.DoesNotContain(shown, node => node.IsActive && node.CanvasBounds.IntersectsWith(cover.CanvasBounds));
        }
        Assert.True(wasOpen && HasControl);
        Assert.Equal(mission.CanvasBounds.Right, Screen.m_endGameBannerView.Node.CanvasBounds.Right, .5f);
        Assert.Equal(mission.Width, Screen.m_endGameBannerView.Node.Width);
    }

    [Theory]
    [InlineData("kavrels", EndAs.Win, true, "<material=Fira_Bold_Gold> <color=white>10,000|Coins won|3x|180|Experience")]
    [InlineData("kavrels", EndAs.Quit, false, "5,000|Coins lost|2x|0|Experience")]
    [InlineData("points", EndAs.Lose, false, "Good game|-1,900|For points|180|Experience")]
    [InlineData("plain", EndAs.TieWin, false, "Good game|180|Experience")]
    public void ThePlainVariantsCanTakeThePlaceOfTheSharedViews(string kind, EndAs endAs, bool skips, string figures)
    {
        static KeyValuePair<string, Func<Stream>> WithPlainView(string name)
        {
            var file = $"templates/rewards/pieces/{name}.xml";
            var template = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", file)).Replace($"view=\"{name}", $"view=\"Rummy{name}");
            return new(file, () => new MemoryStream(Encoding.UTF8.GetBytes(template)));
        }

        using var variants = game.Host.Templates.Add("variants", [WithPlainView("AwardingSummary"), WithPlainView("KavrelsAwardingSummary"), WithPlainView("LevelUp")]);
        SitDown(MatchOf(kind));
        new SampleEnd(endAs) { BringsLevel = endAs != EndAs.Quit }.Show(table.Model);
        Run(.5);
        if (skips)
            Screen.Skip();
        Run(30, until: () => HasControl);
        Run(1);
        Assert.Equal((figures, Balance), (Shown(kind == "kavrels" ? Screen.KavrelsAwardingSummary.Node : Screen.AwardingSummary.Node), CoinBox));
        Assert.NotNull(game.Host.FindButton("Lobby"));
    }

    [Fact]
    public void TheRewardOverlaysHandOverOnceAndLeave()
    {
        var overlays = RummyOverlaysManager.Instance;
        var boosts = 0;
        overlays.ShowQuestAwardOverlay(new(1, 1, 0, BagsCount: 2, 5, Momentum: 1.5f), _ => boosts++, close_delegate: null);
        Run(3);
        Assert.Equal((1, false), (boosts, overlays.IsOverlayShown));

        var closed = 0;
        var before = Balance;
        overlays.ShowTopicalAwardOverlay(new() { CoinsValue = 500 }, () => closed++);
        var prize = overlays.GetActiveOverlay<TopicalRewardOverlay>()!;
        prize.CollectButton();
        // The coins fly above it.
        Assert.Equal((false, true), (prize.collect.Active, prize.Depth < Depths.OverlayOverPopups));
        prize.CollectButton();
        Run(4);
        // The player has the prize since the answer to his claim.
        Assert.Equal((1, before, false), (closed, Balance, overlays.IsOverlayShown));
    }

    [Theory]
    [InlineData(57.3, 20, "57%")]
    [InlineData(57.3, 21, "57.3%")]
    [InlineData(99.6, 20, "99.9%")]
    public void TheEndScreensOwnBarIsNeverComplete(double percent, int level, string text) => Assert.Equal(text, EndGameProgressView.FormatProgress(percent, level));
}
