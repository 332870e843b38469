using cardGames.models.contests;
using cardGames.quests.models;
using cardGames.topicals.models;
using common;
using common.models;
using Engine;

namespace cardGames.models;

/// <summary>The live state of the player and the game between screens.</summary>
public abstract partial class ModelManager : Component
{
    protected User? m_user;
    protected Table? m_table;
    private int newDecks;
    private Cashier? m_cashier;
    private QuestsList? m_questsList;
    private UserPiggyData? m_piggy;

    public static ModelManager Instance => Singles.Get<ModelManager>();

    public event Action? OnNewDeckArrived;

    public List<Bonus>? Bonuses { get; set; }

    public List<VouchersGroup> Vouchers { get; } = [];

    public List<Booster> Boosters { get; } = [];

    public ItemsInventory Inventory { get; set; } = new();

    public MAvatarData AvatarData { get; } = new();

    public ContestsList ContestsLists { get; } = new();

    public SocialModel Social_model { get; } = new();

    /// <summary>The timed event that follows a plan; null while there is none.</summary>
    public TopicalModel? TopicalModel { get; set; }

    /// <summary>The timed event whose keys open chests; null while there is none.</summary>
    public Topical? ActiveTopical { get; set; }

    /// <summary>The design of the cards with which the player plays.</summary>
    public CardDeckModel? ActiveDeck { get; private set; }

    /// <summary>How many designs have come that the player has not seen.</summary>
    public int NewDecks
    {
        get => newDecks;
        set
        {
            newDecks = value;
            Host.Raise(OnNewDeckArrived);
        }
    }

    /// <summary>The pack that the chosen table promises.</summary>
    public int GaranteedPackNum { get; set; }

    protected override void OnCreated() => Singles.First(this);

    /// <summary>Also false while there is no store, before the start and after the end.</summary>
    public static bool IsUserIDSet() => Singles.Find<ModelManager>()?.m_user is { } user && user.GetID() != 0;

    /// <summary>Contests, quests, albums and the piggy bank would stay away; no player is kept from them.</summary>
    public bool IsBlockMeta() => false;

    public User? GetUser() => m_user;

    public abstract void SetUser(User? user);

    /// <summary>Profiles fetch fresh statistics then.</summary>
    public void ClearCachedUsersStats()
    {
        for (var seat = 0; seat < 2; seat++)
        {
            if (m_table?.GetUser(seat) is { } user)
                user.Stats = null;
        }
    }

    public Bonus? FindBonus(Bonus.BonusTypes type, int subType) => Bonuses?.Find(bonus => bonus.Type == type && bonus.SubType == subType);

    public Cashier? GetCashier() => m_cashier;

    /// <summary>Without a new one the old offers stand.</summary>
    public void SetCashier(Cashier? cashier) => m_cashier = cashier ?? m_cashier;

    public void SetActiveDeck(CardDeckModel deck)
    {
        ActiveDeck = deck;
        m_user!.DeckModel = deck;
        LoggerController.Write("Active Deck ID - " + deck.ID);
    }

    public QuestsList? GetQuestsList() => m_questsList;

    public void SetQuests(QuestsList? quests) => m_questsList = quests;

    public UserPiggyData? GetPiggy() => m_piggy;

    public void SetPiggy(UserPiggyData? piggy) => m_piggy = piggy;

    /// <returns>True when this match has filled the piggy bank.</returns>
    public bool UpdatePiggy(EndGamePiggyData match) => m_piggy?.UpdateAfterMatch(match) ?? false;
}
