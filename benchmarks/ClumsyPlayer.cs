using System.Numerics;
using common;
using Engine;
using Gallery;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Benchmarks;

/// <param name="Seconds">Game time since the world began.</param>
/// <param name="Kind">What went wrong, in the same words for each such case.</param>
internal sealed record Finding(int Number, double Seconds, string Kind, string Gesture)
{
    public override string ToString() => $"{Number}, at {Seconds:0.0} s: {Gesture}";
}

/// <summary>Uses his hand at a table without care, and judges after each gesture, by what he sees, whether it did what he wanted.</summary>
internal sealed partial class ClumsyPlayer
{
    private const float LongestSlip = 12;

    /// <summary>A meld rises so far when it is held, and is carried there.</summary>
    private const float RiseOfMeld = 50;

    /// <summary>In seconds, like those that follow.</summary>
    private const double ShortestPress = .05, LongestPress = 1, LongestDrag = .8, ShortestPlacing = .15;

    /// <summary>A press on a meld of the hand that is shorter surely takes one piece, and a longer one surely takes the meld.</summary>
    private const double SurelyQuick = .2, SurelyHeld = .45;

    /// <summary>He ends a turn that has lasted so long, before the server does.</summary>
    private const double LongestTurn = 20;

    /// <summary>What he sees move is already further by so many seconds.</summary>
    private const double LateEyes = .2;

    /// <summary>By this part of a movement he may let go too soon.</summary>
    private const float MostHaste = .35f;

    /// <summary>How high he lifts a piece over the straight way.</summary>
    private const float HighestRise = 120;

    /// <summary>So close to the pile he may as well mean to throw.</summary>
    private const float RoomAroundPile = 90;

    /// <summary>How far beside the hand a drop still belongs to it.</summary>
    private const float Beside = 300;

    private enum Wish
    {
        /// <summary>To get a piece from the deck or the pile.</summary>
        Draw,

        /// <summary>To choose a piece, or no longer to choose it.</summary>
        Choose,

        Throw,

        /// <summary>To give a piece of the hand another place there.</summary>
        Put,

        /// <summary>To add a piece to a meld. It may not fit.</summary>
        Add,

        /// <summary>To add a piece to a meld that it fits.</summary>
        Join,

        /// <summary>Nothing that can be done now, so he must be told.</summary>
        Refusal,

        /// <summary>To find his hand as it was.</summary>
        AsBefore,

        /// <summary>The press on a meld was neither quick nor a hold, or the meld is moved along the hand: at least nothing may leave it.</summary>
        Keep,

        Anything,
    }

    /// <summary>What the player wants, and how he goes about it.</summary>
    private sealed record Attempt(Wish Wish, string Text, Vector2 From, Vector2 To)
    {
        /// <summary>The piece of the hand that he means.</summary>
        public GamePieceView? Piece { get; init; }

        public int Clicks { get; init; } = 1;
        public double Hold { get; init; }

        /// <summary>The seconds of a drag.</summary>
        public double Way { get; init; }

        /// <summary>The way of a drag. He may let go before its end.</summary>
        public HandReach Reach { get; init; } = new(From, To);

        /// <summary>The part of the time of that way after which he lets go.</summary>
        public float LetGo { get; init; } = 1;

        /// <summary>He drops a piece at a place of the hand.</summary>
        public bool IsToHand { get; init; }

        /// <summary>What he saw when he decided on it, if he has drawn just before.</summary>
        public Look? Seen { get; init; }

        /// <summary>What he has done before, and how long he has waited then.</summary>
        public (Attempt Attempt, double Pause)? First { get; init; }

        public override string ToString() => First is var (first, pause) ? $"{first}, {pause:0.00} s later {Text}" : Text;
    }

    /// <summary>A piece of the hand.</summary>
    private sealed record Seen(GamePieceView Piece)
    {
        public Vector2 Place { get; init; }

        /// <summary>The middle of its picture, which rises when it is chosen.</summary>
        public Vector2 Face { get; init; }

        public bool IsChosen { get; init; }

        /// <summary>It lies in a meld, also while it or another piece of that is chosen.</summary>
        public bool IsInMeld { get; init; }

        public override string ToString() => IsChosen ? $"[{Piece.CardModel}]" : $"{Piece.CardModel}";
    }

    /// <param name="Top">The pile's top piece.</param>
    private sealed record Look(List<Seen> Hand, List<GamePieceView> Melds, string Top)
    {
        public int Chosen => Hand.Count(seen => seen.IsChosen);

        /// <summary>The hand without the marks of what is chosen.</summary>
        public string Order => $"{this}".Replace("[", "").Replace("]", "");

        public Seen? Find(GamePieceView? piece) => Hand.Find(seen => seen.Piece == piece);

        public override string ToString() => Tiles == null ? string.Join(' ', Hand)
            : string.Join(" | ", Hand.GroupBy(seen => CellOf(seen).Row, seen => $"{CellOf(seen).Column}:{seen}").Select(row => string.Join(' ', row)));
    }

    private readonly TestGame game;
    private readonly Random random;
    private readonly Action<Finding> report;
    private readonly Action<string>? tell;
    private int hints;
    private double turnSince;

    /// <param name="tell">Gets an account of each gesture.</param>
    public ClumsyPlayer(TestGame game, Random random, Action<Finding> report, Action<string>? tell)
    {
        this.game = game;
        this.random = random;
        this.report = report;
        this.tell = tell;
        game.Do(() =>
        {
            ToastManager.ToastOpen += () => hints++;
            // The last one is still there to be read.
            ToastManager.ToastDenied += () => hints++;
        });
    }

    private static BaseTableAnimationView Table => BaseTableAnimationView.Instance!;
    private static TableAnimationsViewTessora? Tiles => Table as TableAnimationsViewTessora;
    private static bool IsGin => Table is TableAnimationsView;
    private static RummyGameState State => GameController.Instance.currentTable?.State ?? RummyGameState.Initial;

    /// <summary>So many chosen pieces are dragged together.</summary>
    private static int SmallestGroup => Tiles == null ? 2 : 3;

    /// <summary>Beside the pile of Gin, and above that of the others.</summary>
    private static Vector2 BareTable => IsGin ? Table.FeltPoint : Table.PilePoint - new Vector2(0, 230);

    /// <summary>What he lets go above this line may be meant for the table.</summary>
    private static float LevelOfHand => Table.HandView.Node.CanvasPosition.Y - 160;

    private double Now => game.Host.Time.Game;

    /// <param name="number">By which the gesture is reported.</param>
    public void Gesture(int number)
    {
        GetReady();
        var before = LookAtTable();
        var start = Now;
        var attempt = State == RummyGameState.PlayerTurnDraw ? AttemptToDraw(before) : AttemptToPlay(before);
        before = attempt.Seen ?? before;
        Make(attempt);
        Rest();
        var after = LookAtTable();
        var fault = Judge(attempt, before, after);
        tell?.Invoke($"""
            {number}, at {start:0.0} s: {attempt}, from {attempt.From:0} to {attempt.To:0}
                {before}
                {after}{(fault == null ? "" : $"\n    FAULT: {fault}")}
            """);
        if (fault != null)
            report(new(number, start, fault, $"{attempt}"));
        foreach (var error in game.Host.TakeErrors())
            report(new(number, start, $"an error is logged: {error.Text}", $"{attempt}"));
    }

    private static TileCell CellOf(Seen seen) => Tiles!.Rack.CellAt(seen.Place);

    private static Node FaceOf(GamePieceView piece) => piece is TileView tile ? tile.Visual.face.Node : ((CardView)piece).cardImage.Node;

    private static Look LookAtTable()
    {
        var melds = (Table.HandView as Rummy51HandView)?.FindMelds();
        var hand = Table.HandView.Pieces.ConvertAll(piece => new Seen(piece)
        {
            Place = piece.Node.Middle,
            Face = FaceOf(piece).Middle,
            IsChosen = piece.isSelected,
            IsInMeld = melds?.Exists(meld => meld.Contains(piece)) ?? piece.CardModel?.PartOfMeld != null,
        });
        if (Tiles != null)
            hand = [.. hand.OrderByDescending(seen => CellOf(seen).Row).ThenBy(seen => CellOf(seen).Column)];
        var laid = Rummy51MeldManager.Instance?.entireMeldView.GetAllMeldViews().SelectMany(meld => meld.CardViews);
        return new(hand, [.. laid ?? []], $"{Table.PileView.GetTopCard()?.CardModel}");
    }

    /// <summary>Steps to a turn of the player in which nothing moves. A robot plays some whole turns, so that there are melds, and rounds end.</summary>
    private void GetReady()
    {
        var isRobotsTurn = (State == RummyGameState.PlayerTurnDraw && random.Next(4) == 0) || Now - turnSince > LongestTurn;
        var robot = game.Do(TableRobot.AddForGame);
        game.World.RunUntil(() =>
        {
            if (GameController.Instance.currentTable is not { IsPlayerTurn: true })
            {
                isRobotsTurn = false;
                turnSince = Now;
            }
            robot.Enabled = isRobotsTurn || State == RummyGameState.PlayerPass;
            if (PopupManager.Instance.IsPopupShown)
                game.Host.PressKey(KeyCode.Escape);
            return !robot.Enabled && !robot.IsMoving && State is RummyGameState.PlayerTurnDraw or RummyGameState.PlayerTurnDiscard && Table.IsAtRest;
        }, gameSeconds: 150);
        game.Do(robot.Node.DestroyNow);
        game.World.Run(.3);
    }

    /// <summary>Waits until the hand lies still.</summary>
    private void Rest()
    {
        game.World.Run(.5);
        var seen = Vector2.Zero;
        for (var (still, left) = (0, 180); still < 15 && left > 0; left--)
        {
            game.World.Step();
            var places = Table.HandView.Pieces.Aggregate(Vector2.Zero, (sum, piece) => sum + FaceOf(piece).Middle);
            still = places == seen ? still + 1 : 0;
            seen = places;
        }
    }

    private Attempt AttemptToDraw(Look look)
    {
        var (deck, pile) = (Table.DeckView.DeckArea.AnyPoint(random), Table.PileView.PileArea.AnyPoint(random));
        switch (random.Next(12))
        {
            case < 4:
                return Click(Wish.Draw, "clicks the deck", deck);
            case 4:
                return Click(Wish.Draw, "clicks the pile", pile);
            case < 7:
                return Drag(Wish.Draw, "drags from the deck to the hand", deck, SomewhereInHand(look)) with { IsToHand = true };
            case 7:
                return Drag(Wish.Draw, "drags from the pile to the hand", pile, SomewhereInHand(look)) with { IsToHand = true };
            case 8:
                return Drag(Wish.Draw, "drags from the deck, and drops it there again", deck, Table.DeckView.DeckArea.AnyPoint(random));
            case 9:
                // Before the draw a hold takes no meld, so any drag moves the piece that is pressed.
                return DragInHand(look) with { Wish = Wish.Put };
            default:
                return DrawAndPlay(look, new(Wish.Draw, "clicks the deck", deck, deck) { Hold = ShortestPress });
        }
    }

    private Attempt AttemptToPlay(Look look, bool isHasty = false)
    {
        var (piece, from) = Pick(look);
        var isGroup = piece.IsChosen && look.Chosen >= SmallestGroup;
        var isCalm = !isHasty && look is { Chosen: 0, Hand.Count: > 1 };
        var click = new Attempt(Wish.Choose, $"clicks {piece}", from, from) { Hold = ShortestPress, Piece = piece.Piece };
        switch (random.Next(22))
        {
            case < 5:
                return Click(IsGin ? Wish.AsBefore : Wish.Choose, $"clicks {piece}", from, piece);
            case < 7:
                // If it doesn't go with several others that are chosen, the second click only takes it back.
                return click with { Wish = look.Chosen > 1 ? Wish.Anything : Wish.Throw, Text = $"double-clicks {piece}", Clicks = 2 };
            case 7 when isCalm:
                return After(click, .7, () => click with { Wish = Wish.AsBefore, Text = "clicks there again" });
            case 8 when isCalm:
                return After(click, .7, () => Drag(Wish.Throw, "drags it from there to the pile", from, Table.PileView.PileArea.AnyPoint(random), piece));
            case < 11:
                return Drag(isGroup ? Wish.Refusal : Wish.Throw, $"drags {piece} to the pile", from, Table.PileView.PileArea.AnyPoint(random), piece);
            case 11:
                // There a single piece is thrown, and a meld is laid.
                return Drag(isGroup || (piece.IsInMeld && !IsGin) ? Wish.Anything : Wish.Throw, $"drags {piece} to the bare table", from, BareTable, piece);
            case < 14 when look.Melds.Count > 0:
                var target = look.Melds[random.Next(look.Melds.Count)];
                return Drag(Wish.Add, $"drags {piece} to {target.CardModel} on the table", from, target.Node.AnyPoint(random) + from - piece.Place, piece);
            case 14 when BesideItsMeld(look) is var (fitting, grip, end) && !isHasty:
                return Drag(Wish.Join, $"drags {fitting} beside its meld", grip, end, fitting);
            case 15 when isCalm:
                return Click(Wish.Refusal, "clicks the deck", Table.DeckView.DeckArea.AnyPoint(random));
            case 16 when look.Chosen > 1 && !isHasty:
                return Click(Wish.Refusal, "clicks the pile", Table.PileView.PileArea.AnyPoint(random));
            case 17 when Tiles != null && piece.IsInMeld && isCalm:
                var meld = new Attempt(Wish.Anything, $"brings the meld of {piece} to the board", from, Tiles.MeldAreaPoint) { Hold = SurelyHeld, Way = LongestDrag };
                return After(meld, 1.5, () => Click(Wish.AsBefore, "clicks Undo", Tiles.undoButtonView.Undo.Middle));
            case 18 or 19 when !isHasty && !isGroup && !piece.IsInMeld:
                return Fling(piece, from);
            default:
                return DragInHand(look);
        }
    }

    /// <summary>He has decided what he plays, and is on his way to it at once; or he first looks at what he has drawn. At his hand he doesn't wait.</summary>
    private Attempt DrawAndPlay(Look look, Attempt draw)
    {
        var isDecided = random.Next(2) == 0;
        var play = AttemptToPlay(look, isHasty: true);
        var (pause, way) = (isDecided ? random.NextDouble() * .15 : .2 + random.NextDouble() * .25, .2 + random.NextDouble() * .25);
        Make(draw);
        play = Follow(play, look.Find(play.Piece)!.Place, draw.To, pause, way);
        if (isDecided)
            return play with { First = (draw, pause + way) };
        look = LookAtTable();
        play = AttemptToPlay(look, isHasty: true);
        return play with { Seen = look, Text = $"has drawn {pause:0.00} s before he set out, and {play.Text}" };
    }

    /// <summary>The hand makes room for what he has drawn. He goes after the piece that he means, to where he sees it.</summary>
    /// <param name="place">Where it lay before the draw.</param>
    /// <param name="from">Where his pointer waits for the pause.</param>
    private Attempt Follow(Attempt play, Vector2 place, Vector2 from, double pause, double way)
    {
        var seen = new Queue<Vector2>(Enumerable.Repeat(place, (int)(LateEyes / TestWorld.Frame)));
        var moved = Vector2.Zero;
        for (var time = TestWorld.Frame; time <= pause + way; time += TestWorld.Frame)
        {
            seen.Enqueue(play.Piece!.Node.Middle);
            moved = seen.Dequeue() - place;
            game.Host.MoveTo(new HandReach(from, play.From + moved).At((float)Math.Max(0, (time - pause) / way)));
        }
        // The end of a click goes with its piece, and that of a drag lies elsewhere.
        var reach = play.Reach with { From = play.From + moved, To = play.Reach.To + (play.Way > 0 ? Vector2.Zero : moved) };
        return play with { From = reach.From, To = reach.At(play.LetGo), Reach = reach };
    }

    /// <summary>Makes the first gesture at once, since the next one aims at what can be seen after it.</summary>
    private Attempt After(Attempt first, double pause, Func<Attempt> next)
    {
        Make(first);
        game.World.Run(pause);
        return next() with { First = (first, pause) };
    }

    /// <summary>He lets go on the second half of the way to the pile, while his hand is fast.</summary>
    private Attempt Fling(Seen piece, Vector2 from)
    {
        var reach = new HandReach(from, Table.PileView.PileArea.AnyPoint(random) + random.NextSingle() * (from - piece.Place));
        var letGo = .55f + .3f * random.NextSingle();
        var way = letGo * (.2 + .3 * random.NextDouble());
        return new(Wish.Throw, $"flings {piece} at the pile in {way:0.00} s", from, reach.At(letGo)) { Piece = piece.Piece, Way = way, Reach = reach, LetGo = letGo };
    }

    private Attempt DragInHand(Look look)
    {
        var (piece, from) = Pick(look);
        var to = SomewhereInHand(look);
        var wish = !piece.IsChosen || look.Chosen < SmallestGroup ? Wish.Put : Wish.Keep;
        var drag = Drag(wish, $"drags {piece} within the hand", from, to, piece) with { IsToHand = true };
        // So short a way is the slip of a click, and a piece that is let go so high may lie on the table while the pointer is still in the hand.
        var isClear = Vector2.Distance(from, drag.To) >= BaseTableAnimationView.minDistanceForDrag
            && (piece.Place + drag.To - from).Y >= LevelOfHand + (drag.Wish == Wish.Keep ? RiseOfMeld : LongestSlip);
        return isClear ? drag : DragInHand(look);
    }

    /// <summary>Where he grips a piece that fits a meld, and where he lets go of it so that it touches an end of the meld.</summary>
    private (Seen Piece, Vector2 Grip, Vector2 End)? BesideItsMeld(Look look)
    {
        if (Table is not TableAnimationsViewRummy51 { TableMelds: var melds } table || !table.IsContractMet() || look.Hand.Count < 2)
            return null;
        var (piece, grip) = Pick(look);
        var isLeft = random.Next(2) == 0;
        var fitting = melds.entireMeldView.GetAllMeldViews().Find(meld => melds.IsCanAddCardToMeld(meld.MeldId, isLeft, piece.Piece));
        if (fitting == null)
            return null;
        var last = fitting.CardViews[isLeft ? 0 : ^1].Node;
        var way = last.CanvasBounds.Width * new Vector2((isLeft ? -1 : 1) * (.7f + .4f * random.NextSingle()), .5f * random.NextSingle() - .25f);
        var place = last.Middle + way;
        return PointingAreaView.Holds(Table.PileView.PileArea, place, RoomAroundPile) ? null : (piece, grip, place + grip - piece.Place);
    }

    private Attempt Click(Wish wish, string text, Vector2 point, Seen? piece = null)
    {
        var seconds = ShortestPress + random.NextDouble() * (random.Next(2) == 0 ? .15 : LongestPress - ShortestPress);
        var slip = random.Next(2) * random.NextSingle() * LongestSlip;
        var to = point + Vector2.Transform(new(slip, 0), Matrix3x2.CreateRotation(random.NextSingle() * MathF.Tau));
        // A hold chooses a whole meld, also if it is chosen already.
        if (piece is { IsInMeld: true, IsChosen: true } && seconds > SurelyQuick)
            wish = Wish.Keep;
        return new(wish, $"{text} for {seconds:0.00} s{(slip > 0 ? $", slipping by {slip:0}" : "")}", point, to) { Hold = seconds, Piece = piece?.Piece };
    }

    private Attempt Drag(Wish wish, string text, Vector2 from, Vector2 to, Seen? piece = null)
    {
        var hold = random.Next(3) > 0 ? random.NextDouble() * SurelyQuick / 2 : SurelyHeld + random.NextDouble() * (LongestPress - SurelyHeld);
        // Whatever is let go sooner is flung, and may fly to the pile.
        var way = (wish == Wish.Throw ? ShortestPress : ShortestPlacing) + random.NextDouble() * LongestDrag;
        if (!IsGin && hold > SurelyQuick && piece is { IsInMeld: true } && wish is Wish.Put or Wish.Throw)
            wish = wish == Wish.Put ? Wish.Keep : Wish.Refusal;
        // Whoever is in a hurry lets go before his hand comes to rest.
        var letGo = wish is Wish.Put or Wish.Throw && hold < SurelyQuick ? 1 - random.NextSingle() * MostHaste : 1;
        var reach = new HandReach(from, to, random.NextSingle() * HighestRise);
        return new(wish, $"{text} in {way:0.00} s after {hold:0.00} s", from, reach.At(letGo)) { Piece = piece?.Piece, Hold = hold, Way = way, Reach = reach, LetGo = letGo };
    }

    /// <summary>Some piece of the hand, and a point where it can be seen.</summary>
    private (Seen Piece, Vector2 Point) Pick(Look look)
    {
        var seen = look.Hand[random.Next(look.Hand.Count)];
        return (seen, seen.Piece.VisiblePoint(random) ?? seen.Piece.GripPoint);
    }

    /// <summary>Also a little beside it.</summary>
    private Vector2 SomewhereInHand(Look look)
    {
        var bounds = look.Hand.Select(seen => seen.Piece.Node.CanvasBounds).Aggregate(SkiaSharp.SKRect.Union);
        if (Tiles is { Rack: var rack })
            bounds = rack.Node.CanvasBounds;
        var lowest = Math.Min(bounds.Bottom, game.Host.Root.Height);
        return new(float.Lerp(bounds.Left - Beside, bounds.Right + Beside, random.NextSingle()), float.Lerp(bounds.Top, lowest, random.NextSingle()));
    }

    private void Make(Attempt attempt)
    {
        var (host, world) = (game.Host, game.World);
        host.MoveTo(attempt.From);
        for (var click = 1; click <= attempt.Clicks; click++)
        {
            hints = 0;
            host.Press(attempt.From);
            world.Run(attempt.Hold);
            attempt.Reach.Lead(host, attempt.Way, attempt.LetGo);
            host.Release(attempt.To);
            if (click < attempt.Clicks)
                world.Run(ShortestPress);
        }
    }
}
