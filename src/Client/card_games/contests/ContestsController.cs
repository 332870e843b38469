using System.Text.Json.Nodes;
using common;
using Engine;

namespace cardGames;

/// <summary>Keeps the contests up to date and claims their prizes.</summary>
public class ContestsController : Component
{
    public static ContestsController Instance => Singles.Get<ContestsController>();

    protected override void OnCreated() => Singles.Newest(this);

    /// <summary>The contests that developers see in place of the server's.</summary>
    public JsonNode? m_full_contests_data => NotBuilt.YetReturns<JsonNode?>(null);

    public void OnLogin() => NotBuilt.Yet();

    /// <summary>The start data that developers see in place of the server's.</summary>
    public string FakeStartGameData => NotBuilt.YetReturns("");
}
