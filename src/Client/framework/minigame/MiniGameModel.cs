using common.models;
using Engine;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.SharedAssets.Utilities;

namespace Velmora.Bits.Minigame;

/// <summary>
/// The state of the mini-game: a ladder of stages within a plan that ends at a set time. The transports fill it, the controller
/// changes it after each move, and the screens listen. A list that is handed in belongs to the model afterwards. Times are Unix seconds.
/// </summary>
public sealed partial class MiniGameModel
{
    /// <summary>The values are the letters by which the server knows the plans.</summary>
    public enum PlanType { None = 0, Collectibles = 'C', Lobby = 'L', Ticket = 'T' }

    /// <summary>The values are the letters by which the server knows the actions.</summary>
    public enum UserAction { INVALID = 0, PAY_WITH_TICKETS = 'M', PAY_WITH_GEMS = 'G', PLAY_NEXT_STAGE = 'P', REVIVE = 'R', COLLECT = 'C', QUIT = 'Q' }

    /// <summary>What an opened box reveals.</summary>
    public enum PrizeOutcome { Goods = 0, Fail = 1, SkipLevels = 2, WinAll = 3 }

    /// <summary>The tier waits for its entry fee.</summary>
    public const string MINIGAME_STATE_PENDING = "P";
    public const string MINIGAME_STATE_IN_PROGRESS = "I";

    /// <summary>The tier's prizes wait to be collected.</summary>
    public const string MINIGAME_STATE_COMPLETED_TIER = "C";

    /// <summary>A losing box has ended the run; the player may revive.</summary>
    public const string MINIGAME_STATE_DISQUALIFIED = "D";
    public const string MINIGAME_STATE_COOLDOWN = "L";

    /// <summary>The in-app messaging event for a player who lacks gems.</summary>
    public const string TRIGGER_INSUFFICIENT_GEMS_BALANCE = "25";

    private const string NoSentence = "-1";

    private static readonly PerHost<MiniGameModel> instance = new(() => new());

    public static MiniGameModel Instance => instance.Value;

    /// <summary>The id of the plan that can be played now; null if there is none.</summary>
    public int? ActivePlan { get; set; }
    public PlanType Plan { get; set; }

    /// <summary>The id of the plan whose progress was read last.</summary>
    public int PlanId { get; set; }
    public long StartDate { get; set; }
    public long EndDate { get; set; }
    public long CooldownEndDate { get; set; }

    /// <summary>The path of the plan's screen on the content host.</summary>
    public string assetBundlePath { get; set; } = "";

    /// <summary>The path of the assistant's texts on the content host.</summary>
    public string assistantTextPath { get; set; } = "";

    /// <summary>Loaded once and kept, like <see cref="TemplateCache"/>.</summary>
    public Dictionary<string, string> assistantText { get; set; } = [];
    public Dictionary<PlanType, Template> TemplateCache { get; } = [];

    /// <summary>A name for <see cref="Picture.Art"/>.</summary>
    public string? MiniGameLobbyIcon { get; set; }

    /// <summary>One of the state letters above.</summary>
    public string State { get; set; } = "";
    public int StagesAmount { get; set; }

    /// <summary>Counted from 0.</summary>
    public int CurrentStage { get; set; }

    /// <summary>Counted from 0.</summary>
    public int MaxStageReached { get; set; }

    /// <summary>The flag of the best stage shows only when <see cref="MaxStageReached"/> is above this.</summary>
    public int minRecordStage { get; set; }

    /// <summary>Counted from 1, as the server does.</summary>
    public List<int> SafeStages { get; set; } = [];

    /// <summary>Counted from 1; null until the progress has been read.</summary>
    public List<int>? SuperStages { get; set; }

    /// <summary>The player's tickets.</summary>
    public MiniGameCurrency MainCurrency { get; } = new();

    /// <summary>The most tickets that the player can hold.</summary>
    public long MainCurrencyMaxCapacity { get; set; }

    /// <summary>Also true before the first plan has told how many he can hold.</summary>
    public bool HasRoomForTickets => MainCurrencyMaxCapacity == 0 || MainCurrency.balance < MainCurrencyMaxCapacity;

    /// <summary>The player's gems.</summary>
    public MiniGameCurrency SecondaryItemCurrency { get; } = new();

    /// <summary>The player's coins after what he has collected last; null if the server hasn't told them, and the game adds them up.</summary>
    public CoinBalance? Coins { get; set; }

    /// <summary>The gems that each revive of a run costs, the first revive first.</summary>
    public List<int> ReviveCostList { get; set; } = [];
    public int RevivesLeft { get; set; }
    public int RevivesTotal { get; set; }

    /// <summary>What the next box reveals, whichever the player picks.</summary>
    public VelmoraGoodsList NextStageWonGoods { get; set; } = new();

    /// <summary>What is shown in the boxes that were not picked.</summary>
    public List<VelmoraGoodsList> NextStageOtherGoods { get; set; } = [];

    /// <summary>The prizes gathered so far, which the player gets on collecting.</summary>
    public VelmoraGoodsList TierGoods { get; set; } = new();

    /// <summary>The same with what the picked box reveals, which is still on its way there.</summary>
    public VelmoraGoodsList NextTierGoods { get; set; } = new();
    public VelmoraGoodsList JackpotGoods { get; set; } = new();

    /// <summary>The assistant's lines to show now.</summary>
    public List<MiniGameAssistant> Assistant { get; set; } = [];

    public long UnixTimestamp => DateUtils.UnixTimestamp();

    public bool IsLastStage => StagesAmount == CurrentStage + 1;

    public string AssetIndex => PlanId.ToString();

    /// <summary>The number on the lobby's button: 1 when the tickets pay for an entry.</summary>
    public int indicatorCount => MainCurrency.isSufficientBalance ? 1 : 0;

    public long currencyAmount => MainCurrency.balance;

    public bool CheckIfActive() => true;

    public bool IsInCoolDown() => CooldownEndDate > UnixTimestamp;

    /// <returns>The gems that the next revive costs; -1 if there is none.</returns>
    public int GetRevivalCost()
    {
        var used = ReviveCostList.Count - RevivesLeft;
        return used >= 0 && used < ReviveCostList.Count ? ReviveCostList[used] : -1;
    }

    /// <returns>What the assistant says; null if the line has no text.</returns>
    public string? TextOf(MiniGameAssistant line) => string.IsNullOrWhiteSpace(line.sentenceId) || line.sentenceId == NoSentence
        ? null
        : assistantText.GetValueOrDefault($"mini game narrator {line.sentenceId} txt");

    /// <summary>Forgets all that belongs to a player. What was loaded from the content host stays.</summary>
    public void Clear()
    {
        ActivePlan = null;
        Plan = PlanType.None;
        State = "";
        PlanId = StagesAmount = CurrentStage = MaxStageReached = RevivesLeft = RevivesTotal = 0;
        StartDate = EndDate = CooldownEndDate = MainCurrencyMaxCapacity = 0;
        SafeStages = [];
        SuperStages = null;
        ReviveCostList = [];
        Assistant = [];
        NextStageOtherGoods = [];
        (NextStageWonGoods, TierGoods, NextTierGoods, JackpotGoods) = (new(), new(), new(), new());
        UpdateMainCurrencyBalance(0, 0);
        UpdateItemCurrencyBalance(0, 0);
    }
}
