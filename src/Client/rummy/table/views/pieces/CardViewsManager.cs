using cardGames.models;
using common;
using common.comm;
using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Maps card codes to the pictures of a sheet that has one row for each suit.</summary>
[Element]
public sealed class CardViewsManager : Component
{
    private const string Suits = "CDHS";
    private const int RanksPerSuit = 13;

    public enum SheetLayout { AceFirst = 0, AceLast = 1 }

    public enum JokersPositions { None = 0, Last = 1 }

    public bool debugLogs;
    public string suits_order = "DCHS";

    /// <summary>The sheet's pictures, row by row. Without any, the faces of the installed deck are used.</summary>
    [Names(ContentKind.Picture)]
    public string[] cardsSpriteSheet = [];

    private Dictionary<string, string> cards_sprites = [];

    public static CardViewsManager? Instance => Singles.Find<CardViewsManager>();

    public SheetLayout LoadedSheetLayout { get; private set; }

    public JokersPositions LoadedJokersPositions { get; private set; }

    private IReadOnlyList<string> Sheet => cardsSpriteSheet.Length > 0 ? cardsSpriteSheet : TableGraphicsLoader.Instance.Deck_images;

    public static bool IsLegalSuitOrderString(string suitOrder)
    {
        if (suitOrder.Length != Suits.Length)
            LoggerController.Error("suit string order doesn't contain 4 suits. has instead " + suitOrder.Length);
        else if (!Suits.All(suitOrder.Contains))
            LoggerController.Error("suit string order doesn't contain 4 suits chars in uppercase or has letters other than 'C D H S'. has instead: " + suitOrder);
        else
            return true;
        return false;
    }

    public void LoadCardsDictionaryAuto() =>
        LoadCardsDictionaryManual(SheetLayout.AceLast, Sheet.Count > Suits.Length * RanksPerSuit ? JokersPositions.Last : JokersPositions.None, suits_order);

    public void LoadCardsDictionaryManual(SheetLayout sheetLayout, JokersPositions jokersPositions, string suitsOrder)
    {
        LoadedSheetLayout = sheetLayout;
        LoadedJokersPositions = jokersPositions;
        if (!IsLegalSuitOrderString(suitsOrder))
            return;
        Trace("loading sprite sheet with parameters:");
        Trace(sheetLayout == SheetLayout.AceFirst ? "aces on the left" : "aces on the right");
        Trace(jokersPositions == JokersPositions.Last ? "jokers on the right" : "without jokers");
        Trace("suits order in sheet: " + suitsOrder);
        var ranks = (sheetLayout == SheetLayout.AceFirst ? "A234567890JQK" : "234567890JQKA") + (jokersPositions == JokersPositions.Last ? "*" : "");
        var codes = suitsOrder.SelectMany(suit => ranks.Select(rank => $"{rank}{suit}"));
        cards_sprites = [];
        foreach (var (code, sprite) in codes.Zip(Sheet))
        {
            Trace($"added to dict: {code}  from position {cards_sprites.Count}");
            cards_sprites[code] = sprite;
        }
    }

    public string? GetSpriteByName(Card card) => GetSpriteByName(card.ToString());

    public string? GetSpriteByName(string name) => cards_sprites.GetValueOrDefault(name);

    protected override void OnCreated() => Singles.First(this);

    protected override void OnStarted()
    {
        if (!GameController.PlaysTiles)
            LoadCardsDictionaryAuto();
    }

    private void Trace(string line)
    {
        if (debugLogs)
            LoggerController.Write(line);
    }
}
