using common.models;
using Engine;

namespace cardGames.models;

/// <summary>The live state of the player and the game between screens.</summary>
public abstract class ModelManager : Component
{
    private static readonly PerHost<ModelManager?> first = new();

    protected User? m_user;

    /// <summary>The lobby's place for the world with the <see cref="InitialWorldId"/>.</summary>
    public int InitalWorldId;

    public static ModelManager? Instance => first.Value;

    /// <summary>The world on which the lobby opens.</summary>
    public string? InitialWorldId { get; set; }

    public ItemsInventory Inventory { get; set; } = new();

    public MAvatarData AvatarData { get; } = new();

    protected override void OnCreated() => first.Value ??= this;

    public static bool IsUserIDSet() => Instance?.m_user is { } user && user.GetID() != 0;

    public User? GetUser() => m_user;

    public abstract void SetUser(User? user);
}
