using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

// Draws only those places of the window anew that differ from its last frame: most frames change little, such as a clock.
internal sealed partial class Display
{
    /// <summary>Each place costs another walk over all items.</summary>
    private const int MostPlaces = 4;

    /// <summary>Soft edges and the pixel grid reach a little over an item's rectangle.</summary>
    private const int PixelsAround = 2;

    private readonly List<Trace> traces = [];
    private readonly List<SKRectI> places = [];
    private List<Item> tracedItems = [];
    private (int Builds, long Renewals, SKRectI Window) traced = (-1, 0, default);
    private long renewals;

    /// <summary>How an item was drawn in the window's last frame.</summary>
    /// <param name="Seen">Where it can be seen, in pixels. For a group or clip: where what it holds can be seen.</param>
    /// <param name="HasChanged">True if this frame draws it differently.</param>
    private readonly record struct Trace(int Redraws, bool IsOn, SKMatrix Place, SKSize Size, SKRect Seen, bool HasChanged);

    /// <summary>Anything may look different, and nobody knows where.</summary>
    public void Renew()
    {
        renewals++;
        Moved();
    }

    /// <summary>Brings a canvas that still holds the last frame up to date.</summary>
    /// <param name="isNew">The canvas doesn't hold it.</param>
    /// <returns>The places that were drawn. The list is the same each time.</returns>
    public IReadOnlyList<SKRectI> DrawChanges(SKCanvas canvas, float density, bool isNew)
    {
        host.Layout.Settle();
        Settle();
        // What changes while the frame is drawn belongs to the next one.
        drawn = Changes;
        var window = canvas.DeviceClipBounds;
        var isWhole = isNew || (traced.Renewals, traced.Window) != (renewals, window);
        places.Clear();
        if (traced.Builds != Builds && !isWhole)
            MatchTraces();
        tracedItems.Clear();
        traced = (Builds, renewals, window);
        FollowItems(SKMatrix.CreateScale(density, density), isWhole);
        if (isWhole)
            places.Add(window);
        foreach (var place in places)
        {
            var start = canvas.Save();
            try
            {
                canvas.ClipRect(place, antialias: false);
                canvas.Clear(SKColors.Black);
                DrawAll(canvas, density, isClipped: !isWhole);
            }
            catch
            {
                // Nobody knows what this frame lacks.
                Renew();
                throw;
            }
            finally
            {
                canvas.RestoreToCount(start);
            }
        }
        return places;
    }

    /// <summary>The tree is about to be written anew. What the last frame has drawn is kept to be compared.</summary>
    private void KeepTracedItems()
    {
        if (traced.Builds == Builds)
            (tracedItems, items) = (items, tracedItems);
    }

    /// <summary>
    /// Gives the traces to the same items in the new list. Most changes of the tree lie at one place, so whatever comes between the first difference
    /// and the last counts as gone or new.
    /// </summary>
    private void MatchTraces()
    {
        var old = CollectionsMarshal.AsSpan(tracedItems);
        var now = CollectionsMarshal.AsSpan(items);
        var most = Math.Min(old.Length, now.Length);
        var before = 0;
        while (before < most && IsAlike(old[before], now[before]))
            before++;
        var after = 0;
        while (after < most - before && IsAlike(old[^(after + 1)], now[^(after + 1)]))
            after++;
        for (var i = before; i < old.Length - after; i++)
        {
            if (old[i].Kind == Kind.Draw)
                AddPlace(traces[i].Seen);
        }
        traces.RemoveRange(before, old.Length - after - before);
        traces.InsertRange(before, new Trace[now.Length - after - before]);
    }

    private static bool IsAlike(in Item one, in Item other) =>
        (one.Kind, one.Component, one.IsLeftOut, one.Visuals > 1) == (other.Kind, other.Component, other.IsLeftOut, other.Visuals > 1);

    private void FollowItems(in SKMatrix device, bool isWhole)
    {
        CollectionsMarshal.SetCount(traces, items.Count);
        var all = CollectionsMarshal.AsSpan(traces);
        for (var i = 0; i < all.Length; i++)
        {
            var item = items[i];
            if (item.Kind is Kind.EndGroup or Kind.EndClip)
                continue;
            var (seen, hasChanged) = item.Above < 0 ? (traced.Window, false) : (all[item.Above].Seen, all[item.Above].HasChanged);
            var place = item.Kind == Kind.BeginGroup ? SKMatrix.Identity : device.PreConcat(item.Node.CurrentWorld.Seen());
            var size = new SKSize(item.Node.CurrentSize.X, item.Node.CurrentSize.Y);
            ref var trace = ref all[i];
            if (!isWhole && !hasChanged && trace.Redraws == item.Component.Redraws && trace.IsOn == item.Component.IsOn
                && trace.Place == place && trace.Size == size)
            {
                trace = trace with { HasChanged = false };
                continue;
            }
            var before = trace.Seen;
            trace = new(item.Component.Redraws, item.Component.IsOn, place, size, PartSeen(item, place, size, seen), HasChanged: true);
            if (isWhole || item.Kind != Kind.Draw)
                continue;
            AddPlace(before);
            AddPlace(trace.Seen);
        }
    }

    private static SKRect PartSeen(in Item item, in SKMatrix place, SKSize size, SKRect above)
    {
        switch (item.Component)
        {
            case Group group:
                return group.Opacity == 0 && !item.IsLeftOut ? SKRect.Empty : above;
            case Mask { IsHole: true }:
                return above;
            case Visual visual:
                var isSeen = visual is { IsOn: true, Opacity: > 0 } && Around(place, size, LikelyOverflow(visual)).IntersectsWithInclusive(above);
                return isSeen ? SKRect.Intersect(Around(place, size, visual.Overflow), above) : SKRect.Empty;
            default:
                return SKRect.Intersect(Around(place, size, 0), above);
        }
    }

    private static SKRect Around(in SKMatrix place, SKSize size, float reach)
    {
        var seen = place.MapRect(new SKRect(-reach, -reach, size.Width + reach, size.Height + reach));
        seen.Inflate(PixelsAround, PixelsAround);
        return seen;
    }

    /// <summary>Places that touch become one, and so do the two nearest if there are too many.</summary>
    private void AddPlace(SKRect seen)
    {
        if (seen.IsEmpty)
            return;
        var place = SKRectI.Ceiling(seen, outwards: true);
        for (var i = places.Count - 1; i >= 0; i--)
        {
            if (!places[i].IntersectsWithInclusive(place))
                continue;
            if (places[i].Contains(place))
                return;
            place = SKRectI.Union(place, places[i]);
            places.RemoveAt(i);
            // The larger place can touch one that was passed already.
            i = places.Count;
        }
        places.Add(place);
        if (places.Count > MostPlaces)
            JoinNearest();
    }

    private void JoinNearest()
    {
        var (first, second, least) = (0, 1, long.MaxValue);
        for (var i = 0; i < places.Count; i++)
        {
            for (var j = i + 1; j < places.Count; j++)
            {
                var added = Area(SKRectI.Union(places[i], places[j])) - Area(places[i]) - Area(places[j]);
                if (added < least)
                    (first, second, least) = (i, j, added);
            }
        }
        var joined = SKRectI.Union(places[first], places[second]);
        places.RemoveAt(second);
        places.RemoveAt(first);
        AddPlace(joined);
    }

    private static long Area(SKRectI place) => (long)place.Width * place.Height;
}
