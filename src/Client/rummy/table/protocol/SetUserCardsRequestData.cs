namespace rummy.comm;

/// <summary>A table as a tester describes it: both hands, the melds, the deck and the pile.</summary>
public sealed record SetUserCardsRequestData
{
    private const string DefaultHand = "AC2C3C4CAD2D3DAS2S3SAH2H3H";

    public string PlayerHand { get; init; } = DefaultHand;
    public string OtherPlayerHand { get; init; } = DefaultHand;
    public IReadOnlyList<string> PlayerMelds { get; init; } = [];
    public IReadOnlyList<string> OtherPlayerMelds { get; init; } = [];
    public int DeckSize { get; init; } = 2;
    public string? DeckTopCard { get; init; } = "7D";
    public string? PileTopCard { get; init; } = "7D";
}
