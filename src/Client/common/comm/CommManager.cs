using Engine;

namespace common.comm;

/// <summary>The one place through which the game speaks with its web server.</summary>
public abstract class CommManager : Component
{
    private static readonly PerHost<CommManager?> first = new();

    private string? loginToken;

    public event Action<string?>? OnLoginTokenChanged;

    public static CommManager? Instance => first.Value;

    /// <summary>Goes with every request after the login.</summary>
    public string? LoginToken
    {
        get => loginToken;
        set
        {
            LoggerController.Secrets.Add(value);
            loginToken = value;
            Host.Raise(OnLoginTokenChanged, value);
        }
    }

    protected override void OnCreated() => first.Value ??= this;

    public abstract ModelParser GetModelParser();
}
