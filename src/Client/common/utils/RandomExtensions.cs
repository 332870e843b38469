/*
 * Shuffles a list in place, swapping each element with one at or before it.
 */
namespace common.utils;

public static class RandomExtensions
{
    /// <summary>Every order is equally likely.</summary>
    public static void Shuffle<T>(this Random r, IList<T> list)
    {
        ArgumentNullException.ThrowIfNull(list);
        for (var i = 0; i < list.Count; i++)
        {
            // The bound i + 1 lets an element stay put, without which some orders couldn't occur.
            var j = r.Next(i + 1);
            (list[j], list[i]) = (list[i], list[j]);
        }
    }
}
