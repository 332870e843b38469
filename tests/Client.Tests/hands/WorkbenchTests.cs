using System.Numerics;
using Engine;
using Gallery.hands;

namespace Client.Tests.hands;

/// <summary>The gallery's workbench, used as people use it.</summary>
public sealed class WorkbenchTests : IDisposable
{
    private readonly StageHost host = new(new WorkbenchScene(), new Look());
    private readonly Workbench bench;

    public WorkbenchTests()
    {
        host.Settle();
        bench = host.Root.GetBelow<Workbench>()!;
    }

    public void Dispose() => host.Dispose();

    /// <summary>The hand as text, its deadwood, and what can be done.</summary>
    private string Seen => $"{bench.Codes.Text} | {bench.Bench.Deadwood.Content} | {(bench.Bench.Action.Reacts ? bench.Bench.Action.Caption : "")}";

    [Fact]
    public void EveryStepShowsItsResult()
    {
        Assert.Equal([
            "9S 9D 9C 5H 6H 7H 8H AC 2D 3S QD | 6 | Knock for 6",
            "7H 9S 9D 9C 5H 6H 8H AC 2D 3S QD | 32 | ",
            "5H 6H 7H 8H 9C 9D 9S AC 2D 3S QD | 6 | Knock for 6",
            "9S 9D 9C 5H 6H 7H 8H AC 2D 3S | 6 | ",
            "9S 9D 9C 5H 6H 7H 8H 2D 3S QD | 15 | ",
            "9S 9D 9C 5H 6X | 6 | Knock for 6",
            "9S 0S JS QS 7H 7C 7D 3H 4H 5H KC KD KS 6H | 0 | Go out",
            "0H JH QH KH AH *J 7H 7C 7S 3S 2S | 5 | Lay 2 melds",
            "0H JH QH KH AH KC 3S 6D 2S | 11 | Lay 1 meld",
            "0H JH QH KH AH 9C 3S 6D 2S | 11 | Lay 1 meld",
            "3S 6D 2S QC | 11 | ",
            "9H 0H JH 4S 4D 4C QD 2S 6C 7C KH | 35 | Lay 2 melds",
            "0H JH 4S 4D 4C QD 2S 6C 7C KH | 55 | Lay 1 meld",
            "QD 2S 6C 7C KH | 35 | ",
        ], host.Stage.Steps.SkipLast(1).Select(step =>
        {
            host.Play(step);
            host.Settle();
            return Seen;
        }).ToArray());
    }

    [Theory]
    [InlineData("5h,6h 7H10c", "5H 6H 7H 0C", "")]
    [InlineData("5H 6", "5H", "“6” is no card")]
    [InlineData("5H 6J", null, "“6J” is no card")]
    [InlineData("5H 5H", null, "The deck has no more 5H.")]
    [InlineData("2C3C4C5C6C7C8C9C0CJCQCKC", null, "12 cards are too many")]
    public void TypedHandsAreTakenOrSayWhatIsWrong(string text, string? taken, string fault)
    {
        var before = HandText.Write(bench.Bench.Hand);
        bench.Codes.Select();
        bench.Codes.Entry.SelectAll();
        host.Type(text);
        Assert.Equal(taken ?? before, HandText.Write(bench.Bench.Hand));
        host.Input.Select(null);
        host.Settle();
        Assert.Equal(fault != "", bench.Fault.Active);
        Assert.StartsWith(fault, bench.FaultText.Content);
    }

    [Fact]
    public void CarriedCardsCountWhereTheyWouldLie()
    {
        var from = Corner(3);
        host.MoveTo(from);
        host.Press(from);
        host.MoveTo(Corner(0));
        Assert.Equal("5H 9S 9D 9C 6H 7H 8H AC 2D 3S QD | 11 | ", Seen);
        host.MoveTo(from);
        Assert.Equal("9S 9D 9C 5H 6H 7H 8H AC 2D 3S QD | 6 | Knock for 6", Seen);
    }

    [Theory]
    [InlineData("8D 7H 7C 7D 3S", 5)]
    [InlineData("8D 0H JH QH KH AH", 5)]
    public void MeldsOnTheTableWaitForTheContract(string hand, int left)
    {
        bench.Games.Chosen = 1;
        host.Settle();
        bench.Type(hand);
        host.Settle();
        host.Drag(Corner(0), host.Root.GetBelow<LaidMeld>()!.Node.CanvasPosition);
        Assert.Equal(left, bench.Bench.Hand.Count);
    }

    [Fact]
    public void AJokerIsLaidOffBetweenTheMeldAndItsCard()
    {
        bench.Games.Chosen = 1;
        host.Settle();
        bench.Type("0H JH QH KH AH 9D 2S *J");
        host.Settle();
        var meld = host.Root.GetBelow<LaidMeld>()!;
        meld.OnRightEnd();
        Assert.Equal("4D5D6D7D*J9D", meld.Meld.ToString());
    }

    [Fact]
    public void TilesThatWerePushedAsideComeBackWhenTheOtherOneGoes()
    {
        bench.Games.Chosen = 2;
        host.Settle();
        var board = ((TileBench)bench.Bench).Board;
        var before = HandText.Write(board.Hand);
        var from = Corner(0);
        host.MoveTo(from);
        host.Press(from);
        host.MoveTo(board.Cards[1].Node.ToCanvas(new(20, 60)));
        Assert.StartsWith("3H 4C 4H", HandText.Write(board.Hand));
        host.MoveTo(from);
        Assert.Equal(before, HandText.Write(board.Hand));
    }

    /// <summary>The part of a held card that no other one covers.</summary>
    private Vector2 Corner(int card) => bench.Bench.Held.Cards[card].Node.ToCanvas(new(30, 60));
}
