using Engine;

namespace common.utils;

/// <summary>A subscription that ends when it is disposed or when its owner is destroyed, whichever comes first.</summary>
public sealed class Subscription(TreeObject owner, Action unsubscribe) : IDisposable
{
    private readonly EndCall end = owner.AtEnd(unsubscribe);

    public void Dispose()
    {
        end.Dispose();
        end.Action();
    }
}
