using System.Numerics;
using cardGames;
using cardGames.models;
using cardGames.views;
using common;
using Engine;
using LocalServer;
using rummy.controllers;
using rummy.models;
using rummy.views;
using rummy.views.popups;

namespace Client.Tests;

public sealed class LessonPlayTests : LessonRun
{
    // The last value lists the hints in the order in which they are shown; -7 is the separate sort hint.
    [Theory]
    [InlineData("gin", LessonWay.Drags, "0 1 2 3 4 5 6")]
    [InlineData("gin", LessonWay.Taps, "0 1 2 3 4 5 6")]
    [InlineData("gin", LessonWay.Astray, "0 1 2 3 1 4 5 6")]
    [InlineData("contract hunt", LessonWay.Taps, "0 1 2 3 4")]
    [InlineData("contract hunt", LessonWay.Astray, "0 1 2 3 4")]
    [InlineData("contract meld", LessonWay.Drags, "0 1 2 3 4 5 1 6")]
    [InlineData("contract lay-off", LessonWay.Taps, "0 1 2 3 4 5 6")]
    [InlineData("contract lay-off", LessonWay.Astray, "0 1 -7 2 3 4 5 6")]
    [InlineData("contract jokers", LessonWay.Drags, "0 1 2 3 4 5 6")]
    [InlineData("contract jokers", LessonWay.Astray, "0 1 -7 2 3 4 5 6")]
    [InlineData("tile hunt", LessonWay.Taps, "0 1 2 3 4 5")]
    [InlineData("tile hunt", LessonWay.Astray, "0 1 2 3 4 5")]
    [InlineData("tile meld", LessonWay.Drags, "0 1 2 3 4 5 6")]
    [InlineData("tile meld", LessonWay.Astray, "0 1 2 3 4 5 1 6")]
    [InlineData("tile lay-off", LessonWay.Taps, "0 1 2 3 4 5 6")]
    [InlineData("tile long lay-off", LessonWay.Taps, "0 1 2 3 4 5 6 7 8 9")]
    [InlineData("tile jokers", LessonWay.Taps, "0 1 2 3 4 5 6 7")]
    public void EveryLessonIsPlayedToItsEnd(string name, LessonWay way, string hints)
    {
        Begin(name);
        var lesson = Lesson;
        List<int> shown = [];
        lesson.OnTutorialTableStateEnter += _ => shown.Add(lesson.currentStep!.stepId);
        var robot = TableRobot.Add<LessonRobot>();
        robot.Way = way;
        robot.ThinkingTime = .05;
        var start = Host.Time.Game;
        World.RunUntil(() =>
        {
            // The gate would ignore it, though it is the brightest thing on the screen.
            var isEarly = lesson.PlayableStep is { tutorialPhase: not TutorialTable.TableStates.PassKnock };
            Assert.False(isEarly && name != "gin" && lesson.TutorialOverlay.GetGoOutButton?.GetBelow<Button>(onlyActive: true) is { CanBeUsed: true },
                $"The round can be ended at {lesson.currentStep} with the hand {Hand}.");
            return lesson.IsOver || Host.Time.Game > start + 60;
        }, gameSeconds: 61);

        Assert.True(lesson.IsOver, $"The lesson stands at {lesson.currentStep} with the hand {Hand}.");
        Assert.Equal(hints, string.Join(' ', shown));
        if (name is "contract lay-off" or "tile lay-off")
        {
            Assert.Contains("6D7D8D9D0D", OnServer.Melds.Select(meld => meld.Cards));
            AssertCanPlayOn();
        }
        else
        {
            World.RunUntil(() => OnServer.State == MatchState.BetweenRounds);
            Assert.True(OnServer is { Score: > 0, OpponentScore: 0 });
        }
        Assert.False(OnServer.HasLeftLesson);
    }

    [Theory]
    [InlineData("gin")]
    [InlineData("contract meld")]
    [InlineData("tile meld")]
    public void RandomGesturesMakeNoMoveButTheLessons(string name)
    {
        Begin(name);
        var script = Lesson.TutorialTable;
        var monkey = LessonMonkey.Add();
        World.Run(25);
        monkey.Stop();
        TableRobot.Add<LessonRobot>().ThinkingTime = .05;
        World.RunUntil(() => !Controller.IsInTutorial, gameSeconds: 60);
        Assert.Equal((script.NumOfSteps, false), (script.NextStep, OnServer.HasLeftLesson));
    }

    [Fact]
    public void ASlowMachineCostsNobodyHisLesson()
    {
        Begin("gin");
        World.Skip(TimeSpan.FromSeconds(5));
        PlayUpTo(1);
        World.Skip(TimeSpan.FromSeconds(5));
        PlayUpTo(2);
    }

    [Fact]
    public void OnlyTheNamedCardIsThrownAndKeysReachNothingBelow()
    {
        Begin("gin");
        PlayUpTo(2);
        var hand = Hand;
        var other = View.PointOf(new Card("0C"));
        var king = View.PointOf(new Card("KS"));
        Host.Drag(other, View.PilePoint);
        Host.Click(other);
        Host.Click(other);
        // Two quick presses on different cards are no double tap, though both land on the overlay.
        Host.Click(king);
        World.Run(1);
        Assert.Equal(hand, Hand);
        AssertTabStaysInOverlay();

        Host.Click(king);
        Host.Click(king);
        World.RunUntil(() => OnServer.Pile == "KS", gameSeconds: 1);
        PlayUpTo(6);
        Assert.Equal((false, true), (Host.CanClick(Lesson.TutorialOverlay.skipTutorialButton), Host.CanClick(Lesson.TutorialOverlay.muteBTN.Node.Parent!)));
        World.Run(.3);
        var steps = World.Backend.Get<Funnel>().Steps.Select(step => step.Number).Where(number => number > 1000);
        Assert.Equal("1102 1103 1200 1201 1202 1203 1204 1205 1206", string.Join(' ', steps));
    }

    /// <summary>The light shows more than the tile, and the pointing hand lies beside it.</summary>
    [Theory]
    [InlineData("tile hunt", .95f)]
    [InlineData("tile meld", .02f)]
    public void TheWholePlaceOfPileAndStockTakesAPress(string name, float height)
    {
        Begin(name);
        PlayUpTo(0);
        World.Run(.5);
        var areas = (TessoraPointingAreaView)((TableAnimationsViewRummy51)View).pointingAreaView;
        var place = name == "tile hunt" ? areas.discardBoxPosition : areas.deckArea;
        var beside = place.PointAt(.5f, height);
        Assert.DoesNotContain(Host.Input.Find(beside), hit => hit.GetAbove<TileView>() != null);

        Host.Click(beside);
        World.RunUntil(() => Lesson.currentStep?.stepId == 1, gameSeconds: 3);
        Assert.Equal(14, OnServer.Hand.Length / 2);
    }

    [Theory]
    [InlineData("gin", 1, true)]
    [InlineData("gin", 6, false)]
    [InlineData("contract hunt", 1, false)]
    [InlineData("contract hunt", 4, true)]
    [InlineData("tile hunt", 1, true)]
    [InlineData("tile hunt", 1, false)]
    [InlineData("tile hunt", 5, true)]
    public void AButtonIsPressedByItsLightAndByThePointingHandToo(string name, int index, bool isAtHand)
    {
        Begin(name);
        PlayUpTo(index);
        World.Run(.5);
        var lesson = Lesson;
        var step = lesson.PlayableStep;
        var light = lesson.TutorialOverlay.maskObject.Holes.First!.Value;
        var hand = lesson.TutorialOverlay.Node.GetBelow<LessonPointer>(onlyActive: true)!.finger.GetBelow<Picture>()!.Node;

        Host.Click(isAtHand ? new Vector2(hand.Middle.X, light.Bottom + 8) : new Vector2(light.Left + 8, light.MidY));

        World.RunUntil(() => lesson.IsOver || lesson.currentStep != step, gameSeconds: 3);
    }

    [Theory]
    [InlineData("contract lay-off", "7C")]
    [InlineData("tile lay-off", "AS")]
    public void TheFirstStepThrowsNothingInTheOpponentsTurn(string name, string card)
    {
        Begin(name);
        // The opponent's first move is on its way for so long.
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 20));
        World.RunUntil(() => Table.IsOpponentTurn && OnServer.IsPlayersTurn && Lesson.currentStep != null);
        World.Run(.5);
        var hand = Hand;
        Host.Drag(View.PointOf(new Card(card)), View.PilePoint, steps: 30);
        World.Run(.5);
        Assert.Equal((hand, false), (Hand, OnServer.HasLeftLesson));
    }

    [Theory]
    [InlineData("gin", 1, "skip")]
    [InlineData("gin", 3, "cut in a drag")]
    [InlineData("gin", 4, "minimise")]
    [InlineData("contract meld", 1, "cut")]
    [InlineData("contract meld", 3, "skip")]
    [InlineData("contract hunt", 0, "skip in the delay")]
    [InlineData("contract hunt", 2, "time out")]
    [InlineData("tile meld", 1, "skip")]
    [InlineData("tile meld", 5, "cut in a drag")]
    [InlineData("tile jokers", 3, "cut")]
    public void HoweverALessonEndsTheMatchGoesOn(string name, int step, string end)
    {
        Begin(name);
        PlayUpTo(step);
        var overlay = Lesson.TutorialOverlay;
        if (end == "skip in the delay")
        {
            Host.Click(View.PilePoint);
        }
        else if (end == "cut in a drag")
        {
            Host.Press(View.PileView.GetTopCard()!.Node.Middle);
            Host.MoveTo(Host.Root.Middle + new Vector2(0, 150));
            Assert.NotNull(View.draggedCard);
        }

        if (end.StartsWith("skip"))
            Game.Press("Skip");
        else if (end.StartsWith("cut"))
            LiveMatch.Cut();
        else if (end == "minimise")
            Minimise();
        else
            RunOutOfTime();
        World.RunUntil(() => !overlay.IsAlive());
        Host.Release(Host.Root.Middle);
        World.Run(2);
        AssertCanPlayOn();
        var skips = World.Backend.Get<Funnel>().Steps.Select(each => each.Number).Where(number => number > 1_000_000 && number % 1000 < 200);
        Assert.Equal(end.StartsWith("skip") ? [1_000_100 + 1000 * SampleLesson.Named(name).Number + step] : [], skips);
    }

    [Fact]
    public void CutOutsAndHandFollowTheTableWhenTheWindowChanges()
    {
        Begin("gin", new HeadlessHost(1600, 1200));
        PlayUpTo(0);
        var overlay = Lesson.TutorialOverlay;
        var pointer = overlay.hints.GetBelow<LessonPointer>(onlyActive: true)!;
        Assert.Equal("Tablet", overlay.hints.Children[0].Find("Bubble")!.Get<Animator>()!.State);
        foreach (var (width, height) in new[] { (1600, 1200), (2400, 1000) })
        {
            Host.SetSize(width, height);
            World.Run(.1);
            var hole = overlay.maskObject.Holes.First!.Value;
            Assert.True(hole.Contains(View.PileView.PileArea.CanvasBounds) && !hole.Contains(View.DeckPoint.X, View.DeckPoint.Y));
            Assert.True(Vector2.Distance(pointer.Start!.Value, View.PilePoint) < 1);
        }
    }

    [Fact]
    public void TheTileTablesMenuAndRulesComeBackAfterTheLesson()
    {
        Begin("tile meld");
        PlayUpTo(0);
        var header = TableView.Instance!.HeaderView;
        Assert.Equal((false, false), (header.menuView.m_menu_button.Reacts, header.howToPlayButton.Node.Active));
        AssertTabStaysInOverlay();
        Game.Press("Skip");
        World.Step();
        Assert.True(header.menuView.m_menu_button.CanBeUsed && Host.CanClick(header.howToPlayButton.Node));
    }

    [Theory]
    [InlineData("gin")]
    [InlineData("contract meld")]
    public void WhoSkipsALessonCanReadTheRules(string lesson)
    {
        Begin(lesson);
        PlayUpTo(0);
        Game.Press("Skip");
        World.Step();

        Host.Click(TableView.Instance!.HeaderView.howToPlayButton.Node);
        Assert.IsType<HowToPlayPopup>(PopupManager.Instance.GetOpenPopup);
    }

    [Theory]
    [InlineData("gin", 5)]
    [InlineData("contract hunt", 3)]
    public void TheLightStaysOnTheHandWhileACardFliesThere(string lesson, int draw)
    {
        Begin(lesson);
        PlayUpTo(draw);
        World.Run(.5);
        var shade = Lesson.TutorialOverlay.maskObject;
        var light = shade.Holes.Second!.Value;
        Host.Click(View.DeckPoint);
        for (var steps = 0; steps < 40; steps++)
        {
            World.Step();
            Assert.InRange(shade.Holes.Second!.Value.Top, light.Top - 40, light.Top + 40);
        }
    }

    /// <summary>That hint shades the table.</summary>
    [Theory]
    [InlineData("contract meld")]
    [InlineData("tile meld")]
    public void TheHintAfterAMeldWaitsUntilItLies(string lesson)
    {
        Begin(lesson);
        PlayUpTo(3);
        List<Vector2> atHint = [];
        Lesson.OnTutorialTableStateEnter += _ => atHint = PlacesInMelds();
        PlayUpTo(4);
        World.Run(1);
        Assert.Equal(3, atHint.Count);
        Assert.All(PlacesInMelds().Zip(atHint), place => Assert.InRange(Vector2.Distance(place.First, place.Second), 0, 2));

        static List<Vector2> PlacesInMelds() =>
            [.. ((TableAnimationsViewRummy51)View).TableMelds.entireMeldView.Node.AllBelow<GamePieceView>().Select(piece => piece.Node.Middle)];
    }

    [Theory]
    [InlineData("tile lay-off")]
    [InlineData("tile jokers")]
    public void MeldsThatTheLessonSpeaksOfLieInTheLight(string lesson)
    {
        Begin(lesson);
        PlayUpTo(1);
        World.Run(.5);
        var shade = Lesson.TutorialOverlay.maskObject;
        var tiles = ((TableAnimationsViewRummy51)View).TableMelds.entireMeldView.Node.AllBelow<TileView>().ToList();
        Assert.NotEmpty(tiles);
        Assert.All(tiles, tile => Assert.True(shade.Holes.Second!.Value.Contains(tile.Node.CanvasBounds)));
    }

    /// <summary>The hint is shown only once, and a lesson would cover it.</summary>
    [Fact]
    public void TheHintAboutDecksWaitsUntilTheLessonIsOver()
    {
        const string Flag = "IN_GAME_DECKS_BUTTON_SHOWN";
        Begin("gin");
        var decks = Host.Root.GetBelow<InGameDecksButton>()!;
        decks.Node.Active = true;
        var flags = ServerPlayerStateController.Instance;
        flags.Set(Flag, 0);
        PlayUpTo(1);
        World.Run(4);
        Assert.Equal((false, 0), (decks.tooltip.Active, flags.GetInt(Flag, -1)));
        Game.Press("Skip");
        SampleLesson.PlayOn(Game);
        World.RunUntil(() => flags.GetInt(Flag, -1) == 1, gameSeconds: 60);
    }

    [Fact]
    public void TheContractMenuStaysShutWhileAMeldIsUnanswered()
    {
        Begin("contract meld");
        PlayUpTo(3);
        Game.Press("Skip");
        World.Step();
        World.Faults.Add(Fault.Delay(Target.ToClient("C4"), 1));
        Host.Click(((TableAnimationsViewRummy51)View).MeldAreaPoint);
        var menu = TableView.Instance!.HeaderView.menuView;
        foreach (var opens in new[] { false, true })
        {
            menu.OpenMenuPanel(immediate: true);
            Assert.Equal(opens, menu.m_clearCloseButton.Node.Active);
            World.Run(1.5);
        }
    }

    [Fact]
    public void MuteSavesSilenceAndThenFullVolume()
    {
        Begin("gin");
        StateController.Instance.SaveSFX(.4f);
        var mute = Lesson.TutorialOverlay.muteBTN;
        foreach (var (volume, art) in new[] { (0f, "icon-sound-off"), (1f, "icon-sound") })
        {
            Host.Click(mute.Node.Parent!);
            Assert.Equal((volume, volume, art), (StateController.Instance.GetSFXSetting(), StateController.Instance.GetMusicSetting(), mute.Art));
        }
    }

    [Theory]
    [InlineData("pass")]
    [InlineData("pass beside the button")]
    [InlineData("tap")]
    [InlineData("drag")]
    [InlineData("time out")]
    public void ThePassBubbleGoesWithTheFirstMove(string move)
    {
        Begin("pass");
        World.RunUntil(() => Table.State == RummyGameState.PlayerPass);
        var bubble = OverlaysManager.Instance.GetActiveOverlay<PassTutorialOverlay>()!;
        Assert.False(Host.CanClick(View.Node.GetBelow<SortButtonView>()!.Node));
        Minimise();
        World.Run(2);
        Assert.Equal(Vector2.One, bubble.popup.Scale);

        if (move == "pass")
            Host.Click(View.ActionPoint);
        else if (move == "pass beside the button")
            Host.Click(View.ActionPoint - new Vector2(138, 0));
        else if (move == "tap")
            Host.Click(View.PilePoint);
        else if (move == "drag")
            Host.Drag(View.PilePoint, View.HandPoint);
        else
            RunOutOfTime();
        World.RunUntil(() => !bubble.IsAlive(), gameSeconds: 1);
        World.Run(.6);
        Assert.Equal(move is "tap" or "drag", OnServer.Hand.Contains("KS"));
        Assert.Equal(101, View.HandView.Node.Get<Canvas>()!.Order);
        AssertCanPlayOn();
    }

    private void AssertTabStaysInOverlay()
    {
        for (var stop = 0; stop < 4; stop++)
        {
            Host.PressKey(KeyCode.Tab);
            Assert.True(Host.Input.Selected!.IsWithin(Lesson.TutorialOverlay.Node));
        }
    }

    private void Minimise()
    {
        Host.SetMinimised(true);
        World.Run(.2);
        Host.SetMinimised(false);
    }

    /// <summary>In steps that are short enough for the connection to live.</summary>
    private void RunOutOfTime()
    {
        Assert.InRange(OnServer.SecondsLeft, 500, 600);
        while (OnServer.IsPlayersTurn)
            World.Step(1);
    }
}
