using cardGames;
using cardGames.models;
using common;
using Engine;
using rummy.models;

namespace rummy.controllers;

/// <summary>Hands out the pictures of the installed deck and fetches the picture of a table. All are names for <see cref="Picture.Art"/>.</summary>
public class TableGraphicsLoader : Component
{
    public const string TABLE_PATH = "RummyBrisko/tableGraphics/Dynamic/";

    private const int RanksPerSuit = 13;

    /// <summary>Of a card on the table, in units. A face prepared in this size needn't be drawn again.</summary>
    private const float CardWidth = 226;

    private List<PictureHold> preparedFaces = [];
    private string? m_cardBack;
    private string? cardFullDeck;
    private bool hasAltFaces;
    private bool hasTiles;

    /// <summary>Stands for the last request of a table picture, until it is answered. Answers to earlier ones are ignored.</summary>
    private object? tableRequest;

    public static TableGraphicsLoader Instance => Singles.Get<TableGraphicsLoader>();

    /// <summary>Raised once for each load, when the way to the table can go on. A card table does not wait for the arrival of its picture.</summary>
    public event Action<bool, IRummyMatch>? OnGraphicsLoaded;

    /// <summary>Raised when <see cref="Loaded_table"/> has changed.</summary>
    public event Action? OnTablePictureChanged;

    /// <summary>The picture of the table last asked for; null while it is on its way, and after a failure.</summary>
    public string? Loaded_table { get; private set; }

    /// <summary>True also while the picture is on its way, so that whatever must match it can be chosen before.</summary>
    public bool HasTablePicture => Loaded_table != null || tableRequest != null;

    /// <summary>The 52 faces, in the order of <see cref="CardModelToImageIndex"/>; empty until a deck is installed.</summary>
    public IReadOnlyList<string> Deck_images { get; private set; } = [];

    /// <summary>The small joker and the big one.</summary>
    public IReadOnlyList<string> Joker_images { get; private set; } = [];

    public string CardBack => m_cardBack ?? RummyDeckController.Instance.DefaultCardBack;

    public string CardFullDeck => cardFullDeck ?? RummyDeckController.Instance.DefaultFullDeck;

    public bool UseAltCards { get; private set; }

    /// <summary>True while a load has not reported. Only that of the tile table takes time.</summary>
    public virtual bool IsLoading => false;

    public bool CardsLoaded { get; private set; }

    /// <summary>The faces to show while the player has chosen no deck.</summary>
    protected virtual DeckSheet DefaultSheet => DeckController.Instance.DefaultCards;

    /// <summary>A tester can have the four-colour faces in place of those of any deck of cards.</summary>
    private static bool WantsAltFaces => !GameController.PlaysTiles && RummyStateController.Instance.GetUseAlternativeCardFaces();

    /// <summary>The name of a match's table picture on the content host, without version and ending.</summary>
    public static string GetTableSpriteKey(IRummyMatch match) => TablePictures.KeyOf(match);

    /// <summary>Whether the table's picture has a sign printed on it.</summary>
    public static bool GetTableHasSign(SubVariant subVariant, Variant variant, bool kavrelsMatch) => TablePictures.HasSign(subVariant, variant, kavrelsMatch);

    public static int CardModelToImageIndex(Card card)
    {
        var rank = card.Rank - Card.RankType.Two;
        switch (card.Suit)
        {
            case Card.SuitType.Diamonds: return rank;
            case Card.SuitType.Clubs: return RanksPerSuit + rank;
            case Card.SuitType.Hearts: return 2 * RanksPerSuit + rank;
            case Card.SuitType.Spades: return 3 * RanksPerSuit + rank;
            case Card.SuitType.Joker: return card.Rank == Card.RankType.JokerBig ? 1 : 0;
            default:
                LoggerController.Error("failed to parse card to index");
                return 0;
        }
    }

    public string CardModelToSprite(Card card)
    {
        if (!CardsLoaded)
            LoadCardsGraphics();
        return (card.IsJoker ? Joker_images : Deck_images)[CardModelToImageIndex(card)];
    }

    public void SetUseAltCards(bool use) => UseAltCards = use;

    /// <summary>Installs the pictures of the game that is played: the tiles, the player's deck of cards, or the default one.</summary>
    public void LoadCardsGraphics()
    {
        if (CardsLoaded && WantsAltFaces == hasAltFaces && GameController.PlaysTiles == hasTiles)
            return;
        TryInstall(DeckController.Instance.NameToCard ?? DefaultSheet);
    }

    /// <returns>False if the sheet lacks a face, a joker or the back. Nothing has changed then.</returns>
    public bool TryInstall(DeckSheet sheet)
    {
        string[] faces = [.. Enumerable.Range(0, DeckController.NUMBER_OF_CARDS_IN_DECK).Select(DeckSheet.FaceName)];
        string[] jokers = [DeckSheet.SmallJoker, DeckSheet.BigJoker];
        if (!faces.Concat(jokers).Append(DeckSheet.Back).All(sheet.ContainsKey))
            return false;
        // Tiles have one look, whatever deck the player has chosen.
        hasTiles = GameController.PlaysTiles;
        if (hasTiles)
            sheet = DeckSheet.Tiles();
        hasAltFaces = WantsAltFaces;
        var faceSheet = hasAltFaces ? RummyDeckController.Instance.FourColourCards : sheet;
        Deck_images = [.. faces.Select(name => faceSheet[name])];
        Joker_images = [.. jokers.Select(name => sheet[name])];
        m_cardBack = sheet[DeckSheet.Back];
        cardFullDeck = sheet.GetValueOrDefault(DeckSheet.FullDeck);
        CardsLoaded = true;
        return true;
    }

    public virtual void LoadTableSprites(IRummyMatch match)
    {
        // Who has changed the brand in the middle of his match finds the tile table's own ground there.
        if (match.GameType == GameType.Tessora)
        {
            ClearLoadedTable();
            RaiseGraphicsLoaded(loaded: false, match);
            return;
        }
        var key = GetTableSpriteKey(match);
        var version = LocalDataController.instance.GetSetting("TableVersion_" + key, "");
        var path = match is RummySitAndGoMatch { OverideTableGraphic: { Length: > 0 } felt } ? felt : $"{TABLE_PATH}{key}{version}.jpg";
        var request = tableRequest = new object();
        SetTablePicture(null);
        PrepareFaces();
        var assets = RemoteAssetManager.instance;
        assets.GetImage(assets.CdnBase, path, userData: null, (sprite, _, _) =>
        {
            if (tableRequest != request)
                return;
            tableRequest = null;
            SetTablePicture(sprite);
        });
        RaiseGraphicsLoaded(loaded: true, match);
    }

    /// <summary>Called when the player stays in the lobby: forgets the last table's picture, also one that is still on its way, and the faces drawn for it.</summary>
    public virtual void ClearLoadedTable()
    {
        tableRequest = null;
        SetTablePicture(null);
        ReleaseFaces();
    }

    protected void RaiseGraphicsLoaded(bool loaded, IRummyMatch match) => Host.Raise(OnGraphicsLoaded, loaded, match);

    protected override void OnCreated()
    {
        Singles.First(this);
        AtEnd(ReleaseFaces);
    }

    protected void SetTablePicture(string? sprite)
    {
        Loaded_table = sprite;
        Host.Raise(OnTablePictureChanged);
    }

    /// <summary>Has the faces drawn while an opponent is searched: a dealt card whose face isn't there yet is nothing but a shadow.</summary>
    private void PrepareFaces()
    {
        LoadCardsGraphics();
        var before = preparedFaces;
        preparedFaces = [.. Deck_images.Select(face => Host.Pictures.Hold(face, this))];
        preparedFaces.ForEach(face => face.At(Host.Density * CardWidth / Math.Max(1, face.Size.Width)));
        before.ForEach(face => face.Dispose());
    }

    private void ReleaseFaces()
    {
        preparedFaces.ForEach(face => face.Dispose());
        preparedFaces.Clear();
    }
}
