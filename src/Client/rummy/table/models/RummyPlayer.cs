using cardGames.models;
using common;
using common.models;

namespace rummy.models;

/// <summary>How a seat is connected, or who plays in its place.</summary>
public enum PlayerState { Connected, Connection_Problems, Auto_Play_Disconnect, Auto_Play_Resign, Bot, AFK, Computer }

/// <summary>One seat of the table.</summary>
public class RummyPlayer
{
    public const int MAX_NUM_OF_MELDS = 3;

    private readonly RummyTable? m_table;
    private readonly int m_tablepos;
    private string name = "";

    public RummyPlayer() { }

    public RummyPlayer(RummyTable table, int tablepos, PlayerState playerState, RummyUser? user)
    {
        m_table = table;
        m_tablepos = tablepos;
        PlayerState = playerState;
        User = user;
    }

    /// <summary>The card came to the hand, from the deck or else from the pile.</summary>
    public event Action<Card, bool>? OnCardAddedToHand;

    public event Action<PlayerState>? OnStatusChanged;

    /// <summary>A preset's id and free text.</summary>
    public event Action<string, string>? OnChatter;

    public PlayerState PlayerState { get; private set; }

    public RummyUser? User { get; set; }

    public CardsList Hand { get; } = [];

    public List<Meld> PlayerMelds { get; private set; } = [];

    public int Score { get; set; }

    /// <summary>-1 while unknown.</summary>
    public int Deadwood { get; private set; } = -1;

    public int CurrentNumberOfCards => Hand.Count;

    public int ServerPos => (m_table ?? throw new InvalidOperationException("This player sits at no table.")).LocalToServerPos(m_tablepos);

    /// <summary>Only tells the listeners: the hand view takes the card and the hand is written back with <see cref="SetCards"/>.</summary>
    public void AddCardToHand(Card card, bool fromDeck)
    {
        LoggerController.Write($"{card} added to hand {(fromDeck ? "from deck" : "from discard pile")}");
        OnCardAddedToHand?.Invoke(card, fromDeck);
    }

    public void DiscardCard(Card card)
    {
        if (!Hand.Remove(card))
            throw new IllegalCardException($"Hand do not contain {card}");
    }

    public void ClearHand() => Hand.Clear();

    public void DeleteAllCards() => Hand.Clear();

    public void SetCards(IEnumerable<Card> cards) => Hand.CopyCardsList(cards);

    public Card GetCard(int index) => Hand[index];

    public void DeleteCard(int index) => Hand.RemoveAt(index);

    public void DeleteCard(Card card) => Hand.Remove(card);

    public void UpdateMelds(int deadwoodsValue, List<Meld> meldingResults)
    {
        Deadwood = deadwoodsValue;
        PlayerMelds = meldingResults;
    }

    public void AssignMeldsIDs(string[] ids)
    {
        if (ids.Length != PlayerMelds.Count)
            throw new ArgumentException("mismatched length of ids to melds");
        for (int i = 0; i < ids.Length; i++)
            PlayerMelds[i].ID = ids[i];
    }

    public void UpdateState(PlayerState playerState)
    {
        PlayerState = playerState;
        OnStatusChanged?.Invoke(playerState);
    }

    public void Chat(string presetId, string freeText) => OnChatter?.Invoke(presetId, freeText);

    public int GetTablePos() => m_tablepos;

    public MAvatarModel? GetNewAvatarModel() => User?.GetMAvatar();

    public string GetName() => name;

    public void OverrideName(string newName) => name = newName;
}

/// <summary>A seat was asked for a card that it doesn't hold.</summary>
public class IllegalCardException(string message) : Exception(message);
