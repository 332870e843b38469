namespace common;

/// <summary>Equality made of functions. Without a hash function every value has the same hash, so containers compare each entry.</summary>
public sealed class LambdaComparer<T> : IEqualityComparer<T>
{
    private readonly Func<T?, T?, bool> _lambdaComparer;
    private readonly Func<T, int> _lambdaHash;

    public LambdaComparer(Func<T?, T?, bool> lambdaComparer) : this(lambdaComparer, _ => 0)
    {
    }

    public LambdaComparer(Func<T?, T?, bool> lambdaComparer, Func<T, int> lambdaHash)
    {
        ArgumentNullException.ThrowIfNull(lambdaComparer);
        ArgumentNullException.ThrowIfNull(lambdaHash);
        (_lambdaComparer, _lambdaHash) = (lambdaComparer, lambdaHash);
    }

    public bool Equals(T? x, T? y) => _lambdaComparer(x, y);

    public int GetHashCode(T obj) => _lambdaHash(obj);
}
