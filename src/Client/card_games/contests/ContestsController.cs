using System.Text.Json.Nodes;
using cardGames.comm;
using cardGames.models.contests;
using common;
using Engine;

namespace cardGames;

/// <summary>Keeps the contests up to date and claims their prizes.</summary>
public class ContestsController : Component
{
    public static ContestsController Instance => Singles.Get<ContestsController>();

    protected override void OnCreated() => Singles.Newest(this);

    /// <summary>Contests begin at this level.</summary>
    public int Min_contests_level => LocalDataController.instance.GetSettingAsInt("MinContestsLevel", 10);

    /// <summary>The contests that developers see in place of the server's.</summary>
    public JsonNode? m_full_contests_data => NotBuilt.YetReturns<JsonNode?>(null);

    public void OnLogin() => NotBuilt.Yet();

    /// <summary>The start data that developers see in place of the server's.</summary>
    public string FakeStartGameData => NotBuilt.YetReturns("");

    public event Action? On_ContestsDataArrived { add => NotBuilt.Yet(); remove { } }

    public event Action? On_ClaimDataAvailble { add => NotBuilt.Yet(); remove { } }

    public event Action? On_NoContestClaimData { add => NotBuilt.Yet(); remove { } }

    public event PrizeClaimCompleted? OnContestClaimCompleted { add => NotBuilt.Yet(); remove { } }

    public List<Contest> GetOnGoingContestsInRange(int minBuyIn, int maxBuyIn) => NotBuilt.YetReturns<List<Contest>>([]);

    public List<ClaimContestData> ContestsToClaim { get; private set; } = [];

    public void SetContestsToClaim(List<ClaimContestData> prizes) => ContestsToClaim = prizes;

    public void ShowContestsPopup() => NotBuilt.Yet();
}
