using Engine;

namespace sideGames;

/// <summary>What the side games share for as long as the program runs.</summary>
public sealed class ModularClass : Component
{
    public static ModularClass Inst => Singles.Get<ModularClass>();

    /// <summary>The bundle of the current machine.</summary>
    public Bundle? SelectedGame { get; set; }

    /// <summary>The name of that bundle; empty if there is none.</summary>
    public string SelectedGameName { get; set; } = "";

    /// <summary>The session's token, which machines send to their server.</summary>
    public string AccessToken { get; set; } = "";

    protected override void OnCreated()
    {
        if (!Singles.First(this))
            Node.Destroy();
    }
}
