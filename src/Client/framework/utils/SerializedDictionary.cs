namespace Velmora.Bits.SharedAssets.Utilities;

/// <summary>A dictionary for stores that know only lists: it is saved and loaded as one list of keys and one of values.</summary>
public abstract class SerializedDictionary<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull
{
    public List<TKey> keyData = [];
    public List<TValue> valueData = [];

    public void OnBeforeSerialize()
    {
        keyData = [.. Keys];
        valueData = [.. Values];
    }

    /// <summary>Pairs the lists up to the end of the shorter one; a repeated key keeps its later value.</summary>
    public void OnAfterDeserialize()
    {
        Clear();
        foreach (var (key, value) in keyData.Zip(valueData))
            this[key] = value;
    }
}
