namespace Velmora.Bits.Goods.Models;

/// <summary>Goods in the order in which they are shown. Searches by class match that class exactly, not its subclasses.</summary>
public sealed class VelmoraGoodsList
{
    /// <summary>The live list, not a copy.</summary>
    public List<VelmoraGood> Goods { get; } = [];

    /// <summary>The source held an item of code "BM".</summary>
    public bool MGAP { get; set; }

    /// <summary>The source held an item of code "BC": an ad-hoc purchasing mission.</summary>
    public bool PurchaseMission { get; set; }

    public List<T> GetGoodsOfType<T>() where T : VelmoraGood => [.. Goods.Where(IsExactly<T>).Cast<T>()];

    /// <summary>A good of that code which is no <typeparamref name="T"/> stands in the result as null.</summary>
    public List<T?> GetGoodsOfType<T>(string typeCode) where T : VelmoraGood => [.. Goods.Where(good => good.TypeCode == typeCode).Select(good => good as T)];

    public T? GetGood<T>() where T : VelmoraGood => (T?)Goods.Find(IsExactly<T>);

    public T? GetGood<T>(string goodCode) where T : VelmoraGood => Goods.Find(good => good.TypeCode == goodCode) as T;

    public int IndexOfGoodType<T>() where T : VelmoraGood => Goods.FindIndex(IsExactly<T>);

    public int IndexOfGoodType(string goodCode) => Goods.FindIndex(good => good.TypeCode == goodCode);

    public int GetIndexOfGood(VelmoraGood good) => Goods.FindIndex(other => ReferenceEquals(other, good));

    public void ClearGoodsOfType(string typeCode) => Goods.RemoveAll(good => good.TypeCode == typeCode);

    internal void SetFlag(string code)
    {
        MGAP |= code == Parsing.VelmoraGoodsJsonParser.FLAG_MGAP;
        PurchaseMission |= code == Parsing.VelmoraGoodsJsonParser.FLAG_ADHOC_PURCHASING_MISSION;
    }

    private static bool IsExactly<T>(VelmoraGood good) => good.GetType() == typeof(T);
}

public static class GoodCoinsExtensions
{
    /// <summary>The quantity of the first coins in the list, or 0.</summary>
    public static long GetGoodsCoinsValue(this VelmoraGoodsList list) => list.GetGood<GoodCoins>()?.Quantity ?? 0;
}
