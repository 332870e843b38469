/*
 * Makes the first manager created on a host available through Instance, which is null until
 * OnCreated has run.
 */
using cardGames.models;
using Engine;

namespace rummy.models;

public sealed class RummyModelManager : ModelManager
{
    private static readonly PerHost<RummyModelManager?> first = new();

    public static new RummyModelManager? Instance => first.Value;

    protected override void OnCreated()
    {
        base.OnCreated();
        // A later manager doesn't replace the first.
        first.Value ??= this;
    }

    /// <summary>Keeps no user of another game.</summary>
    public override void SetUser(User? user) => m_user = user as RummyUser;
}
