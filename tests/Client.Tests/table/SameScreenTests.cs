using cardGames.models;
using common;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using static Client.Tests.LiveMatch;

namespace Client.Tests;

/// <summary>Whatever the player returns from, his table looks as he has left it.</summary>
public sealed class SameScreenTests
{
    public enum Absence { Restart, Cut, Background }

    private const string Open = "draw, meld KCKDKH";
    private const string Met = Open + ", meld 6H7H8H";

    /// <param name="moves">See <see cref="QuietMatch.Play"/>.</param>
    [Theory]
    [InlineData("kavrels", "passes", "")]
    [InlineData("kavrels", "passes", "pass, {0}, draw")]
    [InlineData("kavrels", "gin", "pickup")]
    [InlineData("kavrels", "knock", "pickup, discard KD")]
    [InlineData("brisko", "contract-51", "")]
    [InlineData("brisko", "contract-51", Open)]
    [InlineData("brisko", "contract-51", Met)]
    [InlineData("brisko", "contract-hunt", "draw")]
    [InlineData("brisko", "contract-going-out", Met + ", discard QC, {8}, draw")]
    [InlineData("tessora", "contract-51", "draw")]
    [InlineData("tessora", "contract-51", Met + ", discard 2D")]
    [InlineData("tessora", "contract-hunt", "draw")]
    public void ATableLooksTheSameAfterEveryReturn(string brand, string deal, string moves)
    {
        using var match = new QuietMatch(brand, deal);
        match.Play(moves);
        var before = ScreenRecord.Take(match.Game);
        foreach (var absence in Enum.GetValues<Absence>())
        {
            match.LeaveAndReturn(absence);
            var after = ScreenRecord.Take(match.Game);
            Assert.Equal($"{absence}", string.Join('\n', before.DifferencesTo(after).Prepend($"{absence}")));
            before = after;
        }
    }

    /// <summary>The order of the hand and the rules of Oklahoma, which go by the opening card, belong to one round.</summary>
    [Theory]
    [InlineData("kavrels", false)]
    [InlineData("kavrels", true)]
    [InlineData("brisko", false)]
    [InlineData("brisko", true)]
    [InlineData("tessora", false)]
    public void ARoundWhoseDealWasMissedLooksAsAfterARestart(string brand, bool isDealBegun)
    {
        using var match = new QuietMatch(brand, PreparedDeal.Named(brand == "kavrels" ? "passes" : "contract-51") with { OpenCard = "AS", DeckSize = 4 }, TestTables.Oklahoma);
        match.MissNextDeal(isDealBegun);
        var before = match.Look();
        AssertTurnsAgree();
        match.LeaveAndReturn(Absence.Restart);
        AssertTurnsAgree();
        Assert.Empty(before.DifferencesTo(match.Look()));

        // On certain turns of the whole match, packs and bags are announced.
        void AssertTurnsAgree() => Assert.Equal(match.Game.MatchOnServer()!.Turns, Controller.GetPlayerTurnNumber());
    }

    /// <summary>The program of every brand leads back to the match.</summary>
    [Theory]
    [InlineData("kavrels", "passes", "tessora")]
    [InlineData("tessora", "contract-51", "brisko")]
    [InlineData("brisko", "contract-51", "tessora")]
    public void AnotherBrandShowsThePiecesOfTheMatch(string brand, string deal, string nextBrand)
    {
        using var match = new QuietMatch(brand, deal);
        var before = Looks();

        match.LeaveAndReturn(Absence.Restart, nextBrand);

        Assert.Equal(before, Looks());

        static (Type, string, string, string) Looks() => (Surface!.GetType(), TableGraphicsLoader.Instance.CardBack, ErrorsConsts.GamePiece,
            string.Join(' ', Surface.HandView.Pieces.Select(piece => piece.GetSpriteForShine()).Order()));
    }

    /// <summary>A match in which nobody moves by himself. It looks at the table within one turn, whose time goes on.</summary>
    private sealed class QuietMatch : IDisposable
    {
        private readonly TestWorld world = new(seed: 5);
        private readonly string brand;
        private readonly WirePlayer opponent;

        public QuietMatch(string brand, string deal) : this(brand, PreparedDeal.Named(deal), TestTables.Endless) { }

        /// <param name="ginTable">The other games have one each.</param>
        public QuietMatch(string brand, PreparedDeal deal, TableOffer ginTable)
        {
            this.brand = brand;
            world.Backend.Get<Settings>().Set("TransitionSceneActive", false);
            world.Backend.Get<Matchmaking>().OpponentAfterSeconds = -1;
            world.Backend.Get<Tables>().Prepare(deal);
            opponent = new(world);
            world.Backend.Visit(opponent.Id, visit => Avatars.Dress(visit.Player, "Ann", "1|1|0||1_hf01|1_ff01|1_of01|||"));
            Game = world.Launch(SamplePlayer.Device, brand).RunToLobby();
            PopupManager.Instance.RemoveAllPopups();
            var offer = brand switch
            {
                "kavrels" => ginTable,
                "brisko" => TestTables.Rummy51,
                _ => TestTables.Tiles,
            };
            var match = Game.FetchTable(offer);
            LobbyController.Instance.ConnectToTable(match);
            world.Run(Controller.cancelGraceTime + 1);
            opponent.SitDown(offer);
            RunToRest();
        }

        public TestGame Game { get; private set; }

        /// <param name="moves">The player's moves by their names, as for the robots, and the opponent's as on the wire.</param>
        public void Play(string moves)
        {
            var robot = brand == "kavrels" ? null : TableRobot.AddForGame() as ContractRobot;
            robot?.Strategy = null;
            foreach (var move in moves.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            {
                if (move.StartsWith('{'))
                    opponent.Play(move.Replace(' ', ','));
                else if (robot != null)
                {
                    robot.Play(move);
                    world.RunUntil(() => robot.IsDone);
                }
                else
                    PlayGin(move.Split(' '));
                world.Run(.5);
                RunToRest();
            }
            robot?.Node.DestroyNow();
            // A new program knows nothing of the player's own order.
            Controller.ArrangeOptimalHand(arrangeDone: null);
            world.Run(2);
        }

        public void LeaveAndReturn(Absence absence, string? nextBrand = null)
        {
            switch (absence)
            {
                case Absence.Background:
                    Game.Host.SetMinimised(true);
                    world.Run(1);
                    Game.Host.SetMinimised(false);
                    break;
                case Absence.Cut:
                    Cut();
                    break;
                default:
                    Game.Dispose();
                    Game = world.Launch(SamplePlayer.Device, nextBrand ?? brand);
                    break;
            }
            world.RunUntil(() => RummyGameServerManager.Instance.BlockIncomingPlayCommands);
            world.RunUntil(() => !RummyGameServerManager.Instance.BlockIncomingPlayCommands);
            world.Run(1);
            // After a restart a notice says that the game is still running.
            if (PopupManager.Instance.IsPopupShown)
                Game.Host.Click(Game.Host.Root.Middle);
            world.Run(1);
        }

        /// <summary>The deck is short, so the round ends while nobody moves.</summary>
        /// <param name="isDealBegun">The player sees the next deal begin. Otherwise he is away from now on.</param>
        public void MissNextDeal(bool isDealBegun)
        {
            if (isDealBegun)
            {
                world.RunUntil(() => Model is { State: RummyGameState.Deal } && Surface!.HandView.NumOfCardsInHand == 4, gameSeconds: 200);
                LeaveAndReturn(Absence.Background);
                return;
            }
            world.Faults.Add(Fault.Missing(Target.Connect));
            world.Server.Game.CutAll();
            world.RunUntil(() => Game.MatchOnServer() is { Round: 2 }, gameSeconds: 200);
            world.Faults.Clear();
            Game.Press("Reconnect");
            world.RunUntil(() => Model!.GetRoundNumber() == 2);
            world.Run(2);
        }

        /// <summary>Looks at the whole screen, and at Gin also at the table's rules.</summary>
        public ScreenRecord Look()
        {
            if (brand == "kavrels")
                Game.Press("GameRulesButton");
            world.Run(1);
            return ScreenRecord.Take(Game);
        }

        public void Dispose() => world.Dispose();

        private void PlayGin(string[] move)
        {
            var robot = TableRobot.Add<GinRobot>();
            var made = false;
            robot.Strategy = _ =>
            {
                if (made)
                    return null;
                made = true;
                return new(Enum.Parse<Move>(move[0], ignoreCase: true), move.Length > 1 ? new Card(move[1]) : null);
            };
            world.RunUntil(() => made && !robot.IsMoving);
            robot.Node.DestroyNow();
        }

        private void RunToRest() => world.RunUntil(() => Model is { State: > RummyGameState.Deal } && Surface is { IsAtRest: true } && !IsQueueHeld, gameSeconds: 60);
    }
}
