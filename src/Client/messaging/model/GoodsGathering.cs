/*
 * Merges bundles of goods by kind. The public overloads say what makes two goods the same kind and
 * how to add them, and the private one does the merging.
 */
using common.models;

namespace common.ims.model;

/// <summary>Adds goods to lists in which one kind is one entry. Entries are replaced, not changed: other bundles may hold them too.</summary>
internal static class GoodsGathering
{
    /// <summary>
    /// Three of an id and two more of it become a new entry of five.
    /// </summary>
    public static void Gather(this List<FakeGoods> goods, IEnumerable<FakeGoods> others) =>
        goods.Gather(others, (known, good) => known.Id == good.Id, (known, good) => known with { Quantity = known.Quantity + good.Quantity });

    public static void Gather(this List<PackModel> packs, IEnumerable<PackModel> others, Func<PackModel, PackModel, bool> isSameKind) =>
        packs.Gather(others, isSameKind, (known, pack) => known with { quantity = known.quantity + pack.quantity });

    public static void Gather<T>(this List<T> goods, IEnumerable<T> others) where T : CountedGood<T> =>
        goods.Gather(others, (known, good) => known.ID == good.ID, (known, good) => (known + good)!);

    private static void Gather<T>(this List<T> goods, IEnumerable<T> others, Func<T, T, bool> isSameKind, Func<T, T, T> add)
    {
        // Entries just added are searched too, so repeats within the others also merge: A×1 with
        // B×2 and B×3 gives A×1, B×5. The others must not be the same list, which changes during
        // the loop.
        foreach (var good in others)
        {
            if (goods.FindIndex(known => isSameKind(known, good)) is >= 0 and var at)
                goods[at] = add(goods[at], good);
            else
                goods.Add(good);
        }
    }
}
