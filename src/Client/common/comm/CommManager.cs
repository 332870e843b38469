using Engine;

namespace common.comm;

/// <summary>The one place through which the game speaks with its web server. It owns the token by which the server knows the player.</summary>
public abstract partial class CommManager : Component
{
    private protected RestClient m_client = null!;

    public static CommManager Instance => Singles.Get<CommManager>();

    /// <summary>Whoever speaks with other servers of the game takes the new token from here.</summary>
    public event Action<string?>? OnLoginTokenChanged;

    public string? LoginToken
    {
        get => m_client.Login_token;
        set
        {
            LoggerController.Secrets.Add(value);
            m_client.Login_token = value;
            Host.Raise(OnLoginTokenChanged, value);
        }
    }

    protected override void OnCreated()
    {
        if (!Singles.First(this))
            return;
        m_client = Node.Get<RestClient>() ?? throw new InvalidOperationException("The manager needs a RestClient beside it, added before.");
        m_client.SigningConstant = MultiAppManager.AppModel?.SigningConstant;
    }

    public abstract ModelParser GetModelParser();
}
