namespace rummy.views;

/// <param name="cheatData">Seven lines: both hands, both players' melds, the size of the deck, its top card, and the pile's top card.</param>
public sealed record CheatPreset(string name, string cheatData);

/// <summary>Positions for testers. All fit into two decks with four jokers, and each comes twice: as written, and with the seats swapped.</summary>
public static class CheatPresets
{
    /// <summary>Thirteen cards that make no meld.</summary>
    private const string Loose = "2C5C8CJC3D6D9DQD4H0H2S5S8S";

    /// <summary>The lines of a position stand between bars. The tiles are written with their colours.</summary>
    private static readonly (string Name, string Lines)[] positions =
    [
        ("Stalemate", "ASJHJSJDJC|AC|KHKSKDKC QHQSQDQC|0C0H0D0S 9C9D9H9S 8C8D8H8S|10|7D|7C"),
        ("Stalemate, joker", "ASJHJSJDJC|AC|KHKSKDKC QHQSQD*J|0C0H0D0S 9C9D9H9S 8C8D8H8S|10|7D|7C"),
        ("Three jokers", "$J$J*J4S5D6C7H8S9D0CJCQSKD|AD2H3H4S5D6C7H8S9D0CJCQSKD|||80|7C|7C"),
        ("Four jokers", "$J$J*J*J5D6C7H8S9D0CJCQSKD|AD2H3H4S5D6C7H8S9D0CJCQSKD|||80|7C|7C"),
        ("Long run", $"AH2H3H4H5H6H7H8H9H0HJHQHKH|{Loose}|||60|AH|7C"),
        ("Long run to extend", $"2H3HKHAH7C9S|{Loose}|4H5H6H7H8H9H0HJHQH||60|4D|7S"),
        ("Hunt", $"KCKDKHKS6H7H8H2S3S4S9C9D9S|{Loose}|||60|QC|7C"),
        ("Hunt, all in melds", $"KCKDKH6H7H8H9H2S3S4S9C9D9S|{Loose}|||60|KS|7C"),
        ("Going out", $"2S3S4S9C9D9S|{Loose}|KCKDKHKS 6H7H8H||60|QC|7C"),
        ("Last card", $"KS|{Loose}|KCKDKH 6H7H8H 2S3S4S 9C9D9S||60|QC|7C"),
        ("New round", $"KCKD6H7H2D4CJSQC3S0C7S9HAH|{Loose}|||3|7D|AS"),
        ("Heavy loss", "*J$JACADAHKCKDQHQSJD0C0S9H|4S||KCKDKH 6H7H8H 5S6S7S 9C9D9S|60|2D|2C"),
        ("Duplicate run", "4S5S6S4S5S6S7C7C7D7HKD2H9H|2C5C8CJC3D6D9DQD4H0H2SJS8S|||60|QH|KD"),
        ("Sorting", $"9S2HKC7D3HQC9D4HJC7S9HAH7C|{Loose}|||60|0C|5H"),
        ("Joker on the pile", $"KCKD6H7H2D4CJSQC3S0C7S9HAH|{Loose}|||60|7D|*J"),
        ("Unneeded joker", $"KCKDKHKS6H7H8H2S3S4S9C9D*J|{Loose}|||60|9S|7C"),
        ("Joker to take", "0HQD4C4D2D9C|2C5C8C3D6D2S4H|KCKDKHKS 6S7S8S|9H*JJH QS*J$J|60|3H|AS"),
        ("Fifty points", $"KCKDKH5C5D5H5S2D7C9HJSQC3H|{Loose}|||60|7S|AS"),
        ("Aces at both ends", $"AH2H3HQSKSASACADAH2S7C9D5D|{Loose}|||60|6S|JS"),
        ("Tiles, lay-offs", "JR5R5B5G5Y8R9R0R|QGQY2G3G4GKRKBKY|JGQGKG 7Y7G7R|JBJGJY$J|61|AY|3R"),
        ("Tiles, full board", "AYKY|2G5B|KRKBKG 6G7G8G 2Y3Y4Y 9R9B9Y|QRQBQG 0BJBQB 3R4R5R 7R7B7Y|50|9G|0G"),
        ("Tiles, two jokers", "*J$J9YQY7GKRKBKG2B4R6R3GJB|2R5R8RJR3B6B9BQB4G0G2Y5Y8Y|||60|7Y|AY"),
    ];

    public static IReadOnlyList<CheatPreset> All { get; } = [.. positions.SelectMany(position => BothWays(position.Name, position.Lines.Split('|')))];

    private static CheatPreset[] BothWays(string name, string[] lines) =>
    [
        new($"{name}: me", string.Join('\n', lines)),
        new($"{name}: opponent", string.Join('\n', (string[])[lines[1], lines[0], lines[3], lines[2], .. lines[4..]])),
    ];
}
